/*
 * Shows one holiday package, chosen on the page before or named in the address, and sends an
 * enquiry about it. start() settles the id first, and the other requests depend on it. The details
 * fetched then also supply the package name for the enquiry and the PDF, so ProceedToBook fetches
 * them again when they are lacking.
 */
import { sendForm } from '@/account/send_form'
import { pdfRequest, savePdf } from '@/shell/documents'
import { Controller } from '@/shell/screen'
import type { CallOptions } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { findChoice } from './holiday_pages'
import { readDetails, type Details, type DetailsAnswer } from './package_details'
import { PackageEnquiry } from './PackageEnquiry'

/** One holiday package with all its details, and the enquiry that the agency's staff answer. */
export class HolidaysEnquiryController extends Controller {
  readonly ProcessID: string
  readonly enquiry: PackageEnquiry
  SelectedPackageID = ''
  loading = true
  details: Details | null = null
  /** The agency has taken the enquiry, under this reference. */
  sent: { BookingRefNo: string } | null = null

  constructor(private readonly shell: Shell) {
    super()
    this.ProcessID = shell.screenProcessId()
    this.enquiry = new PackageEnquiry(shell)
  }

  async start() {
    const id = await findChoice(this.shell, 'PackageID', 'PackageID')
    // findChoice has already told the user and led back to the packages.
    if (!id) return
    this.SelectedPackageID = id
    await this.ShowPackageDetails()
  }

  back() {
    this.shell.LoadPage('Package')
  }

  /**
   * The options come from ProceedToBook, which makes the call blocking. "header" follows the
   * spread, so they cannot change it.
   */
  async ShowPackageDetails(options: CallOptions = {}) {
    const { shell, SelectedPackageID: PackageID } = this
    this.loading = true
    const answer = await shell.server.post<DetailsAnswer | null>(
      'Holiday/GetPackageDetailsInfo',
      { PackageID },
      { ...options, header: 'none' },
    )
    this.loading = false
    if (answer.kind === 'success') this.details = readDetails(answer.data)
    // A success may still bring no package, and then it gets its own text. With noAnswer nothing
    // is told here.
    if (this.details || answer.kind === 'noAnswer') return
    shell.tellAnswer(answer, answer.kind === 'success' ? 'This package is no longer on offer.' : answer.text)
  }

  /** Sends the enquiry. What is filled in stays until the agency has taken it. */
  async ProceedToBook() {
    const { shell, enquiry, ProcessID: processId } = this
    // Faults in the form stop everything before any request goes out.
    if (enquiry.check()) return
    // The agency wants the package's name as well.
    if (!this.details) await this.ShowPackageDetails({ blocking: true })
    // The fetch may have failed, and ShowPackageDetails deals with telling that. The form stays
    // filled in for another try.
    if (!this.details) return
    // Only a success sets "sent". An empty result from sendForm is passed over without a message.
    const answer = await sendForm<{ BookingRefNo?: string | number } | null>(
      shell,
      'Holiday/CTPackageEnquiry',
      enquiry.request(this.SelectedPackageID, this.details.about.PackageName),
      { processId },
    )
    if (answer?.kind === 'success') this.sent = { BookingRefNo: String(answer.data?.BookingRefNo ?? '') }
    else if (answer) shell.tellAnswer(answer)
  }

  /** Saves the itinerary as a PDF. */
  async GetPackageHtml() {
    const { shell, details, SelectedPackageID, ProcessID: processId } = this
    const answer = await shell.server.post<{ PackageID: string | number; PackageHtml: string } | null>(
      'HolidayHistory/GetHilidayHtml',
      { PackageID: SelectedPackageID },
      { processId, blocking: true },
    )
    if (answer.kind !== 'success') return shell.tellAnswer(answer)
    if (!answer.data?.PackageHtml) return shell.tellAnswer(answer, 'Please Try Again')
    const { PackageID, PackageHtml } = answer.data
    // "Goa Beach Break" and 501 give "Goa Beach Break501". Without details the id alone is the
    // name.
    await savePdf(shell, pdfRequest(`${details?.about.PackageName ?? ''}${PackageID}`, PackageHtml))
  }
}
