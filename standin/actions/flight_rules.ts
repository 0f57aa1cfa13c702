/*
 * Adds no action names; the world passed in stays untouched.
 */
import type { Actions, World } from '../agency'

export function flightRuleActions(_world: World): Actions {
  return {}
}
