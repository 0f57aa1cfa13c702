/**
 * Writes the declarations that a company or a sponsor fills in when it pays for a journey, as PDF files for the
 * client to offer: `npx tsx scripts/build_declarations.ts`.
 */
import { PDFDocument, StandardFonts } from '@cantoo/pdf-lib'
import { mkdirSync, writeFileSync } from 'node:fs'

const folder = new URL('../public/Content/Source/', import.meta.url)

/** Lines that end in a colon are filled in. */
const journey = [
  'Booking reference:',
  'Name of the traveller, as in the passport:',
  'Passport number:',
  'From and to:',
  'Date of travel:',
]
/**
 * An empty entry draws nothing but still takes up a row, which leaves a gap on the page.
 */
const signature = ['', 'Place and date:', '', 'Name and signature:']

/**
 * Each key becomes the name of a PDF and the first entry its heading. The others are printed one
 * to a row and never wrapped, so a long sentence has to be split here by hand.
 */
const declarations: Record<string, string[]> = {
  CorporateTrip: [
    'DECLARATION OF A COMPANY THAT PAYS FOR A JOURNEY',
    '(on the letterhead of the company)',
    '',
    'We declare that the journey below is made on our behalf and paid for by us, and that',
    'the PAN given with the booking is ours.',
    '',
    'Company:',
    'PAN of the company:',
    ...journey,
    '',
    'The amount counts towards what we remit abroad in this financial year.',
    ...signature,
    'Position in the company:',
  ],
  SponsoredTrip: [
    'DECLARATION OF A SPONSOR WHO PAYS FOR A JOURNEY',
    '',
    'I declare that I pay for the journey below, and that the PAN given with the booking is',
    'mine. A copy of my PAN card is enclosed.',
    '',
    'Sponsor:',
    'PAN of the sponsor:',
    'The traveller is my (son, daughter, spouse):',
    ...journey,
    '',
    'The amount counts towards what I remit abroad in this financial year.',
    ...signature,
  ],
}

mkdirSync(folder, { recursive: true })
for (const [name, [title, ...lines]] of Object.entries(declarations)) {
  const pdf = await PDFDocument.create()
  pdf.setTitle(title!)
  // A4 in points. The origin is the bottom left corner, so y falls from row to row.
  const page = pdf.addPage([595, 842])
  const bold = await pdf.embedFont(StandardFonts.HelveticaBold)
  const plain = await pdf.embedFont(StandardFonts.Helvetica)
  page.drawText(title!, { x: 60, y: 770, size: 13, font: bold })
  lines.forEach((text, row) => {
    // Row 0 stands at 740 and the company's last row, 18, at 740 - 18 * 28 = 236. Row 26 is the
    // last that fits, at 12; there is no second page.
    const y = 740 - row * 28
    page.drawText(text, { x: 60, y, size: 11, font: plain })
    // The line to write on begins 6 points behind the label and ends at 535, which leaves the same
    // margin of 60 as on the left.
    const start = { x: 66 + plain.widthOfTextAtSize(text, 11), y: y - 2 }
    if (text.endsWith(':')) page.drawLine({ start, end: { x: 535, y: y - 2 }, thickness: 0.5 })
  })
  writeFileSync(new URL(`${name}.pdf`, folder), await pdf.save())
}
