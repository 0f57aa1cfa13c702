/** The agency's own, into which agents pay. */
export const bankAccounts = [
  {
    BankName: 'Harbour Bank',
    AccountNumber: '50200012345678',
    BranchName: 'Chennai, Anna Salai',
    IFSCCode: 'HARB0000042',
    AccountType: 'Current',
  },
  {
    BankName: 'Coromandel Co-operative Bank',
    AccountNumber: '00451122334455',
    BranchName: 'Mumbai, Fort',
    IFSCCode: 'CORO0001207',
    AccountType: 'Current',
  },
]
