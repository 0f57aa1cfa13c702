import { parseJson } from '@/platform/storage'
import { toList } from './outside_values'
import type { BannerRow, TickerRow } from './root'
import type { Shell } from './shell'

interface SettingsAnswer {
  Filler1?: string
  /** 1: a newer version may be installed, 2: it must be. */
  Filler5?: string | number
  Filler6?: string
}

/** Asks the server for ticker, banners and a wanted update. Each is taken on its own; a failure says nothing. */
export async function GetSettings(shell: Shell) {
  const outcome = await shell.server.post<SettingsAnswer | null>(
    'Trading/GetSettings',
    {},
    { header: 'bare', gzip: true, quiet: true },
  )
  if (outcome.kind !== 'success') return
  const { root, Config } = shell
  const answer = outcome.data ?? {}
  root.CompanyDetails = Config.CompanyDetails
  const lists = parseJson<{ Table?: TickerRow[]; Table1?: BannerRow[] }>(answer.Filler1)
  root.TickerMessage = toList(lists?.Table).filter((row) => row.ProductId === '1' && row.MType === 1)
  root.BannerData = toList(lists?.Table1).filter((row) => row.Productid === '1' && row.Status === 1)
  if (Config.ChannelId === '4')
    void ShowVersionModal(shell, String(answer.Filler5 ?? ''), answer.Filler6 ?? '')
}

async function ShowVersionModal({ dialogs, platform, Config }: Shell, flag: string, text: string) {
  const question = { text, ok: 'Update', kind: 'update', formatted: true } as const
  const openStore = () => platform.phone.openStorePage(Config.StorePage)
  if (flag === '1' && (await dialogs.ask({ ...question, cancel: 'Later' }))) openStore()
  // A forced update leaves its question open: the app is of no use without it.
  if (flag === '2') void dialogs.ask({ ...question, cancel: null, stayOpen: openStore })
}
