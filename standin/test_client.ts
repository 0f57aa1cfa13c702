import { memoryAddressBar } from '@/platform/address_bar'
import { MemoryPhone } from '@/platform/memory_phone'
import { memoryPlatform } from '@/platform/platform'
import { MasterCtrl } from '@/shell/shell'
import { writeToken, writeUser } from '@/shell/user_record'
import { demoAccounts } from './account/accounts'
import { createAgency, type Actions } from './agency'

type Demo = (typeof demoAccounts)[number]
export const [traveller, agent, expired] = demoAccounts as [Demo, Demo, Demo]

/** A client beside the stand-in agency, for tests; with an account it is signed in already. */
export function testClient({
  signedIn,
  href,
  actions,
}: { signedIn?: Demo; href?: string; actions?: Actions } = {}) {
  const agency = createAgency({ pace: 0, actions })
  const address = memoryAddressBar(href)
  const platform = memoryPlatform({ phone: new MemoryPhone(), fetch: agency.fetch, address })
  if (signedIn) {
    writeUser(platform.local, signedIn.user)
    writeToken(platform.local, { access_token: `token-${signedIn.user.CustomerMobile}` })
  }
  const shell = new MasterCtrl(platform)
  return {
    agency,
    address,
    shell,
    local: platform.local,
    /** What was sent to an action, oldest first. */
    sent: (action: string) => agency.calls.filter((call) => call.action === action).map(({ body }) => body),
    /** The alert dialog's texts. */
    told: () => shell.dialogs.messages.map(({ text }) => text),
  }
}
