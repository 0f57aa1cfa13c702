// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { base64ToText } from '@/platform/base64'
import { testClient } from '../../standin/test_client'
import { fnOpenLink, pdfRequest, savePdf, sharePdf, tableToExcel } from './documents'

// Both paths ask the service for the PDF anew, so the request runs through GetPDF twice, once for
// the file and once for the share sheet.
test('a ticket becomes a PDF that is kept on the phone or shared', async () => {
  const { shell, phone, agency } = testClient()
  const request = pdfRequest('DEL-BOM', '<h1>दिल्ली – Mumbai</h1><p>₹ 4,500</p>')
  expect(await savePdf(shell, request)).toBe(true)
  const saved = phone.files.get('Download/DEL-BOM.pdf')!
  expect(await saved.text()).toMatch(/^%PDF-/)

  expect(await sharePdf(shell, request)).toBe(true)
  const [{ subject, file }] = phone.shared as [{ subject: string; file: string }]
  expect(subject).toBe('DEL-BOM')

  // The first call is the one savePdf made. Its markup mixes scripts because plain btoa throws
  // beyond Latin-1, and the request goes out as bare JSON, without a Header field.
  const [sent] = agency.calls
  expect(base64ToText(sent!.body.HtmlString)).toContain('दिल्ली')
  expect(sent!.body).not.toHaveProperty('Header')
  expect(file).toMatch(/^data:application\/pdf;base64,JVBERi/)
})

test('a PDF service that fails saves nothing and says so', async () => {
  const { shell, phone, told } = testClient({
    actions: { 'pdfmaker/api/html2pdf/file': () => new Response('Server Error', { status: 500 }) },
  })
  // The 500 answer holds no PDF data address, so GetPDF tells the user and gives null; savePdf
  // then stops before fnOpenLink, which leaves one message and no file.
  expect(await savePdf(shell, pdfRequest('DEL-BOM', ''))).toBe(false)
  expect([phone.files.size, shell.root.ShowPreLoader, ...told()]).toEqual([
    0,
    false,
    'Unable to create the document. Please try again.',
  ])
})

// The application/ or image/ prefix is cut first; a remainder missing from the extension table,
// such as jpeg, is itself the extension. Slashes become hyphens, so ../../BK1 stays inside
// Download.
test.each([
  ['BK1', 'application/pdf', 'BK1.pdf'],
  ['photo', 'image/jpeg', 'photo.jpeg'],
  ['notes', 'plain', 'notes.txt'],
  ['list', 'vnd.openxmlformats-officedocument.spreadsheetml.sheet', 'list.xlsx'],
  ['../../BK1', 'application/pdf', '..-..-BK1.pdf'],
])('%s of type %s is saved as %s', async (name, type, file) => {
  const { shell, phone } = testClient()
  await fnOpenLink(shell, name, 'data:x;base64,aGk=', type)
  expect([...phone.files.keys()]).toEqual([`Download/${file}`])
})

// fnOpenLink catches the failed save itself: callers get false instead of a rejection.
test('a full phone is told', async () => {
  const { shell, phone, told } = testClient()
  phone.full = true
  expect(await fnOpenLink(shell, 'BK1', 'data:x;base64,aGk=', 'plain')).toBe(false)
  expect(told()).toEqual(['Unable to save file in path Download'])
})

test('a spreadsheet holds every row, with texts that stay texts', () => {
  const address = tableToExcel([
    ['Name', 'Amount'],
    ['=1+1 <b>', 4500.5],
  ])
  const page = new DOMParser().parseFromString(base64ToText(address.split('base64,')[1]!), 'text/html')
  const cells = [...page.querySelectorAll('td')]
  // Parsing undoes the escaping, so the text with <b> comes back whole instead of becoming an
  // element.
  expect(cells.map((cell) => cell.textContent)).toEqual(['Name', 'Amount', '=1+1 <b>', '4500.5'])
  expect(cells[2]!.getAttribute('style')).toContain('mso-number-format')
})
