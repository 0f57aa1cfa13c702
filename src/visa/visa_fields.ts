import { toText } from '@/shell/outside_values'

/** A question of the application form, as the server defines it. */
export interface VisaFieldDefinition {
  SubCategoryID: string | number
  Type: string | number
  Fieldoption: string
  FieldTypeDesc?: string | null
  FieldName?: string | null
  /** Options joined by "$", each a value and a label joined by "-". */
  FieldValue?: string | null
}

/** 1 asks for basic details, 2 for important information, 3 for documents. */
export type Section = 1 | 2 | 3
export type Control = 'text' | 'date' | 'list' | 'boxes' | 'radio' | 'upload'

export interface VisaField {
  /** Names the answer, also for the server. */
  key: string
  section: Section
  /** Nothing for a question that cannot be shown: nobody has to answer it. */
  control: Control | null
  /** Of a document without its description, which follows "|". */
  title: string
  description: string
  options: { value: string; label: string }[]
}

const controls: Record<string, Control> = {
  TextBox: 'text',
  DropdownList: 'list',
  CheckBox: 'boxes',
  RadioButton: 'radio',
  FileUpload: 'upload',
}

/** The questions in the order of the form. Answers to those of the first two sections are counted through. */
export function readFields(definitions: readonly VisaFieldDefinition[]): VisaField[] {
  const ofSection = (section: Section) => definitions.filter(({ Type }) => String(Type) === String(section))
  const questions = [
    ...ofSection(1).map((row) => readField(row, 1)),
    ...ofSection(2).map((row) => readField(row, 2)),
  ].map((field, index) => ({ ...field, key: wireKey(index + 1) }))
  const documents = ofSection(3).map((row, index) => ({ ...readField(row, 3), key: `document ${index + 1}` }))
  return [...questions, ...documents]
}

const wireKey = (position: number) => (position < 10 ? `VI00${position}` : `VI0${position}`)

function readField(row: VisaFieldDefinition, section: Section): Omit<VisaField, 'key'> {
  const name = toText(row.FieldName)
  const [title = '', description = ''] = section === 3 ? name.split('|') : [name]
  const options = toText(row.FieldValue)
    .split('$')
    .filter(Boolean)
    .map((option) => {
      const [value = '', label = value] = option.split('-')
      return { value, label }
    })
  return { section, title: title.trim(), description: description.trim(), options, control: controlOf() }

  function controlOf(): Control | null {
    const control = controls[row.Fieldoption] ?? null
    if (section === 3) return control === 'upload' ? control : null
    if (control === 'text') return row.FieldTypeDesc === 'Datetime' ? 'date' : 'text'
    const isChoice = control === 'list' || control === 'boxes' || control === 'radio'
    return isChoice && !options.length ? null : control
  }
}
