/** Four letters or digits and a number from 1 to 10, to be typed as shown. */
export function newCaptcha(random: () => number = Math.random): string {
  const character = () => {
    const digit = Math.floor(random() * 36).toString(36)
    return random() < 0.5 ? digit.toUpperCase() : digit
  }
  return Array.from({ length: 4 }, character).join('') + (Math.floor(random() * 10) + 1)
}

const removeSpaces = (text: string) => text.replaceAll(' ', '')

/** Blanks don't count, capital and small letters do. */
export const ValidCaptcha = (typed: string, expected: string) =>
  removeSpaces(typed) === removeSpaces(expected)
