import { Notify, Quasar } from 'quasar'
import iconSet from 'quasar/icon-set/svg-material-icons.js'
import 'quasar/dist/quasar.css'
import { createApp } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { installAccount } from './account/install_account'
import { resolveLocale } from './account/locale'
import App from './App.vue'
import { CL, fnChangeLanguage } from './localisation/localisation'
import { createBrowserPhone } from './platform/browser_phone'
import { openPaymentWindow } from './payment/open_window'
import { sendNewWindowsTo } from './platform/new_windows'
import { webPlatform } from './platform/platform'
import { loadAirports } from './refdata/airports'
import { screenRecords } from './screens'
import { screenPath } from './shell/address'
import { closeTopLayer } from './shell/back_key'
import { startEventServices } from './shell/events'
import { screenTitle } from './shell/screen_table'
import { GetSettings } from './shell/settings'
import { MasterCtrl, shellKey } from './shell/shell'
import './theme.css'

/** Starts the client at its present address. Every page change runs this again. */
export async function startClient() {
  const phone = createBrowserPhone()
  const shell = new MasterCtrl(webPlatform(phone))
  resolveLocale(shell)
  installAccount(shell)
  shell.root.ModuleName = screenTitle(shell.screenName)
  shell.root.refundOpen = /[#/?&]refund=kyr\b/i.test(shell.href)

  const router = createRouter({
    // One screen per start: the address decides it, and a changed address starts the client anew.
    history: createMemoryHistory(),
    routes: screenRecords(shell.Config.ProductMenu),
    sensitive: true,
  })
  window.addEventListener('hashchange', () => window.location.reload())

  const app = createApp(App)
    .use(Quasar, { iconSet, plugins: { Notify } })
    .use(router)
    .provide(shellKey, shell)
  app.config.globalProperties.CL = CL
  // Searches leave as soon as their airports are known: these come beside the screen, not after it.
  if (shell.screenName === 'flights') void loadAirports().catch(() => {})
  // Both before the first drawing, so that nothing flickers.
  await Promise.all([router.replace(screenPath(shell.href)), fnChangeLanguage(shell.root.SelectLag_id)])
  app.mount('#app')
  void GetSettings(shell)
  void answerPhone(shell)
  startEventServices(shell)
}

/** What the phone around the client expects once it is ready. */
async function answerPhone(shell: MasterCtrl) {
  const { phone } = shell.platform
  await phone.ready
  phone.statusBar.overlaysWebView(false)
  phone.statusBar.backgroundColor(shell.Config.StatusBarColor)
  sendNewWindowsTo(phone)
  phone.on('backbutton', () => void answerBackKey(shell))
}

/**
 * The phone's back key: closes what lies over the screen, asks whether to give up the payment that is under
 * way, or takes a step back.
 */
async function answerBackKey(shell: MasterCtrl) {
  if (closeTopLayer()) return
  const { root, dialogs } = shell
  if (!root.paying) return shell.goBack()
  // Nothing can be cancelled any more; the check that is under way ends soon.
  if (root.paying === 'received') return
  const text = 'Are you sure you want to cancel this payment?'
  if (!(await dialogs.ask({ text, ok: 'Yes', cancel: 'No' }))) return
  const opened = openPaymentWindow()
  if (opened) opened.close()
  else if (root.paying === 'begun') shell.goBack()
}

declare module 'vue' {
  interface ComponentCustomProperties {
    CL: typeof CL
  }
}
