import type { Call } from '../agency'
import { belongsTo, type Booking, type Owner, type World } from '../world'
import type { Account } from './accounts'

/** Who is signed in, by the token: each login has its own. */
export const accountOf = (world: World, { request }: Call): Account | undefined =>
  world.accounts.get(/^bearer token-(\d+)/.exec(request.headers.get('Authorization') ?? '')?.[1] ?? '')

/** An agent's bookings are those of the company. */
export const ownerOf = ({ user }: Account): Partial<Owner> =>
  user.RetailerId ? { retailer: user.RetailerId } : { mobile: user.CustomerMobile }

/** The number of a new booking: customers find theirs by that of their login, an agent's has the traveller's. */
export function bookingMobile(world: World, { MobileNumber }: Call['header'], traveller: string): string {
  const isAgent = world.accounts.get(MobileNumber ?? '')?.user.RetailerId
  return (!isAgent && MobileNumber) || traveller
}

/** Guests prove by their mobile number that a booking is theirs; where they name none, they have just made it. */
export function mayOpen(world: World, call: Call, booking: Booking): boolean {
  const account = accountOf(world, call)
  const { CustomerMobileNumber: mobile } = call.header
  return account ? belongsTo(booking, ownerOf(account)) : !mobile || mobile === booking.owner.mobile
}
