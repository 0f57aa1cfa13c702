/** Only addresses of the web are ever opened: no scripts, files or schemes of other apps. */
export const isWebAddress = (address: string | null | undefined) =>
  /^https?:\/\/[^/]/i.test((address ?? '').trim())
