/*
 * Returns no actions, so the given world is neither read nor changed.
 */
import type { Actions, World } from '../agency'

export function paymentActions(_world: World): Actions {
  return {}
}
