import type { Deployment } from '../src/shell/deployment'
import { deployment as standin } from './standin'

/** The stand-in agency with every product switched on, for `npm start` and the journeys. */
export const deployment: Deployment = {
  ...standin,
  ProductMenu: {
    Airline: true,
    Hotel: true,
    Bus: true,
    Holidays: true,
    VISA: true,
    TravelInsurance: true,
    TravelRequests: true,
  },
}
