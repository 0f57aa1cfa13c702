import { Notify, Quasar } from 'quasar'
import iconSet from 'quasar/icon-set/svg-material-icons.js'
import 'quasar/dist/quasar.css'
import { createApp, watchEffect } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { installAccount } from './account/install_account'
import { resolveLocale } from './account/locale'
import App from './App.vue'
import { CL, fnChangeLanguage } from './localisation/localisation'
import { translateQuasar } from './localisation/quasar_words'
import { sendNewWindowsTo } from './platform/new_windows'
import type { PhoneBridge } from './platform/phone_bridge'
import { webPlatform } from './platform/platform'
import { ignoreSecondTaps } from './platform/second_taps'
import { loadAirports } from './refdata/airports'
import { screenRecords } from './screens'
import { screenPath } from './shell/address'
import { closeTopLayer } from './shell/back_key'
import { keepEarlyEvents, startEventServices } from './shell/events'
import { screenTitle } from './shell/screen_table'
import { GetSettings } from './shell/settings'
import { MasterCtrl, shellKey } from './shell/shell'
import './theme.css'

/** Starts the client at its present address. Every page change runs this again. */
export async function startClient(phone: PhoneBridge) {
  const shell = new MasterCtrl(webPlatform(phone))
  resolveLocale(shell)
  installAccount(shell)
  shell.root.ModuleName = screenTitle(shell.screenName)
  shell.root.refundOpen = shell.Config.ProductMenu.Airline && /[#/?&]refund=kyr\b/i.test(shell.href)

  const router = createRouter({
    // One screen per start: the address decides it, and a changed address starts the client anew.
    history: createMemoryHistory(),
    routes: screenRecords(shell.Config),
    sensitive: true,
  })
  const restart = () => shell.open(window.location.hash)
  window.addEventListener('hashchange', restart)
  // The way back may bring a page as it was when it was left: what it shows is out of date.
  window.addEventListener('pageshow', ({ persisted }) => persisted && restart())

  const app = createApp(App)
    .use(Quasar, {
      iconSet,
      plugins: { Notify },
      // The client answers the phone's back key itself.
      config: {
        lang: { noHtmlAttrs: true },
        cordova: { backButton: false },
        capacitor: { backButton: false },
      },
    })
    .use(router)
    .provide(shellKey, shell)
  app.config.globalProperties.CL = CL
  keepEarlyEvents(shell)
  // Searches leave as soon as their airports are known: these come beside the screen, not after it.
  if (shell.screenName === 'flights') void loadAirports().catch(() => {})
  // Both before the first drawing, so that nothing flickers.
  await Promise.all([router.replace(screenPath(shell.href)), fnChangeLanguage(shell.root.SelectLag_id)])
  watchEffect(translateQuasar)
  // The page says by now that its look got lost.
  if (document.querySelector('#app > *')) return
  ignoreSecondTaps(shell.platform.run)
  app.mount('#app')
  void GetSettings(shell)
  void answerPhone(shell)
  startEventServices(shell)
  // Another tab may sign somebody in or out.
  window.addEventListener('storage', () => shell.followUser())
  startAfreshForScripts(shell)
}

/**
 * A script that stays away twice, though there is a connection, never comes: a new deployment has removed it, or the web
 * view remembers that it got lost. A fresh start brings it, but not while this page pays or waits for an answer.
 */
function startAfreshForScripts({ root, typed }: MasterCtrl) {
  let missed = 0
  let wasOffline = false
  window.addEventListener('vite:preloadError', async () => {
    const isConnected = await window.reachClient().then(
      () => true,
      () => false,
    )
    missed = isConnected ? missed + 1 : 0
    wasOffline ||= !isConnected
    if (missed > 1 && !root.paying && !root.ShowPreLoader && window.startAfresh(wasOffline)) typed.keep()
  })
}

/** What the phone around the client expects once it is ready. */
async function answerPhone(shell: MasterCtrl) {
  const { root, platform } = shell
  const { phone } = platform
  await phone.ready
  phone.statusBar.overlaysWebView(false)
  phone.statusBar.backgroundColor(shell.Config.StatusBarColor)
  sendNewWindowsTo(phone)
  phone.onBackKey(() => {
    if (!root.isLeaving && !closeTopLayer()) shell.goBack()
  })
}

declare global {
  /** Those of `index.html`, which needs them before any other script has come. */
  interface Window {
    reachClient(): Promise<unknown>
    startAfresh(wasOffline?: boolean): boolean
    startFailed(): void
  }
}

declare module 'vue' {
  interface ComponentCustomProperties {
    CL: typeof CL
  }
}
