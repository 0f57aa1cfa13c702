import { expect, type Page } from '@playwright/test'
import type { AxeResults } from 'axe-core'

const AXE = 'node_modules/axe-core/axe.min.js'

/**
 * Checks what is on the screen now, with the dialogs over it: that a screen reader, the keyboard and a thumb can use
 * it, and that it can be read. Call it at every screen and dialog that a journey reaches.
 */
export async function checkScreen(page: Page) {
  await page.evaluate(standStill)
  if (!(await page.evaluate(() => 'axe' in window))) await page.addScriptTag({ path: AXE })
  const { violations } = await page.evaluate<AxeResults>(
    `axe.run({ resultTypes: ['violations'], iframes: false })`,
  )
  const findings = violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ help, nodes }) => nodes.map(({ target, html }) => `${help}: ${target.join()} ${html}`))
  expect.soft([...findings, ...(await page.evaluate(findSmallParts))], page.url()).toEqual([])
}

/** Runs in the page: waits until nothing slides or fades in, which has no contrast and no place yet. */
async function standStill() {
  for (let frames = 0; frames < 3; frames++) {
    await new Promise(requestAnimationFrame)
    const timings = document.getAnimations().map(({ effect }) => effect?.getComputedTiming())
    if (timings.some((timing) => timing?.endTime !== Infinity)) frames = -1
  }
}

/** Runs in the page: controls that a thumb misses, and text that is too small to read. */
function findSmallParts(): string[] {
  const TARGET = 44
  const TEXT = 11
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

  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
  while (texts.nextNode()) {
    const parent = texts.currentNode.parentElement!
    const size = parseFloat(getComputedStyle(parent).fontSize)
    if (size < TEXT && texts.currentNode.textContent!.trim() && parent.checkVisibility())
      findings.push(`Text of ${size} pixels: ${describe(parent)}`)
  }
  return findings
}
