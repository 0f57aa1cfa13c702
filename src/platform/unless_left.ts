import { promiseTimeout } from '@vueuse/core'

/** Milliseconds in which a page that is being left is gone. */
const LEAVING = 100

/**
 * What breaks off because its page is left is no failure: nobody of that page hears of it any more. What was given up on
 * purpose is told at once.
 */
export async function unlessLeft<T>(answer: Promise<T>): Promise<T> {
  try {
    return await answer
  } catch (error) {
    if ((error as Error).name !== 'AbortError') await promiseTimeout(LEAVING)
    throw error
  }
}
