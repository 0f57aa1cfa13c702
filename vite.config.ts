import { existsSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { quasar, transformAssetUrls } from '@quasar/vite-plugin'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { checkDeployment } from './scripts/check_deployment.ts'
import { wordTables } from './scripts/word_list.ts'
import { agencyPlugin } from './standin/vite_plugin.ts'

const path = (relative: string) => fileURLToPath(new URL(relative, import.meta.url))
const port = Number(process.env.PORT ?? 5173)
const isScreen = (file: string) =>
  existsSync(path(`./src/Templates/App/${file.replace(/^.*\/(\w+)-.*$/, '$1')}.vue`))

export default defineConfig(({ command, mode }) => {
  // Tests have settings and a folder of their own, whichever client is built beside them.
  const isTest = mode === 'test'
  const deployment = (!isTest && process.env.DEPLOYMENT) || 'every_product'
  const settings = path(`./deployments/${deployment}.ts`)
  const isDemo = command === 'serve' || ['every_product', 'standin'].includes(deployment)
  return {
    base: './',
    // Servers on different ports may run side by side.
    cacheDir: `node_modules/.vite/${port}`,
    plugins: [
      vue({ template: { transformAssetUrls } }),
      // Vitest looks for changed tests in a server's build, for which the exact way of importing writes names twice.
      quasar({ autoImportComponentCase: 'pascal', astAutoImport: !process.env.VITEST }),
      wordTables(),
      agencyPlugin(),
      checkDeployment(settings),
    ],
    resolve: {
      alias: {
        '@deployment': settings,
        // Only beside the stand-in agency does the browser play the phone: its card checkout takes no money.
        '@browser_phone': path(`./src/platform/${isDemo ? 'browser' : 'no'}_phone.ts`),
        '@': path('./src'),
      },
    },
    // The stand-in agency answers calls from other origins by itself, as an app's are.
    server: { port, host: true, cors: false },
    preview: { port, host: true, cors: false },
    build: {
      outDir: isTest ? 'node_modules/.vite/journeys' : 'dist',
      target: 'es2022',
      assetsInlineLimit: 2048,
      // As big as the PDF library, which is loaded only for uploads.
      chunkSizeWarningLimit: 600,
      // A screen asks for all of its files at once, but nothing that is opened later does: an iPhone doesn't ask again for
      // a file that got lost on such a request, though there is a connection.
      modulePreload: { resolveDependencies: (file, files) => (isScreen(file) ? files : []) },
      // Each file that a start asks for costs a slow phone some milliseconds: a few bigger ones in place of sixty.
      rolldownOptions: {
        // What one screen loads later may be part of another, which is itself loaded when it is opened.
        checks: { ineffectiveDynamicImport: false },
        output: {
          codeSplitting: {
            groups: [
              { name: 'start', tags: ['$initial'], priority: 1 },
              { name: 'common', minShareCount: 10, maxModuleSize: 30_000 },
              { name: 'flight', test: /src\/flight/, minShareCount: 3 },
            ],
          },
        },
      },
    },
    test: {
      include: ['src/**/*.test.ts', 'standin/**/*.test.ts', 'scripts/**/*.test.ts'],
      pool: 'threads',
      setupFiles: 'standin/test_clock.ts',
      restoreMocks: true,
      // Limits for a test that fails, not for a busy machine.
      testTimeout: 30_000,
      expect: { poll: { interval: 1, timeout: 20_000 } },
    },
  }
})
