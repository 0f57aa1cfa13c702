import { computed, inject, provide, type InjectionKey, type Ref } from 'vue'
import { useShell, type Shell } from '@/shell/shell'

const AROUND: InjectionKey<Ref<string | undefined>> = Symbol('currency')

/**
 * Has all amounts within the component shown in one currency, by its code: what was bought in one country keeps its
 * currency when another is selected.
 */
export const showMoneyIn = (code: () => string | undefined) => provide(AROUND, computed(code))

/** The sign of a currency, by its code; without one that of the selected country. */
export function symbolOf({ root, Config }: Shell, code?: string): string {
  const country = code && Config.Country.find(({ CurrencyCode }) => CurrencyCode === code)
  return country ? country.currencysymbol : root.CurrencySymbol
}

/** The same as it is on show: without a code it is that of `showMoneyIn`, too. */
export function useCurrencySymbol(currency: () => string | undefined = () => undefined) {
  const shell = useShell()
  const around = inject(AROUND, undefined)
  return computed(() => symbolOf(shell, currency() || around?.value))
}
