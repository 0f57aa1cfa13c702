import { takeFile, type Upload } from '@/components/take_file'
import { CL } from '@/localisation/localisation'
import { newId } from '@/shell/request_header'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import type { PaxType } from '@/travellers/ages'
import { mergeReading, noDetails, readPassport, type PassportDetails } from './passport_reading'

type PassportPage = 'front' | 'back'

/** What can be kept of a traveller: everything but the pictures. */
export interface KeptTraveller {
  Paxtype: PaxType
  details: PassportDetails
  answers: Record<string, string>
}

/** Somebody who needs a visa: passport, answers and documents, all by this traveller's own record. */
export class VisaTraveller extends Controller implements KeptTraveller {
  readonly id = newId()
  details: PassportDetails
  /** By the question's key. */
  answers: Record<string, string>
  /** By passport page, or by the question's key. */
  uploads: Record<string, Upload> = {}
  reading = false
  /** Why the front page has not been read. */
  unread: '' | 'unreadable' | 'unanswered' = ''
  /** The details can be seen and changed. */
  open: boolean

  constructor(
    private readonly shell: Shell,
    readonly Paxtype: PaxType,
    kept?: KeptTraveller,
  ) {
    super()
    this.details = { ...noDetails(), ...kept?.details }
    this.answers = { ...kept?.answers }
    this.open = Boolean(this.details.ApplicantName)
  }

  /** A picked passport page; a front page fills in the details. */
  async ImageUpload(page: PassportPage, file: File | null) {
    if (!file) return this.RemoveImage(page)
    const url = await this.handleFileSelect(page, file)
    if (page === 'front' && url) await this.readFront()
  }

  RemoveImage(page: PassportPage) {
    delete this.uploads[page]
    if (page !== 'front') return
    this.open = this.reading = false
    this.unread = ''
  }

  handleFileSelect(place: string, file: File | null) {
    return takeFile(this.shell, this.uploads, place, file)
  }

  async readFront() {
    const { url } = this.uploads.front!
    this.reading = true
    this.unread = ''
    const details = await readPassport(this.shell, url)
    if (this.uploads.front?.url !== url) return
    this.reading = false
    if (typeof details === 'string') return void (this.unread = details)
    this.open = true
    const replaces = await this.isReplaced(details)
    if (this.uploads.front?.url === url)
      this.details = replaces ? details : mergeReading(this.details, details)
  }

  /** Another number may be another passport, or the one that has been corrected: only the traveller knows. */
  private async isReplaced({ PassportNo, ApplicantName, LastName }: PassportDetails): Promise<boolean> {
    const known = this.details.PassportNo
    if (!known || !PassportNo || known === PassportNo) return false
    return this.shell.dialogs.ask({
      title: CL('The picture shows passport {number}, {name}', {
        number: PassportNo,
        name: `${ApplicantName} ${LastName}`,
      }),
      text: 'Shall its details replace those that you have entered?',
      ok: 'Replace',
      cancel: 'Keep mine',
    })
  }

  /** "Enter the details yourself" */
  enterDetails() {
    this.open = true
  }
}
