/*
 * Turns the screen table into route records for vue-router. A row is dropped when its template,
 * its product or its own condition fails; a row for agents is wrapped in a gate component. The
 * type declaration at the end lets `meta` carry the row's menu entry.
 */
import type { Component } from 'vue'
import type { RouteRecordRaw } from 'vue-router'
import type { Config } from './shell/config'
import { screens, type ProductEntry } from './shell/screen_table'

const AgentsOnly = () => import('./account/AgentsOnly.vue')

type Template = () => Promise<Component>

const templates = import.meta.glob<Component>('./Templates/App/*.vue', { import: 'default' }) as Partial<
  Record<string, Template>
>

/** The screens that can be opened: the agency offers them and their template exists. */
export function screenRecords(config: Config): RouteRecordRaw[] {
  const { ProductMenu } = config
  const records: RouteRecordRaw[] = []
  for (const { path, anyCase, template, product, isOffered, menu, agentsOnly } of screens) {
    const component = templates[`./Templates/App/${template}.vue`]
    if (!component || (product && !ProductMenu[product]) || (isOffered && !isOffered(config))) continue
    const screen = { path, component, sensitive: !anyCase, meta: { menu } }
    // The child's empty path resolves to the parent's address, so one address matches both
    // records, the gate first.
    records.push(agentsOnly ? { path, component: AgentsOnly, children: [{ ...screen, path: '' }] } : screen)
  }
  // Rows skipped above end here too, unless another record matches their address.
  return [...records, { path: '/:unknown(.*)*', redirect: '/oops' }]
}

declare module 'vue-router' {
  interface RouteMeta {
    menu?: ProductEntry
  }
}
