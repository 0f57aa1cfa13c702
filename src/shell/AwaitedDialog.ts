import { markRaw } from 'vue'
import { Controller } from './screen'

/** A dialog of a screen's own whose answer something waits for. */
export class AwaitedDialog<About extends object, Answer = boolean> extends Controller {
  open = false
  /** What it is about. Stays to be seen while the dialog closes. */
  about: About | null = null
  private settle: (answer: Answer | null) => void = () => {}

  /** Opens it. Nothing comes back when it is closed without an answer, or opened anew for something else. */
  ask(about: About): Promise<Answer | null> {
    this.close()
    this.about = markRaw(about)
    this.open = true
    return new Promise((resolve) => (this.settle = resolve))
  }

  close(answer: Answer | null = null) {
    this.open = false
    this.settle(answer)
  }
}
