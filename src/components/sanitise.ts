import createPurifier from 'dompurify'
import { isWebAddress } from '@/platform/web_address'

const TAGS =
  'a b big blockquote br caption center code col colgroup dd div dl dt em font h1 h2 h3 h4 h5 h6 hr i li ol p ' +
  'pre s small span strike strong sub sup table tbody td tfoot th thead tr u ul'

const purifier = createPurifier(window)

purifier.addHook('afterSanitizeAttributes', (element) => {
  if (element.tagName !== 'A') return
  if (isWebAddress(element.getAttribute('href'))) {
    element.setAttribute('target', '_blank')
    element.setAttribute('rel', 'noopener noreferrer')
  } else element.removeAttribute('href')
})

/** Markup from outside, less everything that could act or load; pictures stay where they are part of the content. */
export const sanitise = (html: string, pictures = false) =>
  purifier.sanitize(html, {
    ALLOWED_TAGS: [...TAGS.split(' '), ...(pictures ? ['img'] : [])],
    ALLOWED_ATTR: ['href', 'colspan', 'rowspan', 'align', ...(pictures ? ['src', 'alt'] : [])],
  })

/** Whether there is anything to read in it. */
export const hasText = (html: string) =>
  Boolean(new DOMParser().parseFromString(sanitise(html), 'text/html').body.textContent?.trim())
