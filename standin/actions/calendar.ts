/*
 * Answers no action: the record returned holds none for any world.
 */
import type { Actions, World } from '../agency'

export function calendarActions(_world: World): Actions {
  return {}
}
