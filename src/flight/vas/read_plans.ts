import { uniqueBy } from '@/shell/lists'
import { toList, toNumber, toText } from '@/shell/outside_values'

/** A value-added service as the agency offers it with a booking. */
export interface VasPlan {
  VAS_Key: string
  Id: string
  Desc: string
  /** For each unit that it is charged for. */
  Gross: number
  /** Charged 1 once a booking, 2 for each adult and child, 3 for each of them on each flight. */
  SType: number
  /** Addresses of its pictures. */
  images: string[]
  /** Chosen unless the traveller refuses it. */
  EnableDefaultSelection: boolean
  /** What the service asks for, its tick box among them. */
  Fields: VasField[]
}

export interface VasField {
  /** Names the field among those of all services. */
  id: string
  /** Its place in the order, as the agency wants to have it back. */
  No: unknown
  Name: string
  Option: 'CheckBox' | 'TextBox' | 'DropdownList' | 'RadioButton' | 'FileUpload'
  /** "int", "varchar", "money" or "datetime" */
  Type: string
  /** "Mobile" or "Email" */
  TypeDesc: string
  Length: number
  Mandatory: boolean
  /** What is typed into it. */
  Val: string
  /** Calling code of the country whose mobile number it is. */
  code: string
  /** What a list offers. */
  choices: ListChoice[]
  /** What was chosen from it by each traveller, by `Pax_Id`; at 0 for the whole booking. */
  chosen: Record<number, ListChoice | null>
}

export interface ListChoice {
  code: string
  caption: string
}

type Row = Record<string, unknown>

/** The services of an answer, each once. */
export function readPlans(rows: Row[] | null | undefined): VasPlan[] {
  const plans = toList(rows).map((row) => ({
    VAS_Key: toText(row.VAS_Key),
    Id: toText(row.Id),
    Desc: toText(row.Desc),
    Gross: toNumber(row.Gross),
    SType: toNumber(row.SType),
    images: [row.MobileVASImage ?? row.ImgURL].flat().map(toText).filter(Boolean),
    EnableDefaultSelection: isTrue(row.EnableDefaultSelection),
    Fields: toList(row.Fields as Row[]).map((field, index) =>
      readField(field, `${toText(row.VAS_Key)} ${index}`),
    ),
  }))
  return uniqueBy(plans, 'Id', 'Desc').filter(({ VAS_Key, SType }) => VAS_Key && [1, 2, 3].includes(SType))
}

function readField(row: Row, id: string): VasField {
  const Option = row.Option as VasField['Option']
  const isList = Option === 'DropdownList' || Option === 'RadioButton'
  // Without a list it is a plain question.
  const value = toText(row.Val) || (Option === 'RadioButton' ? 'Yes$No' : '')
  return {
    id,
    No: row.No,
    Name: toText(row.Name),
    Option,
    Type: toText(row.Type),
    TypeDesc: toText(row.TypeDesc),
    Length: toNumber(row.Length),
    Mandatory: isTrue(row.Mandatory),
    Val: isList ? '' : value,
    code: '91',
    choices: isList ? value.split('$').flatMap(readChoice) : [],
    chosen: {},
  }
}

/** "2-Window" */
function readChoice(text: string): ListChoice | [] {
  const [code = '', caption = code] = text.split('-').map((part) => part.trim())
  return caption ? { code, caption } : []
}

const isTrue = (value: unknown) => toText(value).toLowerCase() === 'true'
