import { Controller } from '@/shell/screen'

const SECONDS = 60

/** The wait before another one-time code can be asked for. */
export class CodeCountdown extends Controller {
  Remaining = 0
  ShowTimer = false
  private ends = 0
  private timer?: ReturnType<typeof setTimeout>

  constructor(private readonly now: () => Date) {
    super()
  }

  /** "01:00" to "00:00". */
  get text() {
    const twoDigits = (value: number) => String(value).padStart(2, '0')
    return `${twoDigits(Math.floor(this.Remaining / 60))}:${twoDigits(this.Remaining % 60)}`
  }

  start() {
    this.ends = this.now().getTime() + SECONDS * 1000
    this.ShowTimer = true
    this.OtpTimer()
  }

  stop() {
    clearTimeout(this.timer)
    this.ShowTimer = false
  }

  /** One tick. By the clock: timers stand still while the user reads the code in another app. */
  OtpTimer() {
    clearTimeout(this.timer)
    this.Remaining = Math.max(0, Math.round((this.ends - this.now().getTime()) / 1000))
    if (this.Remaining > 0) this.timer = setTimeout(() => this.OtpTimer(), 1000)
    else this.ShowTimer = false
  }
}
