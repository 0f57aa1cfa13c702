import { fromBase64, toBase64 } from './base64'

/**
 * Makes long texts small enough for storage. The web view's own compressor works beside the screen: a search
 * answer of some megabytes takes it a few milliseconds, a script a few seconds.
 */
export async function pack(text: string): Promise<string> {
  return toBase64(new Uint8Array(await through(text, new CompressionStream('deflate-raw')).arrayBuffer()))
}

/** Rejects what `pack` did not make. */
export function unpack(packed: string): Promise<string> {
  return through(fromBase64(packed), new DecompressionStream('deflate-raw')).text()
}

const through = (content: string | Uint8Array, stream: CompressionStream | DecompressionStream) =>
  new Response(new Response(content as BodyInit).body!.pipeThrough(stream))
