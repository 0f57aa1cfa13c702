/*
 * Plays whole visa journeys against a test client, from the offers through the application and its
 * payment to the result, and checks what is sent, shown and kept. Most journeys start with
 * `apply`, fill in a couple, and go on with `confirm` or `pay`; `comeBack` then ends the payment
 * and opens the result. Reopening a screen means building a new controller on the same shell, so
 * only what the shell and its stores hold carries over. Calls that wait for a question, a window
 * or a checkout are started without awaiting them, and `until` watches for their effect.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { endSession, LogoutCurrentUser } from '@/account/logout'
import { writeUser } from '@/shell/user_record'
import { noAnswer, refused } from '../../standin/answers'
import { endPayment } from '../../standin/payment/payment_fixture'
import { agent, testClient, traveller, until, type TestClientOptions } from '../../standin/test_client'
import { VisaBookingCtrl } from './application/VisaBookingCtrl'
import type { VisaTraveller } from './application/VisaTraveller'
import { VisaConfirmationCtrl } from './confirmation/VisaConfirmationCtrl'
import { VisaSearchCtrl } from './search/VisaSearchCtrl'

/** What the phone makes of a file, as soon as it has. */
let convert: (file: File) => Promise<string | null>
// `vi.mock` is lifted above the imports, where `convert` has no value yet. The wrapper looks it up
// at each call instead, which also lets a test replace it midway.
vi.mock('@/components/uploads', () => ({ convertFile: (file: File) => convert(file) }))

/**
 * The name is part of the content, so different names give different pictures and an assertion can
 * tell whose picture was sent.
 */
const picture = (name: string) => `data:image/jpeg;base64,${btoa(name).padEnd(9000, 'A')}`
// Sets the conversion anew before each test, since some tests replace it. A file named "blank"
// becomes a tiny picture, which ends up as an unreadable passport.
beforeEach(
  () => void (convert = async ({ name }) => (name === 'blank' ? 'data:image/jpeg;base64,AA' : picture(name))),
)
/**
 * The file is empty because the replaced conversion looks at nothing but its name.
 */
const file = (name: string) => new File([], name)

/** Finds a visa and opens its application, as a traveller does. */
async function apply(options: TestClientOptions = {}, visa = 0) {
  const client = testClient(options)
  const { shell, address } = client
  address.open('#visa/srilanka-touristvisa')
  const search = new VisaSearchCtrl(shell)
  await search.start()
  await search.offers!.SelectVisa(search.offers!.categories[visa]!)
  // The run store has no tab id here, and `visaTab` turns the missing value into the text "null".
  // The same text is part of the key "VI_null" further down.
  expect(address.opened.at(-1)).toBe('#VisaBooking/refno=null')
  const screen = await openApplication(client)
  return { ...client, screen, application: screen.application! }
}

async function openApplication({ shell }: Pick<ReturnType<typeof testClient>, 'shell'>) {
  const screen = new VisaBookingCtrl(shell)
  await screen.start()
  return screen
}

/**
 * `front` can differ from the name, so that a traveller can have an unreadable front while the
 * other files still carry the right name.
 */
async function fillIn(traveller: VisaTraveller, name: string, front = name) {
  await traveller.ImageUpload('front', file(front))
  await traveller.ImageUpload('back', file(`${name} back`))
  // Comes after the uploads because reading a front picture fills in details too; typed earlier,
  // these values could meet those of the picture. The issue date is not typed, so it shows whether
  // a reading took place.
  Object.assign(traveller.details, {
    ApplicantName: name,
    LastName: 'Raman',
    DOB: '14/03/1988',
    Gender: 'F',
    PassportNo: `P${name}`,
    PassportIssuedPlace: 'Chennai',
    PassportExpiredDate: '01/06/2033',
  })
  traveller.answers = { VI001: `"${name}"`, VI002: 'Yes', VI003: 'EMP', VI004: '05/03/2025', VI005: 'Yes' }
  await traveller.handleFileSelect('document 1', file(`${name}.photo.png`))
  await traveller.handleFileSelect('document 2', file(`${name}.pdf`))
}

type Client = Awaited<ReturnType<typeof apply>>

