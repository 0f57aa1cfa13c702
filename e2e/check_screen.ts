import { expect, type Page } from '@playwright/test'
import type { AxeResults } from 'axe-core'

const AXE = 'node_modules/axe-core/axe.min.js'

/** Pixels at the lower edge that an iPhone's home indicator takes. */
const INDICATOR = 34

/**
 * Checks what is on the screen now, with the dialogs over it: that a screen reader, the keyboard and a thumb can use
 * it, and that it can be read. Call it at every screen and dialog that a journey reaches.
 */
export async function checkScreen(page: Page) {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setSafeAreaInsetsOverride', { insets: { bottom: INDICATOR } })
  await page.evaluate(standStill)
  if (!(await page.evaluate(() => 'axe' in window))) await page.addScriptTag({ path: AXE })
  const { violations } = await page.evaluate<AxeResults>(
    `axe.run({ resultTypes: ['violations'], iframes: false })`,
  )
  const findings = violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ help, nodes }) => nodes.map(({ target, html }) => `${help}: ${target.join()} ${html}`))
  findings.push(...(await page.evaluate(findSmallParts)), ...(await page.evaluate(findCovered, INDICATOR)))
  expect.soft(findings, page.url()).toEqual([])
  await devtools.detach()
}

/** Runs in the page: controls of a bar or sheet that lie under the home indicator. */
function findCovered(indicator: number): string[] {
  const controls = [...document.querySelectorAll('.q-footer .q-btn, .q-dialog footer .q-btn')]
  return controls
    .filter((control) => {
      const { top, bottom } = control.getBoundingClientRect()
      return (
        control.checkVisibility({ opacityProperty: true }) &&
        top < innerHeight &&
        bottom > innerHeight - indicator
      )
    })
    .map((control) => `Under the home indicator: ${control.outerHTML.slice(0, 200)}`)
}

/** Runs in the page: waits until nothing slides or fades in, which has no contrast and no place yet. */
async function standStill() {
  for (let frames = 0; frames < 3; frames++) {
    await new Promise(requestAnimationFrame)
    const timings = document.getAnimations().map(({ effect }) => effect?.getComputedTiming())
    if (timings.some((timing) => timing?.endTime !== Infinity)) frames = -1
  }
}

/** Runs in the page: controls that a thumb misses, text that is too small to read, and fields that enlarge the page. */
function findSmallParts(): string[] {
  const TARGET = 44
  const TEXT = 11
  /** An iPhone enlarges the page at a field with smaller letters. */
  const FIELD = 16
  const findings: string[] = []
  const describe = (element: Element) => element.outerHTML.slice(0, 200)

  const controls =
    'a[href], button, summary, [role=button], [role=tab], [role=switch], [role=checkbox], [role=radio]'
  for (const control of document.querySelectorAll(controls)) {
    const { width, height } = control.getBoundingClientRect()
    // Links within a text are as high as its lines.
    const isHidden =
      !control.checkVisibility({ visibilityProperty: true }) || control.closest('[aria-hidden=true]')
    if (isHidden || getComputedStyle(control).display === 'inline') continue
    const [across, down] = [Math.round(width), Math.round(height)]
    if (Math.min(across, down) < TARGET)
      findings.push(`A control of ${across} × ${down} pixels: ${describe(control)}`)
  }

  for (const field of document.querySelectorAll('input, textarea')) {
    const size = parseFloat(getComputedStyle(field).fontSize)
    if (size < FIELD && field.checkVisibility())
      findings.push(`A field of ${size} pixels: ${describe(field)}`)
  }

  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
  while (texts.nextNode()) {
    const parent = texts.currentNode.parentElement!
    const size = parseFloat(getComputedStyle(parent).fontSize)
    if (size < TEXT && texts.currentNode.textContent!.trim() && parent.checkVisibility())
      findings.push(`Text of ${size} pixels: ${describe(parent)}`)
  }
  return findings
}
