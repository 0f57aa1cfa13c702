import type { Component } from 'vue'
import type { RouteRecordRaw } from 'vue-router'
import type { Config } from './shell/config'
import { activeRoutes } from './shell/routes'

type Template = () => Promise<Component>

const templates = import.meta.glob<Component>('./Templates/App/*.vue', { import: 'default' }) as Partial<
  Record<string, Template>
>

/** The screens that can be opened: their product is switched on and their template exists. */
export function screenRecords(switches: Config['ProductMenu']): RouteRecordRaw[] {
  const records: RouteRecordRaw[] = []
  for (const { path, template } of activeRoutes(switches)) {
    const component = templates[`./Templates/App/${template}.vue`]
    if (component) records.push({ path, component })
  }
  return [...records, { path: '/:unknown(.*)*', redirect: '/oops' }]
}
