import { savePdf, type PdfRequest } from '@/shell/documents'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { SendSMS, Sendmail } from './ticket_sharing'

/** Sends what a search has found, before anybody has booked it, to whoever may want to. A product says what that is. */
export abstract class OfferSender extends Controller {
  form: 'mail' | 'sms' | null = null
  To_Mail = ''
  Subject_Mail = ''
  SMSMobileNumber = ''

  constructor(
    protected readonly shell: Shell,
    private readonly ProductID: number,
  ) {
    super()
  }

  /** Of the mail. */
  protected abstract get subject(): string
  /** Everything that was chosen, as a page of its own. */
  protected abstract get document(): string
  protected abstract get pdf(): PdfRequest
  /** Short messages have room for one: what is said of it. Nothing, after saying so, when not exactly one is chosen. */
  protected abstract takeMessage(): string | null

  /** Opens the mail's form, with what is known of it. */
  writeMail() {
    this.To_Mail = this.shell.root.UserInfo?.EmailID ?? ''
    this.Subject_Mail = this.subject
    this.form = 'mail'
  }

  writeSms() {
    if (!this.takeMessage()) return
    this.SMSMobileNumber ||= this.shell.root.UserInfo?.CustomerMobile ?? ''
    this.form = 'sms'
  }

  openMessenger() {
    const text = this.takeMessage()
    if (!text) return
    const { platform, Config } = this.shell
    platform.phone.openWindow(`${Config.VisaChat.Address}/send?text=${encodeURIComponent(text)}`)
  }

  fnSendMail() {
    return this.send('Email Sent Successfully !', () =>
      Sendmail(this.shell, this.sharedText(this.document), this.To_Mail, this.Subject_Mail),
    )
  }

  fnSendSMS() {
    return this.send('SMS Sent Successfully !', () =>
      SendSMS(this.shell, this.sharedText(this.takeMessage()!), this.SMSMobileNumber),
    )
  }

  /** There is no booking yet that the server could write of by itself. */
  private sharedText(Content: string) {
    return { BookRefNo: '', ProductID: this.ProductID, Content }
  }

  private send(done: string, task: () => Promise<boolean>) {
    return this.doOnce(async () => {
      if (!(await task())) return
      this.form = null
      void this.shell.dialogs.tell(done)
    })
  }

  saveOffers() {
    return this.doOnce(() => savePdf(this.shell, this.pdf))
  }
}
