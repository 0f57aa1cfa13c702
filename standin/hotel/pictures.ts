/*
 * Draws hotel pictures as SVG text from a view, a seed and a size, so no image files are needed. A
 * hue picked from the seed goes to the painter of the view, which joins shapes from the back to
 * the front. The frame of 600 by 400 is then fitted to the size asked for. Variations come from
 * seeded values, not from chance at the time of drawing.
 */
import { svg } from '../drawing'
import { pick, seeded } from '../seeded'

export type View = 'front' | 'room' | 'pool' | 'lobby' | 'bath' | 'table'

/**
 * The size is written as "600x400", which the picture action splits at the "x". The view "gone"
 * has no painter: that action answers it with status 404. The parts go in unescaped, so a seed
 * must already be fit for a query.
 */
export const pictureAddress = (view: View | 'gone', seed: string, size: string) =>
  `/agency/hotels/picture?view=${view}&seed=${seed}&size=${size}`

const box = (x: number, y: number, width: number, height: number, fill: string, more = '') =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" fill="${fill}" ${more}/>`

/** Each is drawn 600 wide and 400 high. */
const views: Record<View, (hue: number, seed: string) => string> = {
  front: (hue, seed) => {
    const floors = 3 + Math.floor(seeded(`f${seed}`) * 5)
    const high = floors * 36
    const top = 330 - high
    const windows = Array.from({ length: floors * 7 }, (_, index) => {
      const lit = seeded(`${seed}w${index}`) < 0.4
      // Seven windows to a floor, counted from the top left. Window 9 is in column 2 of row 1, at
      // x 250 and 46 below the top.
      const [x, y] = [176 + (index % 7) * 37, top + 10 + Math.floor(index / 7) * 36]
      return box(x, y, 22, 20, lit ? '#ffe9a8' : `hsl(${hue} 25% 38%)`)
    })
    // Later shapes cover earlier ones: the sky fills the whole frame and must come first, and the
    // door hides the windows behind it.
    return (
      sky(hue) +
      box(0, 322, 600, 78, '#7d8f69') +
      box(160, top, 280, high + 8, `hsl(${hue} 42% 78%)`) +
      box(150, top - 10, 300, 12, `hsl(${hue} 40% 52%)`) +
      windows.join('') +
      box(272, 302, 56, 36, '#4a3524') +
      box(258, 296, 84, 8, `hsl(${hue} 55% 42%)`) +
      palm(90, 330) +
      palm(510, 338)
    )
  },
  room: (hue, seed) =>
    box(0, 0, 600, 290, `hsl(${hue} 30% 86%)`) +
    box(0, 290, 600, 110, `hsl(${28 + seeded(seed) * 12} 38% 55%)`) +
    box(60, 60, 130, 150, '#bfe0f2', 'stroke="#fff" stroke-width="8"') +
    box(40, 50, 26, 180, `hsl(${hue} 45% 58%)`) +
    box(184, 50, 26, 180, `hsl(${hue} 45% 58%)`) +
    box(270, 150, 270, 90, `hsl(${hue} 30% 40%)`, 'rx="10"') +
    box(280, 222, 250, 90, '#fff', 'rx="8"') +
    box(280, 258, 250, 62, `hsl(${hue} 48% 52%)`, 'rx="6"') +
    box(300, 204, 90, 34, '#f7f7f7', 'rx="12"') +
    box(420, 204, 90, 34, '#f7f7f7', 'rx="12"') +
    '<path d="M236 190l-16 34h44l-16-34z" fill="#ffe29a"/>' +
    box(238, 224, 8, 70, '#6b4a2f'),
  // The white ellipse is at least 210 wide to each side and the water 204, so a rim stays visible
  // whatever the seed.
  pool: (hue, seed) =>
    sky(hue) +
    box(0, 190, 600, 210, '#e8d9b8') +
    `<ellipse cx="310" cy="300" rx="${210 + seeded(seed) * 40}" ry="72" fill="#fff"/>` +
    '<ellipse cx="310" cy="300" rx="204" ry="62" fill="#38b6d8"/>' +
    '<path d="M170 290q20-12 40 0t40 0m60 30q20-12 40 0t40 0" stroke="#d6f4ff" stroke-width="5" fill="none"/>' +
    '<path d="M70 240l90-16 6 14-90 16z" fill="#fff"/><path d="M120 150l-56 40h112z" fill="#e2574c"/>' +
    box(118, 160, 4, 80, '#8a6a4a') +
    palm(520, 230),
  // The chairs take a hue 40 further on; 320 becomes 360, which CSS reads as 0.
  lobby: (hue) =>
    box(0, 0, 600, 280, `hsl(${hue} 24% 82%)`) +
    box(0, 280, 600, 120, '#d8cdbd') +
    box(200, 200, 220, 90, `hsl(${hue} 40% 36%)`, 'rx="6"') +
    box(190, 190, 240, 14, '#efe6d6') +
    '<path d="M310 0v60" stroke="#777" stroke-width="4"/><circle cx="310" cy="80" r="26" fill="#ffe9a8"/>' +
    box(40, 250, 110, 60, `hsl(${hue + 40} 45% 55%)`, 'rx="14"') +
    box(470, 250, 100, 60, `hsl(${hue + 40} 45% 55%)`, 'rx="14"'),
  bath: (hue) =>
    box(0, 0, 600, 400, `hsl(${hue} 28% 90%)`) +
    '<path d="M0 80h600M0 160h600M0 240h600M100 0v300M200 0v300M300 0v300M400 0v300M500 0v300" stroke="#fff" stroke-width="4"/>' +
    box(0, 300, 600, 100, '#b9c2c8') +
    box(60, 220, 300, 110, '#fff', 'rx="40"') +
    box(430, 60, 110, 130, '#cfe5ee', 'rx="55"') +
    box(410, 230, 150, 24, '#fff', 'rx="12"'),
  table: (hue) =>
    box(0, 0, 600, 400, `hsl(${hue} 35% 30%)`) +
    '<circle cx="300" cy="230" r="150" fill="#f4ead9"/><circle cx="300" cy="230" r="74" fill="#fff"/>' +
    '<circle cx="300" cy="230" r="48" fill="#e9a23b"/><circle cx="282" cy="218" r="12" fill="#5a9a3c"/>' +
    '<circle cx="318" cy="246" r="10" fill="#c8412f"/><path d="M190 170v120M410 170v120" stroke="#999" stroke-width="8"/>',
}

