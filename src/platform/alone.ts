/** What this tab does alone at the moment. Its own parts are not kept out. */
const own = new Set<string>()

/**
 * Does what only one tab may do at a time. While another one does it, `otherwise` says what comes of it here. Web views
 * without locks let every tab through.
 */
export async function aloneOnPhone<T, U>(
  name: string,
  action: () => Promise<T>,
  otherwise: () => U,
): Promise<T | U> {
  if (!navigator.locks || own.has(name)) return action()
  let result: Promise<T | U> | undefined
  const act = async () => {
    own.add(name)
    return action().finally(() => own.delete(name))
  }
  await navigator.locks
    .request(name, { ifAvailable: true }, (lock) => {
      result = lock ? act() : Promise.resolve(otherwise())
      return result
    })
    // What went wrong with the action, its result tells. Some web views refuse all locks.
    .catch(() => {})
  return result ?? action()
}
