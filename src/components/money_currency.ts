import { computed, provide, type InjectionKey, type Ref } from 'vue'

export const MONEY_CURRENCY: InjectionKey<Ref<string | undefined>> = Symbol('currency')

/**
 * Has all amounts within the component shown in one currency, by its code: what was bought in one country keeps its
 * currency when another is selected.
 */
export const showMoneyIn = (code: () => string | undefined) => provide(MONEY_CURRENCY, computed(code))
