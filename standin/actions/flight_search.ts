/*
 * Hands back a record without actions and does not read the world.
 */
import type { Actions, World } from '../agency'

export function flightSearchActions(_world: World): Actions {
  return {}
}