/**
 * The remainder keeps the hue between 190 and 229, so the sky stays blue for each hue of a hotel:
 * 28 gives 218.
 */
const sky = (hue: number) =>
  box(0, 0, 600, 400, `hsl(${190 + (hue % 40)} 70% 82%)`) + '<circle cx="500" cy="70" r="30" fill="#fff3c4"/>'

/**
 * The point given is the foot of the trunk; the crown starts 110 above it, where the trunk's curve
 * ends.
 */
const palm = (x: number, y: number) =>
  `<path d="M${x} ${y}q8-60 0-110" stroke="#7a5a3a" stroke-width="8" fill="none"/>` +
  `<path d="M${x} ${y - 110}q-40-24-58 10q30-12 58-10q40-24 58 10q-30-12-58-10q-8-36-40-34q26 10 40 34q8-36 40-34q-26 10-40 34" fill="#3f7d46"/>`

/** Whatever shape is asked for: the drawing fills it and is cut at the edges. */
export function drawHotel(view: View, seed: string, width: number, height: number): string {
  // Only the first eight characters count, so seeds that begin alike share their colours though
  // their details differ.
  const hue = pick([8, 28, 45, 160, 200, 255, 320], `h${seed.slice(0, 8)}`)
  // The text sought must be just what svg writes, or the replacement does nothing. At 300 by 300
  // the scale is 0.75: the drawing becomes 450 wide and loses 75 at each side.
  return svg(width, height, views[view](hue, seed)).replace(
    `viewBox="0 0 ${width} ${height}"`,
    'viewBox="0 0 600 400" preserveAspectRatio="xMidYMid slice"',
  )
}
