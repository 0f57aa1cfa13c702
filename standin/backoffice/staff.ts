/*
 * Builds the demo agent's sub-corporates and the users who work for them. Users are generated per
 * company from seeds made of the company's id and the position, then numbered across both
 * companies. The first three belong to the head office, so the airport's first user has OperatorId
 * 4 and mobile number 9840020003. Each call makes new rows, which the staff actions may then
 * change.
 */
import type { SubRetailer } from '@/account/account_state'
import { pick } from '../seeded'

export interface OperatorRow {
  OperatorId: number
  Firstname: string
  Lastname: string
  SubRetailerId: string
  Mobilenumber: string
  Email: string | null
  Status: number
}

/**
 * The mobile number ends in the last two digits of the id: "AGIN0004201" gives "9840010001".
 */
const subRetailer = (SubRetailerID: string, Companyname: string, FirstName: string, Status = '1') => ({
  SubRetailerID,
  Companyname,
  Status,
  Mobileno: `98400100${SubRetailerID.slice(-2)}`,
  FirstName,
  Lastname: 'Iyer',
  Email: `${FirstName.toLowerCase()}@example.com`,
})

/** The demo agent's. */
export const demoSubRetailers = (): SubRetailer[] => [
  subRetailer('AGIN0004201', 'Head Office', 'Meera'),
  subRetailer('AGIN0004202', 'Airport Counter', 'Ravi'),
  subRetailer('AGIN0004203', 'Closed Branch', 'Uma', '0'),
]

const firstNames = ['Anita', 'Bala', 'Chitra', 'Dev', 'Esther', 'Farhan', 'Gita', 'Hari', 'Ilango', 'Jaya']
const lastNames = ['Kumar', 'Lobo', 'Menon', 'Nair', 'Pillai', 'Qureshi', 'Rao', 'Shetty', 'Thomas', 'Varma']

/** A handful in the head office, and more than a screen can show at the airport. */
export const demoOperators = (): OperatorRow[] =>
  [...staff('AGIN0004201', 3), ...staff('AGIN0004202', 1000)].map((operator, index) => ({
    ...operator,
    OperatorId: index + 1,
    Mobilenumber: String(9_840_020_000 + index),
  }))

const staff = (SubRetailerId: string, count: number) =>
  Array.from({ length: count }, (_, index) => {
    // Ten first and ten last names make at most 100 pairs, so names recur among 1000 users; the
    // index in the e-mail address keeps addresses within a company apart.
    const [Firstname, Lastname] = [
      pick(firstNames, `${SubRetailerId}f${index}`),
      pick(lastNames, `${index}l${SubRetailerId}`),
    ]
    // Positions 0, 4, 8 and so on have no e-mail address, and positions 2, 9, 16 and so on have
    // Status 0, so that lists contain both cases.
    return {
      Firstname,
      Lastname,
      SubRetailerId,
      Email: index % 4 ? `${Firstname}.${Lastname}${index}@example.com`.toLowerCase() : null,
      Status: index % 7 === 2 ? 0 : 1,
    }
  })
