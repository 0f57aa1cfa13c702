/*
 * Writes the offers of a shortlist in two forms: a plain line for one hotel, and a complete HTML
 * page for any number of them. Both take the price as already summed and share the wording of
 * rooms and nights. In the page, names, addresses and other outside strings pass through text
 * before they join the markup; the plain line leaves them as they are.
 */
import { escapeMarkup } from '@/shell/documents'
import { formatAmount } from '@/shell/money'
import type { Hotel } from '../hotel_records'

/** A hotel as a customer gets it offered: the price is the one to pay, whatever it is made of. */
export interface OfferedHotel {
  hotel: Hotel
  price: number
  rooms: number
  nights: number
}

/** Who offers them. */
export interface Sender {
  name: string
  address: string
  mobile: string
  mail: string
}

/**
 * Only 1 stays singular: 1 gives "1 Room", 2 gives "2 Rooms" and 0 gives "0 Rooms".
 */
const count = (number: number, one: string) => `${number} ${one}${number === 1 ? '' : 's'}`
const stayText = ({ rooms, nights }: OfferedHotel) => `${count(rooms, 'Room')} / ${count(nights, 'Night')}`

/** One hotel in a line, for short messages. */
export function offerText(offer: OfferedHotel): string {
  const { HotelName, Address, City, CheckInDate, CheckOutDate } = offer.hotel
  return (
    `Hotel Name :${HotelName} , ${Address}, ${City} , Check In Dt :${CheckInDate} - Check Out Dt :${CheckOutDate}` +
    ` Fare : Rs${offer.price.toFixed(2)}, ${stayText(offer)}`
  )
}

/** The whole list as a page of its own, for a mail and for a PDF. */
export function offerDocument(offers: readonly OfferedHotel[], sender: Sender, logo: string): string {
  const facts: [string, string][] = [
    ['Retailer Name:', sender.name],
    ['Address:', sender.address],
    ['Mobile:', sender.mobile],
    ['Mail:', sender.mail],
  ]
  // A sender without a mobile number, say, loses that whole line, label included. The labels are
  // fixed here, so only the values are escaped.
  const senderLines = facts
    .filter(([, value]) => value)
    .map(([label, value]) => `${label} <b>${text(value)}</b><br>`)
  // An empty logo leaves its cell empty instead of showing a broken image, and the cell itself
  // stays so that the columns keep their places.
  return (
    '<!DOCTYPE html><html><head><meta charset="utf-8"><title>Hotel Search Details</title>' +
    '<style>body{font-family:Calibri,sans-serif}table{width:100%;border-collapse:collapse}tr{page-break-inside:avoid}' +
    'td{padding:8px;vertical-align:top}.hotel{margin-bottom:10px;border:1px solid #999}.price{text-align:right}' +
    '.name{font-size:18px}.amount{font-size:20px}</style></head><body>' +
    `<table><tr><td>${logo && `<img src="${text(logo)}" alt="" width="100">`}</td>` +
    `<td class="name"><b>Hotel Information</b></td><td class="price">${senderLines.join('')}</td></tr></table>` +
    `${offers.map(hotelTable).join('')}</body></html>`
  )
}

function hotelTable(offer: OfferedHotel): string {
  const { HotelName, StarCategoryId, Address, City, HotelFacilities, CheckInDate, CheckOutDate } = offer.hotel
  // A category of 3 gives three filled stars; 0 or a missing one gives a single hollow star.
  const stars = StarCategoryId ? '★'.repeat(StarCategoryId) : '☆'
  const facilities = HotelFacilities.map(({ FacilityName }) => text(FacilityName)).join(' · ')
  return (
    `<table class="hotel"><tr><td><b class="name">${text(HotelName)}</b> ${stars}<p>${text(Address)}, ${text(City)}</p>` +
    `<p>${facilities}</p></td><td class="price">Starts From<br><b class="amount">₹ ${formatAmount(offer.price)}</b><br>` +
    `${stayText(offer)}<br>${text(CheckInDate)} - ${text(CheckOutDate)}</td></tr></table>`
  )
}

/**
 * Being a const, it has no value until the module has run to this point. That works because it is
 * used only inside functions called later.
 */
const text = escapeMarkup
