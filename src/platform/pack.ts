import { fromBase64, toBase64 } from './base64'

/** Characters packed at a time. */
const PIECE = 1 << 16

/**
 * Makes long texts small enough for storage. The web view's own compressor is many times faster than a script;
 * it gets the text in pieces, so that the screen has its turn between them.
 */
export async function pack(text: string): Promise<string> {
  let packed = 0
  const pieces = new ReadableStream<string>({
    async pull(stream) {
      await new Promise((resolve) => setTimeout(resolve))
      if (packed < text.length) stream.enqueue(text.slice(packed, (packed += PIECE)))
      else stream.close()
    },
  })
  const bytes = pieces.pipeThrough(new TextEncoderStream()).pipeThrough(new CompressionStream('deflate-raw'))
  return toBase64(new Uint8Array(await new Response(bytes).arrayBuffer()))
}

/** Rejects what `pack` did not make. */
export async function unpack(packed: string): Promise<string> {
  const bytes = new Response(fromBase64(packed) as BodyInit).body!
  return new Response(bytes.pipeThrough(new DecompressionStream('deflate-raw'))).text()
}
