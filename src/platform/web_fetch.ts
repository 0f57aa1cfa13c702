import { promiseTimeout } from '@vueuse/core'

/** Milliseconds in which a page that is being left is gone. */
const LEAVING = 100

/** Requests break off when their page is left, too. That is no answer: nobody of that page hears of it any more. */
export const webFetch: typeof fetch = async (...request) => {
  const response = await unlessLeft(window.fetch(...request))
  const text = response.text.bind(response)
  return Object.assign(response, { text: () => unlessLeft(text()) })
}

/** What breaks off because its page is left is no failure. */
export async function unlessLeft<T>(answer: Promise<T>): Promise<T> {
  try {
    return await answer
  } catch (error) {
    if ((error as Error).name !== 'AbortError') await promiseTimeout(LEAVING)
    throw error
  }
}
