import { base64ToText } from '@/platform/base64'
import type { PdfRequest } from '@/shell/documents'

const COLUMNS = 88
const ROWS = 50

/** The markup's text on A4 pages, with head and foot texts, as a data address. */
export function makePdf({
  HtmlString,
  HeadLeftText = '',
  HeadRightText = '',
  FootCenterText = '',
}: Partial<PdfRequest> & Pick<PdfRequest, 'HtmlString'>): string {
  const lines = textLines(base64ToText(HtmlString)).flatMap(wrap)
  const pages: string[] = []
  for (let start = 0; start === 0 || start < lines.length; start += ROWS) {
    const foot = FootCenterText.replace('[page]', String(pages.length + 1))
    const head = HeadLeftText.padEnd(COLUMNS - HeadRightText.length) + HeadRightText
    pages.push([head, '', ...lines.slice(start, start + ROWS), '', foot].map(textLine).join('\n'))
  }
  return `data:application/pdf;base64,${btoa(pdfFile(pages))}`
}

/** A PDF file of pages in one built-in font: catalogue, page tree, font, then a page and its text by turns. */
function pdfFile(pages: string[]): string {
  const kids = pages.map((_, index) => `${4 + 2 * index} 0 R`).join(' ')
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages.length} /Kids [${kids}] /MediaBox [0 0 595 842] >>`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Courier /Encoding /WinAnsiEncoding >>',
    ...pages.flatMap((text, index) => {
      const content = `BT /F 9 Tf 14 TL 60 790 Td\n${text}\nET`
      return [
        `<< /Type /Page /Parent 2 0 R /Resources << /Font << /F 3 0 R >> >> /Contents ${5 + 2 * index} 0 R >>`,
        `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
      ]
    }),
  ]
  let file = '%PDF-1.4\n'
  const offsets = objects.map((object, index) => {
    const offset = file.length
    file += `${index + 1} 0 obj\n${object}\nendobj\n`
    return `${String(offset).padStart(10, '0')} 00000 n \n`
  })
  const size = objects.length + 1
  return (
    `${file}xref\n0 ${size}\n0000000000 65535 f \n${offsets.join('')}` +
    `trailer\n<< /Size ${size} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`
  )
}

/** Shown, then a step down. The built-in font knows Western Europe only. */
const textLine = (text: string) =>
  `(${text
    .replaceAll('₹', 'Rs')
    .replace(/[^\x20-\x7e\xa0-\xff]/g, '?')
    .replace(/[\\()]/g, '\\$&')}) Tj T*`

function textLines(markup: string): string[] {
  const text = markup
    .replace(/<(style|script|head)[\s\S]*?<\/\1>/gi, '')
    .replace(/\s+/g, ' ')
    .replace(/<br\s*\/?>|<\/(p|div|tr|h\d|li|table)>/gi, '\n')
    .replace(/<\/t[dh]>/gi, '   ')
    .replace(/<[^>]*>/g, '')
    .replace(/&#(\d+);/g, (_, code) => String.fromCodePoint(Number(code)))
    .replaceAll('&nbsp;', ' ')
    .replaceAll('&lt;', '<')
    .replaceAll('&gt;', '>')
    .replaceAll('&amp;', '&')
  return text
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)
}

/** Breaks a line at its blanks; a longer word is broken anywhere. */
const wrap = (line: string) =>
  line.match(new RegExp(`\\S.{0,${COLUMNS - 1}}(?=\\s|$)|\\S{1,${COLUMNS}}`, 'g')) ?? []
