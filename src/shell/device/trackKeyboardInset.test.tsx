import { expect, test, vi } from 'vitest'
import { trackKeyboardInset } from './trackKeyboardInset'

test('the keyboard takes room from the screen only while something is typed', async () => {
  document.body.innerHTML = `<div id="device-screen"><input id="text"><input id="box" type="checkbox">
    <p data-keyboard-inset></p></div>`
  const viewport = Object.assign(new EventTarget(), { height: window.innerHeight - 300, offsetTop: 0 })
  vi.stubGlobal('visualViewport', viewport)
  const end = trackKeyboardInset()
  const insets = () =>
    [document.getElementById('device-screen')!, document.querySelector('p')!].map(element =>
      element.style.getPropertyValue('--study-keyboard-inset'),
    )
  const focus = (id: string) => document.getElementById(id)!.focus()

  focus('text')
  await vi.waitFor(() => expect(insets()).toEqual(['300px', '300px']))
  focus('box')
  await vi.waitFor(() => expect(insets()).toEqual(['0px', '0px']))
  focus('text')
  await vi.waitFor(() => expect(insets()).toEqual(['300px', '300px']))
  end()
  expect(insets()).toEqual(['0px', '0px'])
  vi.unstubAllGlobals()
})