/** A couple, one of whose passports cannot be read. */
async function fillInCouple({ application, shell }: Client) {
  Object.assign(application.dates, {
    Tentativedeparturedate: '10/02/2027',
    Tentativearrivaldate: '20/02/2027',
  })
  Object.assign(application.contact, { PaxMobileNumber: '9840000001', EmailID: 'asha@brellavon.com' })
  application.AddVisaField()
  await fillIn(application.travellers[0]!, 'Asha')
  await fillIn(application.travellers[1]!, 'Vikram', 'blank')
  // The first front was read, the second was not. No message may be open either, so an unreadable
  // passport does not stop the traveller.
  expect(application.travellers.map(({ unread }) => unread)).toEqual(['', 'unreadable'])
  expect(shell.dialogs.messages).toEqual([])
}

/** Confirms the application, to be paid by net banking ("NB") or by card ("credit"). */
async function confirm({ screen, shell }: Client, code: string) {
  const { choice } = screen.payment
  // A mode that was chosen before is kept, so on a second attempt `code` has no effect.
  if (!choice.PG_Mode)
    await choice.ChangePGMode(choice.AvailablePGMode.find(({ PaymentTypeCode }) => PaymentTypeCode === code)!)
  // Must not be awaited: the booking waits for the answer that `agree` gives on the next line, and
  // the test would hang.
  void screen.BookingConfirmation()
  await agree(shell, 'the payment begins')
}

async function agree({ dialogs }: Client['shell'], text: string) {
  // The array has to match in length as well, so a second open question makes this fail instead of
  // being passed over.
  await until(() => expect(dialogs.questions).toMatchObject([{ text: expect.stringMatching(text) }]))
  dialogs.questions[0]!.answer(true)
}

/** Pays as far as the payment server's window. */
async function pay(client: Client) {
  await confirm(client, 'NB')
  await until(() => expect(client.phone.windows).toHaveLength(1))
}

/** The client starts afresh at the result. */
async function comeBack(client: Client, StatusDesc?: string) {
  const { shell, address, screen } = client
  // Used only when a status is given. Without one `endPayment` gets undefined, which stands for a
  // payment that brought no result.
  const result = { Status: StatusDesc === 'SUCCESS' ? 1 : 2, StatusDesc, PayUResponse: {} }
  await endPayment(client, StatusDesc ? result : undefined)
  address.open(`#VisaConfirmation/refno=${screen.ProcessID}`)
  const confirmation = new VisaConfirmationCtrl(shell)
  await confirmation.start()
  return confirmation
}

test('the application sent holds exactly what a couple has entered, each picture with its owner', async () => {
  const client = await apply()
  await fillInCouple(client)
  await pay(client)
  const [request] = client.sent('Trading/VisaTempBooking')
  // Dates are typed day first and sent month first: 14/03/1988 goes out as 03/14/1988. The quotes
  // typed around the name must arrive escaped. Only the first traveller has an issue date, because
  // it comes from reading the picture and the second one's was unreadable.
  expect(request).toMatchObject({
    NoofPax: 2,
    CountryName: 'LK',
    Tentativedeptdate: '02/10/2027',
    PassengerDetails: ['Asha', 'Vikram'].map((name, index) => ({
      PassengerNo: index + 1,
      ApplicantName: name,
      Gender: 'F',
      DOB: '03/14/1988',
      PassportNo: `P${name}`,
      PassportIssuedate: index ? '' : '06/02/2023',
      PassportFrontURL: index ? 'data:image/jpeg;base64,AA' : picture('Asha'),
      PassportBackURL: picture(`${name} back`),
      DynamicDetails: { VI001: `&quot;${name}&quot;`, VI002: 'Yes', VI004: '03/05/2025' },
      DoucmentDetails: [
        { DocType: 'photo', DocName: 'Photograph', DocURL: picture(`${name}.photo.png`) },
        { DocType: 'pdf', DocName: 'Return Ticket' },
      ],
      VisaFeeDetail: { PassengerNo: index + 1, TotalAmount: 4899.5 },
    })),
  })
})

// Three of the four endings share the state "unpaid"; only the kind of the outcome tells a failed,
// a pending and an unknown payment apart.
test.each([
  ['FAILED', 'unpaid', 'unpaid'],
  ['PENDING', 'unpaid', 'pending'],
  [undefined, 'unpaid', 'unknown'],
  ['SUCCESS', 'confirmed', 'paid'],
])('a payment that ends with %s is shown as such', async (StatusDesc, state, kind) => {
  const client = await apply()
  await fillInCouple(client)
  await pay(client)
  const { order } = await comeBack(client, StatusDesc)
  expect(order.state).toBe(state)
  expect(order.payment!.outcome.kind).toBe(kind)
})

