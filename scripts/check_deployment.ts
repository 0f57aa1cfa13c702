import { existsSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { runnerImport, type Plugin } from 'vite'

const SOURCE = fileURLToPath(new URL('../src', import.meta.url))

/** Settings with which no client could start stop its build, too. */
export const checkDeployment = (deployment: string): Plugin => ({
  name: 'check-deployment',
  async buildStart() {
    if (!existsSync(deployment)) throw new Error(`No such settings: ${deployment}`)
    const { module } = await runnerImport<typeof import('../src/shell/config')>(`${SOURCE}/shell/config.ts`, {
      configFile: false,
      resolve: { alias: { '@deployment': deployment, '@': SOURCE } },
    })
    module.createConfig()
  },
})
