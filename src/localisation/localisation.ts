import { shallowRef } from 'vue'

/** English text → text of the language in force; empty for English. */
const table = shallowRef<ReadonlyMap<string, string>>(new Map())

/**
 * Marks a text of a template for translation and gives it in the language in force. A text without a
 * translation stays English; a "*" at its end is kept.
 */
export function CL(text: string): string {
  return table.value.get(text) ?? text
}
