/*
 * Draws small SVG pictures from a country code or an index, without any image files. `drawFlag`
 * gives plain SVG text, `drawSight` a complete data address that can stand in JSON.
 */
import { textToBase64 } from '@/platform/base64'
import { svg } from '../drawing'

/** The stripes of a flag, from the top; enough to tell the countries apart. */
const stripes: Record<string, string[]> = {
  AZ: ['#00b5e2', '#ef3340', '#509e2f'],
  KH: ['#032ea1', '#e00025', '#e00025', '#032ea1'],
  HK: ['#de2910'],
  ID: ['#e70011', '#fff'],
  MY: ['#cc0001', '#fff', '#cc0001', '#fff', '#cc0001', '#fff'],
  OM: ['#fff', '#db161b', '#008000'],
  LK: ['#ffb700', '#8d153a', '#ffb700'],
  AE: ['#00843d', '#fff', '#000'],
  UZ: ['#0099b5', '#fff', '#1eb53a'],
  VN: ['#da251d'],
}

export function drawFlag(code: string): string {
  const colours = stripes[code] ?? ['#888']
  // The bands share the height of 20 evenly: KH has four of 5, and its two equal middle ones look
  // like a single band of 10. An unknown code gets one grey band.
  const high = 20 / colours.length
  const bands = colours.map(
    (colour, index) => `<path fill="${colour}" d="M0 ${index * high}h30v${high}H0z"/>`,
  )
  return svg(30, 20, bands.join(''))
}

/** A landscape, as a data address. */
export function drawSight(index: number): string {
  const hue = 190 + index * 40
  const content =
    `<path fill="hsl(${hue} 70% 80%)" d="M0 0h150v100H0z"/><circle cx="${30 + index * 25}" cy="28" r="12" fill="#fff3c4"/>` +
    `<path fill="hsl(${hue} 35% 45%)" d="M0 80l45-35 30 25 35-30 40 35v25H0z"/>`
  // Base64 spares escaping the quotes and # signs of the SVG, which a data address would not take
  // as they are.
  return `data:image/svg+xml;base64,${textToBase64(svg(150, 100, content))}`
}
