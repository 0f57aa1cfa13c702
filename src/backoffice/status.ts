/** Whether a user, a sub-corporate or a rule is in force: 1 active, 0 inactive; nothing for what is neither. */
export type OfficeStatus = 0 | 1 | undefined

export const readStatus = (value: unknown): OfficeStatus =>
  String(value) === '1' ? 1 : String(value) === '0' ? 0 : undefined

/** What the forms choose from. */
export const statusChoices = [
  { value: 1, label: 'Active' },
  { value: 0, label: 'In Active' },
] as const
