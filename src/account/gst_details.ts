import { GSTValidation } from '@/components/field_rules'
import { gstNumber } from '@/shell/request_header'
import type { UserRecord } from '@/shell/user_record'

type GstFields = Pick<UserRecord, 'GSTINNumber' | 'GSTINHolderName'>

/** What keeps GST details from being saved; without a number there is nothing to check. */
export function gstFault({ GSTINNumber, GSTINHolderName }: GstFields): string | undefined {
  const number = gstNumber(GSTINNumber)
  if (!number) return undefined
  if (!GSTValidation(number)) return 'Invalid GST Number'
  return GSTINHolderName ? undefined : 'GST Holder Name Required'
}
