import type { Shell } from '@/shell/shell'
import { convertFile } from './uploads'

/** A picked file. */
export interface Upload {
  file: File
  /** As it is sent: a data address. Empty while it is being made. */
  url: string
}

/**
 * Takes a picked file into its place, or empties that; gives the file's data address. What a file brings counts only as
 * long as no other has taken its place.
 */
export async function takeFile(
  { dialogs }: Shell,
  uploads: Record<string, Upload>,
  place: string,
  file: File | null,
): Promise<string | undefined> {
  if (!file) return void delete uploads[place]
  uploads[place] = { file, url: '' }
  const url = await convertFile(file)
  if (uploads[place]?.file !== file) return undefined
  if (url) uploads[place] = { file, url }
  else {
    delete uploads[place]
    void dialogs.tell('This file could not be read. Please choose a photo or a PDF.', file.name)
  }
  return url ?? undefined
}
