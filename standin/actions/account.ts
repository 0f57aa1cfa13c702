/*
 * Gives an empty set of actions, whatever world it is handed.
 */
import type { Actions, World } from '../agency'

export function accountActions(_world: World): Actions {
  return {}
}
