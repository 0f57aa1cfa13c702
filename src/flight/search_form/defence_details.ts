import { readRecord, writeRecord } from '@/platform/storage'
import type { Shell } from '@/shell/shell'
import { DEFENCE_KEY } from '@/shell/user_record'

/** What a defence search says of the traveller. Kept until the app or the session ends. */
export interface DefenceTrack {
  Category: string
  ServiceNumber: string
}

/** Categories with the name that each gives to its service number. */
export const defenceCategories = [
  { value: 'Indian Army', caption: 'Indian Army', ServiceName: 'Army Number' },
  { value: 'Indian Navy', caption: 'Indian Navy', ServiceName: 'Navy Number' },
  { value: 'Indian Airforce', caption: 'Indian Air Force', ServiceName: 'Air force Number' },
  { value: 'Indian Coast Guard', caption: 'Indian Coast Guard', ServiceName: 'Service Number' },
  { value: 'Paramilitary Forces', caption: 'Paramilitary Forces', ServiceName: 'Service Number' },
  { value: 'Under Trainee Cadets', caption: 'Under Trainee Cadets', ServiceName: 'ID Card Number' },
]

/** The confirmed details; nothing while they are missing or incomplete. */
export function readDefenceTrack({ platform }: Shell): DefenceTrack | null {
  const details = readRecord<DefenceTrack>(platform.run, DEFENCE_KEY)
  return details?.Category && details.ServiceNumber ? details : null
}

export const writeDefenceTrack = ({ platform }: Shell, { Category, ServiceNumber }: DefenceTrack) =>
  writeRecord(platform.run, DEFENCE_KEY, { Category, ServiceNumber })

export const forgetDefenceTrack = ({ platform }: Shell) => platform.run.remove(DEFENCE_KEY)

/** Reports a defence search that starts. Nobody waits for the answer. */
export function DefenceTracking(shell: Shell, processId: string) {
  const details = readDefenceTrack(shell)
  if (!details) return
  const { Category, ServiceNumber } = details
  const report = { DefenceCategory: Category, DefenceId: ServiceNumber }
  void shell.server.post('Trading/DefenceTrack', report, { processId, quiet: true })
}
