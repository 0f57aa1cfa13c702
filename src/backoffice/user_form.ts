/** What an agent fills in for an operator or a sub-corporate. */
export interface UserForm {
  MobileNumber: string
  FirstName: string
  LastName: string
  /** May be left empty. */
  EmailID: string
  SelectedStatus: 0 | 1
}

export const newUser = (): UserForm => ({
  MobileNumber: '',
  FirstName: '',
  LastName: '',
  EmailID: '',
  SelectedStatus: 1,
})

/** The fields that both lists send alike. */
export const personOf = ({ FirstName, LastName, EmailID }: UserForm) => ({
  FirstName,
  LastName,
  Email: EmailID,
})
