import type { Shell } from '@/shell/shell'
import type { SharedBooking } from './ticket_sharing'

/** What stands beside a ticket: the logo of an airline's code, a photograph's address, or an icon. */
export type TicketPicture = { airline: string } | { photo: string } | { icon: string }

/** What can be done with a ticket wherever it is shown. */
export type TicketAction =
  'view' | 'share' | 'save' | 'mail' | 'sms' | 'whatsapp' | 'invoice' | 'copies' | 'markup'

/** One ticket of a booking: what one airline, hotel or bus company has confirmed. */
export interface Ticket {
  /** The company's own: an airline's PNR. */
  reference: string
  company: string
  picture: TicketPicture
  /** "Delhi – Mumbai" */
  title: string
  amount: number
  /** The agent's own, which is part of the amount. */
  markup: number
  /** How it stands and why, as long as it is not issued. */
  status?: { text: string; remark: string }
  /** The ticket as markup; empty as long as there is none. */
  document: string
  /** Of the mail that brings it. */
  subject: string
  /** Of its PDF, without extension. */
  filename: string
}

/** The tickets of a booking of any product, with all that the dialog needs to show, save and send them. */
export interface BookingTickets extends SharedBooking {
  tickets: Ticket[]
  /** In the order in which they are offered; only agents see "markup". */
  actions: readonly TicketAction[]
  /** What companies of the product call their reference. */
  referenceLabel: string
  /** Code of the currency; that of the selected country without it. */
  currency?: string
  /** Whom they are sent to, unless another is entered. */
  contact: { EmailID: string; MobileNumber: string }
  /** Whoever has got the tickets is not offered again. */
  clearsContact?: boolean
  /** Said of a ticket without a document. */
  noDocument: string
  /** For "copies": one for each traveller, joined; nothing after a failure, which has been told. */
  copies?(ticket: Ticket): Promise<string | null>
  /** The agent's markup has changed. */
  feeUpdated?(): void
}

/** Has the tickets of a booking from the agency; nothing after a failure, which has been told. */
export type LoadTickets = (
  shell: Shell,
  reference: string,
  processId: string,
  /** The agent's markup has changed. */
  feeUpdated: () => void,
) => Promise<BookingTickets | null>

/** By the number of the product, as `ProductID`. */
export type TicketLoaders = Partial<Record<number, LoadTickets>>
