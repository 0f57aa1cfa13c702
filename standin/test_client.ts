import { setImmediate } from 'node:timers/promises'
import { expect, onTestFinished, vi } from 'vitest'
import { memoryAddressBar } from '@/platform/address_bar'
import { MemoryPhone } from '@/platform/memory_phone'
import { memoryPlatform, type Platform } from '@/platform/platform'
import { MasterCtrl } from '@/shell/shell'
import { writeLogin } from '@/shell/user_record'
import { demoAccounts } from './account/accounts'
import { createAgency, type AgencyOptions } from './agency'

type Demo = (typeof demoAccounts)[number]
export const [traveller, agent, expired] = demoAccounts as [Demo, Demo, Demo]

export interface TestClientOptions
  extends AgencyOptions, Partial<Pick<Platform, 'local' | 'run' | 'cookies' | 'now'>> {
  /** Who is signed in already. */
  signedIn?: Demo
  href?: string
}

/** For tests: a client beside a stand-in agency of its own, which answers at once and finds few flights. */
export function testClient({
  signedIn,
  href,
  actions,
  mostFlights = 5,
  strict,
  now = () => new Date(),
  ...storage
}: TestClientOptions = {}) {
  const faults: string[] = []
  onTestFinished(() => expect(faults).toEqual([]))
  const onFault = (fault: string) => void faults.push(fault)
  const agency = createAgency({ pace: 0, now, actions, mostFlights, strict, onFault })
  const address = memoryAddressBar(href)
  const phone = new MemoryPhone()
  const platform = memoryPlatform({ phone, address, fetch: agency.fetch, now, ...storage })
  const { local } = platform
  const signIn = ({ user }: Demo) =>
    void writeLogin(platform, user, { access_token: `token-${user.CustomerMobile}` })
  if (signedIn) signIn(signedIn)
  const shell = new MasterCtrl(platform)
  return {
    agency,
    address,
    phone,
    shell,
    local,
    /** As another tab does it. */
    signIn,
    /** What was sent to an action, oldest first. */
    sent: (action: string) => agency.calls.filter((call) => call.action === action).map(({ body }) => body),
    /** The texts of the alert dialog, then those of the passing notices. */
    told: () => [...shell.dialogs.messages, ...shell.dialogs.notices].map(({ text }) => text),
  }
}

/** Waits for what follows from calls under way; the limit is only for a test that fails. */
export const until = <T>(holds: () => T | Promise<T>) => vi.waitFor(holds, { interval: 1, timeout: 20_000 })

/** Lets everything happen that waits neither for a timer nor for an answer. */
export async function settled() {
  for (let turn = 0; turn < 20; turn++) await setImmediate()
}
