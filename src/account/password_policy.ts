/** The special characters that passwords may and must hold. */
export const PassPolicy = '[ ] _ @ , . ! # $ % ^ & * ( ) + -'

const ALLOWED = /^[a-z\d[\]_@,.!#$%^&*()+-]+$/i
const REQUIRED = [/[a-z]/, /[A-Z]/, /\d/, /[^a-z\d]/i]

const followsPolicy = (password: string) =>
  ALLOWED.test(password) && REQUIRED.every((kind) => kind.test(password))

interface PasswordFault {
  field: 'New' | 'Confirm'
  text: string
}

/** What keeps a new password from being sent, and the field to mend. */
export function newPasswordFault(NewPassword: string, ConfirmPassword: string): PasswordFault | undefined {
  if (!followsPolicy(NewPassword)) return { field: 'New', text: 'Please Enter Valid New Password By Policy' }
  if (!followsPolicy(ConfirmPassword))
    return { field: 'Confirm', text: 'Please Enter Valid Confirm Password By Policy' }
  if (NewPassword !== ConfirmPassword)
    return { field: 'Confirm', text: 'New Password and Confirm Password does not match!' }
  return undefined
}
