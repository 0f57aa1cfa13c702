/** Handlers by event name, for the parts of the platform that report what happens. */
export class Listeners<Event extends string, Detail extends unknown[] = []> {
  private readonly handlers = new Map<Event, Set<(...detail: Detail) => void>>()

  /** Returns the way to stop listening. */
  on(event: Event, handler: (...detail: Detail) => void): () => void {
    const handlers = this.handlers.get(event) ?? new Set()
    this.handlers.set(event, handlers.add(handler))
    return () => void handlers.delete(handler)
  }

  emit(event: Event, ...detail: Detail) {
    for (const handler of this.handlers.get(event) ?? []) handler(...detail)
  }
}
