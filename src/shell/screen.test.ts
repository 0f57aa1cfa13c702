/*
 * Checks the life of controllers outside any component: reactivity from the constructor on, the
 * way of the back key, the lock against double taps and the dropping of overtaken answers. `Form`
 * takes the back key and counts it, while `Part` only opens the protected `doOnce` to the tests.
 */
import { expect, test } from 'vitest'
import { createApp, effectScope, isReactive } from 'vue'
import { testClient } from '../../standin/test_client'
import { Controller, Latest, openScreen } from './screen'
import { shellKey, type Shell } from './shell'

/** A screen that takes the back key, and a part of it that does not. */
class Form extends Controller {
  readonly part = new Part()
  steps = 0
  readonly step: () => void

  /**
   * After super() `this` is already the reactive proxy that `Controller` returns, so the arrow
   * function counts on the proxy and not on the bare object.
   */
  constructor(_shell: Shell) {
    super()
    this.step = () => void this.steps++
  }

  back() {
    this.step()
  }
}
class Part extends Controller {
  tap(task: () => Promise<void>) {
    return this.doOnce(task)
  }
}

test('a controller is reactive wherever its constructor hands it out', () => {
  const form = new Form({} as Shell)
  expect([form, form.part].every(isReactive)).toBe(true)
})

test('the back key goes to the innermost screen that takes it, else home', () => {
  const { shell, address } = testClient()
  const app = createApp({}).provide(shellKey, shell)
  // `openScreen` needs the app's context to find the shell and an effect scope to register its
  // ending; stopping the scope stands for the template going away.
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

test('a task runs once until it has ended, also when it breaks', async () => {
  const part = new Part()
  let ended = 0
  const task = async () => void ended++
  // The first tap sets `busy` before it waits for anything, so the second one ends with undefined.
  await Promise.all([part.tap(task), part.tap(task)])
  expect(ended).toBe(1)
  await expect(part.tap(() => Promise.reject(new Error('broken')))).rejects.toThrow('broken')
  expect(part.busy).toBe(false)
})

test('only the latest answer counts', async () => {
  const cities = new Latest()
  const late = cities.of(Promise.resolve('Delhi'))
  const answers = [late, cities.of(Promise.resolve('Goa'))]
  expect(await Promise.all(answers)).toEqual([undefined, 'Goa'])
  const dropped = cities.of(Promise.resolve('Pune'))
  // Raises the counter from 3 to 4, so the answer to question 3 no longer matches.
  cities.drop()
  expect(await dropped).toBeUndefined()
})
