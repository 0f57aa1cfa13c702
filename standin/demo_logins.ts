/** Who can sign in at the stand-in agency, and what their login shows. */
export const demoLogins = [
  { who: 'Traveller', mobile: '9840000001', password: 'Travel@1' },
  { who: 'Travel agent with a wallet and cost centres', mobile: '9840000002', password: 'Agent@1' },
  { who: 'Traveller who must change the password first', mobile: '9840000003', password: 'Old@1' },
]

/** Every one-time code of the stand-in agency. */
export const DEMO_CODE = '1234'
