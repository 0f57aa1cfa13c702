/*
 * Runs the client's own createConfig on the chosen settings when a build starts, so that whatever
 * it throws ends the build. The settings are loaded first, since createConfig takes them as its
 * argument.
 */
import { existsSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { runnerImport, type Plugin } from 'vite'
import type { Deployment } from '../src/shell/deployment'

const SOURCE = fileURLToPath(new URL('../src', import.meta.url))

/** Settings with which no client could start stop its build, too. */
export const checkDeployment = (deployment: string): Plugin => ({
  name: 'check-deployment',
  async buildStart() {
    if (!existsSync(deployment)) throw new Error(`No such settings: ${deployment}`)
    const load = async <Module>(file: string) => {
      const alias = { '@deployment': deployment, '@': SOURCE }
      return (await runnerImport<Module>(file, { configFile: false, resolve: { alias } })).module
    }
    const settings = await load<{ deployment?: Deployment }>(deployment)
    if (!settings.deployment) throw new Error(`These settings lack the export "deployment": ${deployment}`)
    const { createConfig } = await load<typeof import('../src/shell/config')>(`${SOURCE}/shell/config.ts`)
    // The result is dropped: only an error matters.
    createConfig(settings.deployment)
  },
})
