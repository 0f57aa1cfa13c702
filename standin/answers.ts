/** The forms in which the agency's server answers. */
export class Answer {
  constructor(
    readonly Status: string,
    readonly StatusDesc: string,
    readonly Data: unknown = null,
  ) {}
}

export const success = (Data: unknown, text = 'Success') => new Answer('1', text, Data)
export const refused = (text: string, status = '0', Data: unknown = null) => new Answer(status, text, Data)
/** A supplier's failure; the action decides where in `data` its error header stands. */
export const supplierFailure = (data: unknown, text = 'Supplier error') => new Answer('2', text, data)
/** The connection breaks before an answer is sent. */
export const noAnswer = () => new Response(null, { status: 502, headers: { 'x-no-answer': '1' } })
/** The account is in use elsewhere. */
export const signedInElsewhere = () =>
  json({ Status: '300', StatusDesc: 'You have logged in on another device' }, 300)
export const unauthorised = () => json({ Message: 'Authorization has been denied for this request. ' }, 401)

export const json = (body: unknown, status = 200) =>
  new Response(JSON.stringify(body), { status, headers: { 'Content-Type': 'application/json' } })

/** Text from outside in a page. */
export const escapeText = (text: string) =>
  String(text).replace(/[&<>"]/g, (letter) => `&#${letter.charCodeAt(0)};`)
