import { Data_ECode } from '@/shell/ciphering'
import { toList, toText } from '@/shell/outside_values'
import type { CallOptions } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'

/** The server takes what belongs to add-ons as a cipher text. */
export const postAddOns = <T>(shell: Shell, action: string, request: object, options: CallOptions = {}) =>
  shell.server.post<T | null>(
    action,
    {
      lstrRequst: Data_ECode(shell, {
        Header: { ...shell.GetHeader(), ...options.headerFields },
        ...request,
      }),
    },
    { ...options, header: 'none' },
  )

/** An add-on that was ordered for a booking. */
interface AddOnEntry {
  /** The booking's reference, and the order's own. */
  RefNo: string
  VasRefno: string
  isIssued: boolean
  /** `Id` of its plan. */
  SubBillerCode: string
}

const ISSUED = '4'

/** The add-ons ordered under a reference, of a booking or of an order. */
export const askEntries = (shell: Shell, RefNo: string, options?: CallOptions) =>
  postAddOns<{ Table1?: Record<string, unknown>[] }>(shell, 'FlightHistory/VasRequres', { RefNo }, options)

export const readEntries = (data: { Table1?: Record<string, unknown>[] } | null): AddOnEntry[] =>
  toList(data?.Table1).map((row) => ({
    RefNo: toText(row.RefNo),
    VasRefno: toText(row.VasRefno),
    isIssued: toText(row.Status) === ISSUED,
    SubBillerCode: toText(row.SubBillerCode),
  }))
