import { fileURLToPath } from 'node:url'
import { quasar, transformAssetUrls } from '@quasar/vite-plugin'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { checkDeployment } from './scripts/check_deployment.ts'
import { wordTables } from './scripts/word_list.ts'
import { agencyPlugin } from './standin/vite_plugin.ts'

const path = (relative: string) => fileURLToPath(new URL(relative, import.meta.url))
/** Unit tests have settings of their own, whichever client is built beside them. */
const deployment = (!process.env.VITEST && process.env.DEPLOYMENT) || 'every_product'
const settings = path(`./deployments/${deployment}.ts`)
const port = Number(process.env.PORT ?? 5173)
const isDemo = (command: string) => command === 'serve' || ['every_product', 'standin'].includes(deployment)

export default defineConfig(({ command }) => ({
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
      '@browser_phone': path(`./src/platform/${isDemo(command) ? 'browser' : 'no'}_phone.ts`),
      '@': path('./src'),
    },
  },
  // The stand-in agency answers calls from other origins by itself, as an app's are.
  server: { port, host: true, cors: false },
  preview: { port, host: true, cors: false },
  build: {
    target: 'es2022',
    assetsInlineLimit: 2048,
    // As big as the PDF library, which is loaded only for uploads.
    chunkSizeWarningLimit: 600,
    // Each file that a start asks for costs a slow phone some milliseconds: a few bigger ones in place of sixty.
    rolldownOptions: {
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
}))
