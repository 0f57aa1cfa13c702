import { Controller } from '@/shell/screen'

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

/** The characters on show, and what has been typed of them. */
export class CaptchaCheck extends Controller {
  Captcha = newCaptcha()
  Compare = ''

  GenerateCaptcha() {
    this.Captcha = newCaptcha()
    this.Compare = ''
  }

  /** Every miss brings other characters. */
  passes(): boolean {
    const isRight = ValidCaptcha(this.Compare, this.Captcha)
    if (!isRight) this.GenerateCaptcha()
    return isRight
  }
}

export const WRONG_CAPTCHA = 'Please enter the characters as shown'
