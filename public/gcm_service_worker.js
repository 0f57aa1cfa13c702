// Push messages are the marketing service's own affair: its worker is loaded from the address, and with the
// organisation token, with which the client registers this file.
const settings = new URLSearchParams(self.location.search)
const worker = new URL(settings.get('worker'))
if (worker.protocol !== 'https:') throw new Error('The marketing worker needs an https address')
worker.searchParams.set('orgtoken', settings.get('orgtoken'))
importScripts(worker.href)
