/*
 * Checks the size at which a picture is sent, and that a PDF is judged by its content instead of
 * its declared type.
 */
import { expect, test } from 'vitest'
import { textToBase64 } from '@/platform/base64'
import { makePdf } from '../../standin/shell/make_pdf'
import { convertFile, fitPicture } from './uploads'

// The longer side becomes 800, for small pictures too: 200 × 800 / 300 gives 533. A side never
// falls below 1.
test.each([
  [4000, 3000, 800, 600],
  [400, 1000, 320, 800],
  [300, 200, 800, 533],
  [5000, 1, 800, 1],
])('a picture of %d × %d is sent with %d × %d', (width, height, across, down) => {
  expect(fitPicture(width, height)).toEqual({ width: across, height: down })
})

test('a PDF is saved anew, and what only calls itself one is not sent', async () => {
  const convert = (content: BlobPart) =>
    convertFile(new File([content], 'visa.pdf', { type: 'application/pdf' }))
  const address = makePdf({ HtmlString: textToBase64('<h1>Visa</h1>') })
  expect(await convert(await (await fetch(address)).arrayBuffer())).toMatch(
    /^data:application\/pdf;base64,JVBERi/,
  )
  expect(await convert('no PDF')).toBeNull()
})
