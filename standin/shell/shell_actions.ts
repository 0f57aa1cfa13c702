import type { Actions } from '../agency'
import { success } from '../answers'

const ticker = [
  { ProductId: '1', MType: 1, Message: 'Check in online from 48 hours before departure.' },
  { ProductId: '1', MType: 2, Message: 'Internal note' },
  { ProductId: '2', MType: 1, Message: 'Bus fares have changed.' },
]

const banners = [
  {
    Productid: '1',
    Status: 1,
    PromoName: 'FIRSTFLY',
    ImagePath: '',
    Tittle: 'Flat ₹500 off your first flight',
  },
  { Productid: '1', Status: 1, PromoName: 'GULF10', ImagePath: '', Tittle: '10% off flights to the Gulf' },
  { Productid: '1', Status: 0, PromoName: 'OLD', ImagePath: '', Tittle: 'Ended' },
]

/** The settings, which every screen asks for at its start. */
export default function shellActions(): Actions {
  return {
    'Trading/GetSettings': () =>
      success({
        Filler1: JSON.stringify({ Table: ticker, Table1: banners }),
        Filler4: '203.0.113.7',
        Filler5: '0',
        Filler6: '',
      }),
  }
}
