import { Notify, Quasar } from 'quasar'
import iconSet from 'quasar/icon-set/svg-material-icons.js'
import 'quasar/dist/quasar.css'
import { createApp } from 'vue'
import { createMemoryHistory, createRouter, type RouteRecordRaw } from 'vue-router'
import App from './App.vue'
import { CL } from './localisation/localisation'
import { createBrowserPhone } from './platform/browser_phone'
import { webPlatform } from './platform/platform'
import { screenPath } from './shell/address'
import { activeRoutes } from './shell/routes'
import { MasterCtrl, shellKey } from './shell/shell'
import './theme.css'

type Template = () => Promise<unknown>
const templates: Partial<Record<string, Template>> = import.meta.glob('./Templates/App/*.vue')

/** Starts the client at its present address. Every page change runs this again. */
export async function startClient() {
  const phone = createBrowserPhone()
  const shell = new MasterCtrl(webPlatform(phone))

  const router = createRouter({
    // One screen per start: the address decides it, and a changed address starts the client anew.
    history: createMemoryHistory(),
    routes: screenRecords(shell),
    sensitive: true,
  })
  window.addEventListener('hashchange', () => window.location.reload())

  const app = createApp(App)
    .use(Quasar, {
      iconSet,
      plugins: { Notify },
      config: { brand: { primary: '#0d47a1', secondary: '#ff6f00' } },
    })
    .use(router)
    .provide(shellKey, shell)
  app.config.globalProperties.CL = CL
  await router.replace(screenPath(shell.href))
  app.mount('#app')
}

/** The routes whose templates exist; every other address leads to "/oops". */
function screenRecords(shell: MasterCtrl): RouteRecordRaw[] {
  const records: RouteRecordRaw[] = []
  for (const { path, template } of activeRoutes(shell.Config.ProductMenu)) {
    const component = templates[`./Templates/App/${template}.vue`]
    if (component) records.push({ path, component })
  }
  return [...records, { path: '/:unknown(.*)*', redirect: '/oops' }]
}

declare module 'vue' {
  interface ComponentCustomProperties {
    CL: typeof CL
  }
}
