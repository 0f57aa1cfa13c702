/** A number from 0 up to 1 that is always the same for the same text. */
export function seeded(text: string): number {
  let hash = 2166136261
  for (let index = 0; index < text.length; index++)
    hash = Math.imul(hash ^ text.charCodeAt(index), 16777619) >>> 0
  hash = Math.imul(hash ^ (hash >>> 15), 2246822519) >>> 0
  return ((hash ^ (hash >>> 13)) >>> 0) / 2 ** 32
}

export const pick = <T>(choices: readonly T[], text: string): T =>
  choices[Math.floor(seeded(text) * choices.length)]!
