/*
 * Keeps which buses of a search are chosen and makes the message, the document and the PDF request
 * from them for its base class. Only keys are stored, and the buses are looked up in the list on
 * show at each use. A chosen bus that leaves that list therefore drops out of the offer, but
 * counts again if it comes back.
 */
import { longDate, screenDate } from '@/shell/dates'
import { pdfRequest } from '@/shell/documents'
import type { Given } from '@/shell/outside_values'
import type { Shell } from '@/shell/shell'
import { OfferSender } from '@/tickets/OfferSender'
import type { Bus, BusSearch } from '../bus_records'
import { offerDocument, offerText } from './bus_offers'

/** Buses of a search that are chosen to be sent to somebody. */
export class BusShortlist extends OfferSender {
  open = false
  private keys: readonly Given[] = []

  constructor(
    shell: Shell,
    private readonly search: BusSearch,
    /** The buses on show. */
    private readonly shown: () => readonly Bus[],
  ) {
    super(shell, 2)
  }

  /** In the order in which they are shown. */
  get SelectedBus() {
    return this.shown().filter((bus) => this.has(bus))
  }

  has({ Bus_Key }: Bus) {
    return this.keys.includes(Bus_Key)
  }

  toggle({ Bus_Key }: Bus) {
    const others = this.keys.filter((key) => key !== Bus_Key)
    // If filtering took nothing away, the key was not there yet and is added.
    this.keys = others.length < this.keys.length ? others : [...this.keys, Bus_Key]
  }

  get checkall() {
    // Also true when no bus is on show; MailSelectBus then empties the choice.
    return this.shown().every((bus) => this.has(bus))
  }

  MailSelectBus() {
    // Replaces the whole choice, so keys of buses not on show are lost here, unlike in toggle.
    this.keys = this.checkall ? [] : this.shown().map(({ Bus_Key }) => Bus_Key)
  }

  protected get subject() {
    const { from, to, date } = this.search
    return `${from.Name}-${to.Name} ${longDate(date)}`
  }

  get document() {
    return offerDocument(this.SelectedBus, this.search, screenDate(this.shell.platform.now()))
  }

  protected get pdf() {
    const { from, to } = this.search
    return pdfRequest(`${from.Name}-${to.Name}`, this.document, {
      HeadLeftText: `${from.Name} - ${to.Name}`,
      HeadRightText: `Date -${screenDate(this.shell.platform.now())}`,
    })
  }

  protected takeMessage() {
    // A message holds exactly one bus: none or several give an error and null.
    const [bus, ...others] = this.SelectedBus
    if (bus && !others.length) return offerText(bus, this.search)
    this.shell.dialogs.ShowError(bus ? 'Please Select Any One Bus' : 'Please Select Atleast One Bus')
    return null
  }
}