test.each(['INR', 'USD'])(
  'a visa that is paid by card, in its own %s, is shown as paid',
  async (currency) => {
    const client = await apply()
    const { phone, address, shell, application } = client
    // The visa's currency and the one of the chosen country are made to differ, so the check on
    // the checkout shows that the fare's own currency is charged and not "SGD".
    application.visa.FareDetails[0]!.CurrencyCode = currency
    shell.root.CountryCurrency = 'SGD'
    await fillInCouple(client)
    await confirm(client, 'credit')
    await until(() => expect(phone.checkouts).toHaveLength(1))
    const { options, answer } = phone.checkouts[0]!
    const { order_id } = options
    expect(options.currency).toBe(currency)
    answer({
      paid: true,
      razorpay_order_id: order_id,
      razorpay_payment_id: 'pay_1',
      razorpay_signature: `signed_${order_id}`,
    })
    // The application opens the result by itself after the answer, so the test waits for the
    // address before it builds the confirmation.
    await until(() => expect(address.opened.at(-1)).toMatch(/^#VisaConfirmation/))
    const confirmation = new VisaConfirmationCtrl(shell)
    await confirmation.start()
    expect(confirmation.order.state).toBe('confirmed')
  },
)

test('a failed payment is tried again as it was, and a paid one is shown whenever it is opened', async () => {
  const client = await apply()
  await fillInCouple(client)
  await pay(client)
  const failed = await comeBack(client, 'FAILED')
  void failed.order.RetryPayment()
  await until(() => expect(client.phone.windows).toHaveLength(2))
  // A second payment window is open, yet there is still one booking request: the retry pays for
  // the application that was booked already.
  expect(client.sent('Trading/VisaTempBooking')).toHaveLength(1)
  expect((await comeBack(client, 'SUCCESS')).order.state).toBe('confirmed')
  // No result comes with this visit, so "confirmed" has to come from what was kept of the payment.
  const reopened = await comeBack(client)
  expect(reopened.order.state).toBe('confirmed')
  // The comma opens the address before the constructor runs, which reads the address' parameter to
  // decide between the form and the offers.
  const search = new VisaSearchCtrl((client.address.open('#visa'), client.shell))
  await search.start()
  // The draft is gone because the confirmed payment removed it. The search has also cleared old
  // orders and flows by now, and the next line shows that the paid result survives this.
  expect(search.drafts).toEqual([])
  expect((await comeBack(client)).order.state).toBe('confirmed')
})

test('an application is booked once as long as it stays the same, and pays what it costs by then', async () => {
  const client = await apply({}, 1)
  const { screen, application, phone, shell, sent } = client
  await fillInCouple(client)
  const cancelPayment = async (checkouts: number) => {
    await confirm(client, 'credit')
    await until(() => expect(phone.checkouts).toHaveLength(checkouts))
    phone.checkouts.at(-1)!.answer({ paid: false, description: 'Cancelled by user' })
    // The cancelled payment has to be wound up before the next attempt, and its message closed, as
    // later checks expect exactly one message.
    await until(() => expect(screen.busy).toBe(false))
    shell.dialogs.messages[0]!.close()
  }
  await cancelPayment(1)
  await cancelPayment(2)
  expect(sent('Trading/VisaTempBooking')).toHaveLength(1)
  // Removing a traveller changes the application, so the next attempt books anew, for one person,
  // while the two unchanged attempts before shared a booking.
  application.removeLast('ADT')
  await cancelPayment(3)
  expect(sent('Trading/VisaTempBooking').map(({ NoofPax }) => NoofPax)).toEqual([2, 1])
  // The amount for one is not just half of that for two: twice 942_325 is 1_884_650, which is
  // 9_900 more than 1_874_750.
  expect(phone.checkouts.map(({ options }) => options.amount)).toEqual([1_874_750, 1_874_750, 942_325])

  // The agency has forgotten it by then.
  const now = shell.platform.now().getTime()
  // `now` is a number taken beforehand, so the new function does not call itself. The clock then
  // stands still at 16 × 60_000 = 960_000 milliseconds later.
  shell.platform.now = () => new Date(now + 16 * 60_000)
  await confirm(client, 'credit')
  await until(() => expect(screen.busy).toBe(false))
  expect(shell.dialogs.messages).toMatchObject([{ text: expect.stringMatching('no longer held') }])
  shell.dialogs.messages[0]!.close()
  // The refused attempt opened no checkout, so this one is the fourth. It books again, which makes
  // three bookings: for two, for one, and for one after the hold ran out.
  await cancelPayment(4)
  expect(sent('Trading/VisaTempBooking')).toHaveLength(3)
})

test('a charge that comes late is agreed to first, and whoever closes the checkout can choose again after a restart', async () => {
  const client = await apply()
  const { screen, shell, phone } = client
  await fillInCouple(client)
  const { choice } = screen.payment
  // Not awaited, so the booking starts while the charge for this mode is still on its way. That is
  // what brings up the question about the new total before the usual one.
  void choice.ChangePGMode(
    choice.AvailablePGMode.find(({ PaymentTypeCode }) => PaymentTypeCode === 'credit')!,
  )
  void screen.BookingConfirmation()
  await agree(shell, 'The total is now')
  await agree(shell, 'the payment begins')
  await until(() => expect(phone.checkouts).toHaveLength(1))
  phone.checkouts[0]!.answer({ paid: false, description: 'Cancelled by user' })
  await until(() => expect(screen.busy).toBe(false))
  // Builds the screen anew: the name has to come back from the kept draft, and the payment modes
  // must be offered as before.
  const { application, payment } = await openApplication(client)
  expect(application!.travellers[0]!.details.ApplicantName).toBe('Asha')
  expect(payment.choice.AvailablePGMode).toEqual(choice.AvailablePGMode)
})

test('a file and the reading of a passport count only as long as nothing has taken their place', async () => {
  const { application } = await apply()
  const [traveller] = application.travellers
  const slow: Record<string, (url: string) => void> = {}
  // Each conversion hangs until the test calls the function stored under the file's name, so the
  // test decides in which order they finish.
  convert = ({ name }) => new Promise((resolve) => (slow[name] = resolve))
  const first = traveller!.ImageUpload('front', file('first'))
  const second = traveller!.ImageUpload('front', file('second'))
  slow.second!(picture('second'))
  await second
  // The first file finishes after the second, which has replaced it. Its late result must not
  // overwrite the newer picture.
  slow.first!(picture('first'))
  await first
  expect(traveller!.uploads.front!.url).toBe(picture('second'))
  const third = traveller!.ImageUpload('front', file('third'))
  slow.third!(picture('third'))
  // Resolving only queues the rest of the upload, so the removal runs before it. The upload then
  // finds its place taken away and must leave nothing behind.
  traveller!.RemoveImage('front')
  await third
  expect(traveller).toMatchObject({ uploads: {}, open: false, reading: false })
})

// Each row gives the conversion to use, the server's answers and the picture expected afterwards.
// A file that cannot be converted leaves no picture; when only the reading fails, the picture
// stays.
test.each([
  ['a file that cannot be read', async () => null, {}, undefined],
  ['a reading service that is down', undefined, { 'Account/GetOcrImageDetails': noAnswer }, picture('front')],
  [
    'an ended session',
    undefined,
    { 'Account/GetOcrImageDetails': () => refused('', '100') },
    picture('front'),
  ],
])('%s is told, and the traveller can go on', async (_, converted, actions, url) => {
  const { application, shell } = await apply({ actions })
  if (converted) convert = converted
  const [traveller] = application.travellers
  await traveller!.ImageUpload('front', file('front'))
  expect(traveller!.uploads.front?.url).toBe(url)
  // Either sign is enough: the traveller is marked as unanswered, or a message is open.
  expect(traveller!.unread === 'unanswered' || shell.dialogs.messages.length > 0).toBe(true)
})

// Each row makes one thing of the second passport equal to the first and leaves the others
// different. In the last row " pa sha" has to match "PAsha", so neither spaces nor case may count.
test.each([
  ['picture of the front', ['Asha', 'Vikram back'], 'PVikram', ['front']],
  ['picture of the back', ['Vikram', 'Asha back'], 'PVikram', ['back']],
  ['number, however it is written', ['Vikram', 'Vikram back'], ' pa sha', ['PassportNo']],
])('a passport serves one traveller only, known by the %s', async (_, [front, back], number, marked) => {
  const client = await apply()
  await fillInCouple(client)
  const [, second] = client.application.travellers
  await second!.handleFileSelect('front', file(front!))
  await second!.handleFileSelect('back', file(back!))
  second!.details.PassportNo = number
  expect(client.application.VisaValidation(1)).toBe(false)
  const { faults, shown } = client.application.sections[1]
  // The fault belongs to the second traveller, the one who repeats the passport, and the section
  // shows that traveller while the text points to the first.
  expect(faults.map(({ field, traveller }) => [field, traveller])).toEqual(
    marked.map((field) => [field, second!.id]),
  )
  expect([shown, faults[0]!.text]).toEqual([second!.id, 'This is the passport of traveller 1'])
})

test('an application outlives a restart of the phone and another country, but for its pictures', async () => {
  const client = await apply()
  await fillInCouple(client)
  await until(() => expect(client.local.read('VisaApplication')).toContain('PVikram'))
  // Removes the visa record of the run but leaves the local store, as a restart would. The
  // application then has to be rebuilt from its draft alone.
  client.shell.platform.run.remove('VI_null')
  client.shell.root.MobileCode = '65'
  const { application, resumed } = await openApplication(client)
  expect(resumed).toBe(true)
  // The number goes out with the code that it was typed with.
  expect(client.shell.root.MobileCode).toBe('91')
  expect(application!.draft).toEqual(client.application.draft)
  // The drafts are equal, yet the section fails, because the pictures are not part of what was
  // kept and have to be uploaded again.
  expect(application!.VisaValidation(1)).toBe(false)
  expect(application!.sections[1].faults[0]!.text).toBe('Please Upload Traveller 1 Passport Front Copy')
})

test('another application, or one for the same visa, leaves those alone that are unfinished or being paid', async () => {
  const client = await apply()
  const { shell, address } = client
  await fillInCouple(client)
  await pay(client)
  client.phone.windows.at(-1)!.close()
  await until(() => expect(shell.root.paying).toBe(''))
  // First another visa, then the one that the couple is paying for. Both must open an empty form
  // instead of taking over the couple's application.
  for (const visa of [1, 0]) {
    const search = new VisaSearchCtrl((address.open('#visa/srilanka-touristvisa'), shell))
    await search.start()
    await search.offers!.SelectVisa(search.offers!.categories[visa]!)
    const { application } = await openApplication(client)
    expect(application!.travellers[0]!.details.ApplicantName).toBe('')
    application!.travellers[0]!.details.ApplicantName = `Ravi ${visa}`
    await until(() => expect(client.local.read('VisaApplication')).toContain(`Ravi ${visa}`))
  }
  const form = new VisaSearchCtrl((address.open('#visa'), shell))
  await form.start()
  // The application kept last comes first. Only the couple's payment had begun, and closing its
  // window did not settle how it ended.
  expect(
    form.drafts.map((draft) => [draft.travellers[0]!.details.ApplicantName, form.isPaying(draft)]),
  ).toEqual([
    ['Ravi 0', false],
    ['Ravi 1', false],
    ['Asha', true],
  ])
  await form.continueDraft(form.drafts[1]!)
  expect((await openApplication(client)).application!.travellers[0]!.details.ApplicantName).toBe('Ravi 1')
  // Going on with a draft that is being paid leads to its payment result and not back to the form.
  await form.continueDraft(form.drafts[2]!)
  await openApplication(client)
  expect(address.opened.at(-1)).toBe(`#VisaConfirmation/refno=${client.screen.ProcessID}`)
})

test('passports stay when a session ends, and go with a logout', async () => {
  const client = await apply()
  await fillInCouple(client)
  // The draft is written some time after the typing, so the test waits for it; otherwise the
  // checks below could pass on an empty store.
  await until(() => expect(client.local.read('VisaApplication')).toContain('PVikram'))
  await endSession(client.shell, true)
  expect(client.local.read('VisaApplication')).toContain('PVikram')
  await LogoutCurrentUser(client.shell, false)
  expect(client.local.read('VisaApplication')).toBeNull()
})

// The typed last name gives way only when the traveller agrees. The issue date was left empty, so
// it is filled from the picture in both cases.
test.each([
  [true, 'RAMAN', '02/06/2023'],
  [false, 'Corrected', '02/06/2023'],
])(
  'a picture with another passport number replaces what was typed only if wanted (%s)',
  async (wanted, name, issued) => {
    const { application, shell } = await apply()
    const [traveller] = application.travellers
    Object.assign(traveller!.details, { PassportNo: 'P1', LastName: 'Corrected' })
    // Not awaited, because the upload stops at the question about the differing number until it is
    // answered.
    const read = traveller!.ImageUpload('front', file('front'))
    await until(() => expect(shell.dialogs.questions).toHaveLength(1))
    shell.dialogs.questions[0]!.answer(wanted)
    await read
    expect(traveller!.details).toMatchObject({ LastName: name, PassportIssuedate: issued })
  },
)

test('the application leads to its payment as long as nobody knows how that ended', async () => {
  const client = await apply()
  await fillInCouple(client)
  await pay(client)
  // Comes back without a result, so the outcome stays unknown; opening the application must then
  // lead to the payment instead of the form.
  await comeBack(client)
  await openApplication(client)
  expect(client.address.opened.at(-1)).toBe(`#VisaConfirmation/refno=${client.screen.ProcessID}`)
})

test('what was looked at before is shown again only for the same destination', async () => {
  const client = await apply()
  const { screen, shell, address, sent } = client
  screen.ChangeVisaDetails()
  expect(address.opened.at(-1)).toBe('#visa/srilanka-touristvisa')
  const open = async () => {
    const search = new VisaSearchCtrl(shell)
    await search.start()
    return search.offers!
  }
  expect((await open()).Countryname).toBe('Sri Lanka')
  // Still the single request made by `apply`, so the offers were restored from the kept record.
  expect(sent('Trading/GetVisaDetails')).toHaveLength(1)
  address.open('#visa/vietnam-touristvisa')
  // The kept record is for Sri Lanka and does not fit this address, so the visas are fetched and
  // the count goes up to two.
  expect((await open()).details!.CategoryDetails[0]!.DestinationCountry).toBe('VN')
  expect(sent('Trading/GetVisaDetails')).toHaveLength(2)
})

test('a search with a passport offers the visas for that passport', async () => {
  const { shell, address } = testClient({ href: 'http://localhost/#/visa' })
  const form = new VisaSearchCtrl(shell)
  await form.start()
  await form.Search()
  // The purpose is not among the faults because loading the lists has preselected one.
  expect(form.faults.map(({ field }) => field)).toEqual(['Destination', 'Passportcountry'])
  Object.assign(form, { Destination: 'AE', Passportcountry: 'LK' })
  await form.Search()
  // The whole list of opened addresses is compared, which also shows that the faulty first search
  // opened nothing.
  expect(address.opened).toEqual(['#visa/unitedarabemirates-touristvisa'])
  const { offers } = new VisaSearchCtrl(shell)
  await offers!.start()
  expect(offers!.categories.map(({ CompanyCountry }) => CompanyCountry)).toEqual(['LK'])

  const next = new VisaSearchCtrl((address.open('#visa'), shell))
  await next.start()
  next.Redirectsearch('AE')
  const popular = new VisaSearchCtrl((address.open(address.opened.at(-1)!), shell)).offers!
  await popular.start()
  // Starting the form again dropped the passport country "LK", so the popular destination shows
  // the visas for all passports, where the search before showed one.
  expect(popular.categories.map(({ CompanyCountry }) => CompanyCountry)).toEqual(['IN', 'IN', 'LK'])
})

test('whoever logs in next does not see the passports of the last one', async () => {
  const client = await apply({ signedIn: traveller })
  await fillInCouple(client)
  await until(() => expect(client.local.read('VisaApplication')).toContain('PVikram'))
  await endSession(client.shell, true)
  writeUser(client.local, agent.user)
  client.shell.readUser()
  const search = new VisaSearchCtrl((client.address.open('#visa'), client.shell))
  await search.start()
  // Ending the session alone leaves the draft in the store, as the test on logouts shows. The list
  // is empty because another user is signed in now.
  expect(search.drafts).toEqual([])
})
