import { promiseTimeout } from '@vueuse/core'

/** Milliseconds in which a page that is being left is gone. */
const LEAVING = 100
/** The same on a poor line: an iPhone breaks off at once what is on its way, but keeps the page until the next one comes. */
const LEAVING_SLOWLY = 10_000

let leaving = Promise.resolve()

/** Tells that the client itself leaves this page, now or once it can. */
export const leavePage = (able = Promise.resolve()) =>
  void (leaving = able.then(() => promiseTimeout(LEAVING_SLOWLY)))

/**
 * What breaks off because its page is left is no failure: nobody of that page hears of it any more. What was given up on
 * purpose is told at once.
 */
export async function unlessLeft<T>(answer: Promise<T>): Promise<T> {
  try {
    return await answer
  } catch (error) {
    if ((error as Error).name !== 'AbortError') await promiseTimeout(LEAVING).then(() => leaving)
    throw error
  }
}
