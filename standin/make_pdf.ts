/*
 * Turns base64 markup into a plain text PDF. The markup is reduced to lines, these are wrapped to
 * the width of the page, and each page takes its share between the head and foot texts. Layout and
 * styles of the markup are lost.
 */
import { PDFDocument, StandardFonts, type PDFFont } from '@cantoo/pdf-lib'
import type { PdfRequest } from '@/shell/documents'
import { base64ToText, toBase64 } from '@/platform/base64'

const MARGIN = 50
const SIZE = 10
const LEADING = 15
const A4: [number, number] = [595, 842]

/** The text of the markup on A4 pages, with head and foot texts, as a data address. */
export async function makePdf(request: PdfRequest): Promise<string> {
  const pdf = await PDFDocument.create()
  const font = await pdf.embedFont(StandardFonts.Helvetica)
  const width = A4[0] - 2 * MARGIN
  const lines = textLines(base64ToText(request.HtmlString)).flatMap((line) => wrap(line, font, width))
  // 692 points at 15 a line give 46 lines to a page.
  const perPage = Math.floor((A4[1] - 3 * MARGIN) / LEADING)
  pdf.setTitle(request.Filename)
  // The test for 0 makes one page even when there is no text.
  for (let start = 0; start === 0 || start < lines.length; start += perPage) {
    const page = pdf.addPage(A4)
    // "[page]" becomes the number of pages so far, which is the current page's, as each is filled
    // before the next is added.
    const write = (text: string, x: number, y: number) =>
      page.drawText(printable(text).replace('[page]', String(pdf.getPageCount())), { x, y, size: SIZE, font })
    write(request.HeadLeftText, MARGIN, A4[1] - MARGIN / 2)
    write(request.HeadRightText, A4[0] - 3 * MARGIN, A4[1] - MARGIN / 2)
    write(request.FootCenterText, A4[0] / 2, MARGIN / 2)
    for (const [row, line] of lines.slice(start, start + perPage).entries())
      write(line, MARGIN, A4[1] - MARGIN - row * LEADING)
  }
  return `data:application/pdf;base64,${toBase64(await pdf.save())}`
}

function textLines(markup: string): string[] {
  // The order matters. White space is collapsed before closing tags become line breaks, and
  // "&amp;" is decoded last, so "&amp;lt;" ends as "&lt;" and not as "<".
  return markup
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
    .split('\n')
    .map((line) => printable(line.trim()))
    .filter(Boolean)
}

/** The built-in letters know Western Europe only. */
const printable = (text: string) => text.replaceAll('₹', 'Rs').replace(/[^\x20-\x7e\xa0-\xff]/g, '?')

function wrap(text: string, font: PDFFont, width: number): string[] {
  const lines: string[] = []
  let line = ''
  for (const word of text.split(' ')) {
    // A word wider than the page stays whole on its own line; the test for an empty line avoids a
    // blank one before it.
    if (line && font.widthOfTextAtSize(`${line} ${word}`, SIZE) > width) {
      lines.push(line)
      line = word
    } else line = line ? `${line} ${word}` : word
  }
  return [...lines, line]
}
