import { expect, test } from 'vitest'
import { createApp, effectScope, isReactive } from 'vue'
import { testClient } from '../../standin/test_client'
import { Controller, openScreen } from './screen'
import { shellKey, type Shell } from './shell'

/** A screen that takes the back key, and a part of it that does not. */
class Form extends Controller {
  readonly part = new Part()
  steps = 0
  readonly step: () => void

  constructor(_shell: Shell) {
    super()
    this.step = () => void this.steps++
  }

  back() {
    this.step()
  }
}
class Part extends Controller {}

test('a controller is reactive wherever its constructor hands it out', () => {
  const form = new Form({} as Shell)
  expect([form, form.part].every(isReactive)).toBe(true)
})

test('the back key goes to the innermost screen that takes it, else home', () => {
  const { shell, address } = testClient()
  const app = createApp({}).provide(shellKey, shell)
  const open = <C extends Controller>(Screen: new (shell: Shell) => C) => {
    const scope = effectScope()
    return {
      screen: app.runWithContext(() => scope.run(() => openScreen(Screen))!),
      close: () => scope.stop(),
    }
  }
  const [outer, inner] = [open(Form), open(Form)]
  open(Part)
  const steps = () => [outer.screen.steps, inner.screen.steps, address.opened.length]

  shell.goBack()
  expect(steps()).toEqual([0, 1, 0])
  inner.close()
  shell.goBack()
  expect(steps()).toEqual([1, 1, 0])
  outer.close()
  shell.goBack()
  expect(steps()).toEqual([1, 1, 1])
  expect(address.opened).toEqual(['#home'])
})
