import { toBase64 } from '@/platform/base64'

/** Pixels: the longer side of a photograph that is sent. */
const LONGEST = 800

/** What can be uploaded. */
export const ACCEPTED = 'image/*,application/pdf'

/** The size in which a photograph is sent, its longer side being 800 pixels. */
export function fitPicture(width: number, height: number) {
  const scale = Math.min(LONGEST / width, LONGEST / height)
  // Less than a rounding error is no fraction.
  const scaled = (side: number) => Math.max(1, Math.floor(side * scale + 1e-6))
  return { width: scaled(width), height: scaled(height) }
}

/** A photograph as a small JPEG, as a data address; nothing when it cannot be read. */
async function resizeImage(file: Blob): Promise<string | null> {
  try {
    const picture = await createImageBitmap(file)
    const canvas = Object.assign(document.createElement('canvas'), fitPicture(picture.width, picture.height))
    const surface = canvas.getContext('2d')!
    surface.fillStyle = '#fff'
    surface.fillRect(0, 0, canvas.width, canvas.height)
    surface.drawImage(picture, 0, 0, canvas.width, canvas.height)
    picture.close()
    return canvas.toDataURL('image/jpeg', 0.7)
  } catch {
    return null
  }
}

/** A PDF saved anew, as a data address; nothing when it cannot be read. */
async function PDFCompressImage(file: Blob): Promise<string | null> {
  try {
    const { PDFDocument } = await import('@cantoo/pdf-lib')
    const document = await PDFDocument.load(await file.arrayBuffer())
    return `data:application/pdf;base64,${toBase64(await document.save())}`
  } catch {
    return null
  }
}

/** A picked file as it is sent: a data address, or nothing when it cannot be read. */
export const convertFile = (file: File): Promise<string | null> =>
  file.type === 'application/pdf' ? PDFCompressImage(file) : resizeImage(file)
