import { matElderly, matMedicalServices, matMilitaryTech, matSchool } from '@quasar/extras/material-icons'
import type { Actions } from '../agency'
import { picture, svg } from '../drawing'

const icons = { defence: matMilitaryTech, student: matSchool, senior: matElderly, doctor: matMedicalServices }

/** A picture for each special fare. */
export default function specialFareActions(): Actions {
  return Object.fromEntries(
    Object.entries(icons).map(([fare, icon]) => [`specialfares/${fare}.svg`, () => picture(draw(icon))]),
  )
}

/** Icons are paths joined by "&&", some with a style behind "@@". */
const draw = (icon: string) =>
  svg(
    24,
    24,
    icon
      .split('|')[0]!
      .split('&&')
      .map((path) => path.split('@@'))
      .map(([path, style = 'fill:#0d47a1']) => `<path d="${path}" style="${style}"/>`)
      .join(''),
  )
