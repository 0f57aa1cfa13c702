/** Pictures that the stand-in draws itself. */
export const svg = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">${content}</svg>`

/**
 * Without the SVG content type a browser would not show the text as an image. It may be kept for a
 * day.
 */
export const picture = (drawing: string) =>
  new Response(drawing, {
    headers: { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=86400' },
  })
