import { fromBase64, textToBase64 } from '@/platform/base64'
import type { Shell } from './shell'

/** What the agency's service makes a PDF of. Head and foot texts stand on every page. */
export interface PdfRequest {
  /** Without extension. */
  Filename: string
  URL: string
  /** Base64 */
  HtmlString: string
  HeadLeftText: string
  HeadCenterText: string
  HeadRightText: string
  HeadHtmlString: string
  FootLeftText: string
  /** "[page]" is the page's number. */
  FootCenterText: string
  FootRightText: string
  FootHtmlString: string
}

/** Names come from bookings and packages, and must not lead to another folder. */
const toFileName = (text: string) => text.replace(/[\\/:*?"<>|]/g, '-')

export const pdfRequest = (
  Filename: string,
  markup: string,
  texts: Partial<PdfRequest> = {},
): PdfRequest => ({
  Filename: toFileName(Filename),
  URL: '',
  HtmlString: textToBase64(markup),
  HeadLeftText: '',
  HeadCenterText: '',
  HeadRightText: '',
  HeadHtmlString: '',
  FootLeftText: '',
  FootCenterText: '',
  FootRightText: '',
  FootHtmlString: '',
  ...texts,
})

/** The PDF as a data address; nothing, after saying so, when the service gives none. */
async function GetPDF(shell: Shell, request: PdfRequest): Promise<string | null> {
  const answer = await shell.server.send(
    shell.Config.PdfApi,
    { method: 'POST', headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(request) },
    { blocking: true },
  )
  const pdf = /data:application\/pdf;base64,[\w+/=]+/.exec(answer.text)?.[0]
  if (!pdf) void shell.dialogs.tell('Unable to create the document. Please try again.')
  return pdf ?? null
}

/** Makes a PDF and keeps it on the phone. */
export async function savePdf(shell: Shell, request: PdfRequest): Promise<boolean> {
  const pdf = await GetPDF(shell, request)
  return pdf ? fnOpenLink(shell, request.Filename, pdf, 'application/pdf') : false
}

/** Makes a PDF and hands it to the phone's share sheet. */
export async function sharePdf(shell: Shell, request: PdfRequest): Promise<boolean> {
  const pdf = await GetPDF(shell, request)
  if (!pdf) return false
  return shell.platform.phone.share(request.Filename, pdf).then(
    () => true,
    () => false,
  )
}

const EXTENSIONS: Record<string, string> = {
  plain: 'txt',
  'text/plain': 'txt',
  'text/csv': 'csv',
  pdf: 'pdf',
  'vnd.ms-excel': 'xls',
  'vnd.openxmlformats-officedocument.spreadsheetml.sheet': 'xlsx',
  'vnd.openxmlformats-officedocument.wordprocessingml.document': 'docx',
}

/** Saves a data address as a file; the content type decides its extension. A failure is told. */
export async function fnOpenLink(
  { Config, platform, dialogs }: Shell,
  filename: string,
  data: string,
  contenttype: string,
): Promise<boolean> {
  const type = contenttype.replace(/^(application|image)\//, '')
  const name = toFileName(`${filename}.${EXTENSIONS[type] ?? type}`)
  const folder = Config.DownloadFolder
  try {
    const content = converBase64toBlob(data.slice(data.indexOf('base64,') + 7), contenttype)
    await platform.phone.saveFile(folder, name, content)
    return true
  } catch {
    void dialogs.tell(`Unable to save file in path ${folder}`)
    return false
  }
}

const converBase64toBlob = (content: string, type = '') =>
  new Blob([fromBase64(content) as BlobPart], { type })

/** Rows of a table, the headings first, as a workbook with one sheet. */
export function tableToExcel(rows: (string | number)[][], worksheet = 'Report'): string {
  // Texts are marked as such: a spreadsheet would take "+91…" for a number and "=…" for a formula.
  const cell = (value: string | number) =>
    typeof value === 'number'
      ? `<td>${value}</td>`
      : `<td style="mso-number-format:'\\@'">${escapeMarkup(value)}</td>`
  const page =
    '<html xmlns:o="urn:schemas-microsoft-com:office:office" xmlns:x="urn:schemas-microsoft-com:office:excel" ' +
    'xmlns="http://www.w3.org/TR/REC-html40"><head><meta charset="utf-8"><!--[if gte mso 9]><xml>' +
    '<x:ExcelWorkbook><x:ExcelWorksheets><x:ExcelWorksheet>' +
    `<x:Name>${escapeMarkup(worksheet)}</x:Name>` +
    '<x:WorksheetOptions><x:DisplayGridlines/></x:WorksheetOptions>' +
    '</x:ExcelWorksheet></x:ExcelWorksheets></x:ExcelWorkbook></xml><![endif]--></head><body><table>' +
    rows.map((row) => `<tr>${row.map(cell).join('')}</tr>`).join('') +
    '</table></body></html>'
  return `data:application/vnd.ms-excel;base64,${textToBase64(page)}`
}

/** Saves rows of a table as a spreadsheet. */
export const saveTable = (shell: Shell, filename: string, rows: (string | number)[][]) =>
  fnOpenLink(shell, filename, tableToExcel(rows), 'application/vnd.ms-excel')

export const escapeMarkup = (text: string) =>
  text.replace(/[&<>"]/g, (character) => `&#${character.charCodeAt(0)};`)
