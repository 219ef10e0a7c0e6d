import { beforeEach, expect, test, vi } from 'vitest'

let keyboard: typeof import('./keyboardInset')
let log: string[]
const focused = document.createElement('input')

beforeEach(async () => {
  vi.useFakeTimers()
  vi.resetModules()
  keyboard = await import('./keyboardInset')
  log = []
  keyboard.setKeyboardInsetListener(inset => log.push(`page ${inset}`))
  document.body.append(focused)
  focused.focus()
})

const register = (root: Element) =>
  keyboard.registerKeyboardSurface({
    root: () => root,
    start: () => log.push('start'),
    frame: inset => log.push(`frame ${inset}`),
    settle: inset => log.push(`settle ${inset}`),
  })

test('the surface with the focus moves with the keyboard: a burst of reports is one movement', () => {
  register(document.body)
  register(document.createElement('div'))
  for (const inset of [300, 310, 320, 320]) {
    vi.advanceTimersByTime(100)
    keyboard.setKeyboardInset(inset)
  }
  vi.advanceTimersByTime(119)
  expect(log).toEqual(['start', 'frame 300', 'frame 310', 'frame 320'])
  vi.advanceTimersByTime(1)
  expect(log.at(-1)).toBe('settle 320')
})

test('without such a surface, or when it goes, the page makes the room', () => {
  keyboard.setKeyboardInset(280, true)
  keyboard.setKeyboardInset(-5, true)
  const leave = register(document.body)
  keyboard.setKeyboardInset(300, true)
  leave()
  expect(log).toEqual(['page 280', 'page 0', 'start', 'frame 300', 'settle 300', 'page 300'])
})

test('a dismissed keyboard is told once it has settled closed', () => {
  const dismissed = vi.fn()
  keyboard.onKeyboardDismissed(dismissed)
  keyboard.setKeyboardInset(300, true)
  keyboard.setKeyboardAnimation({ from: 300, to: 0, duration: 250, progress: [0, 1], startedAt: Date.now() })
  expect(dismissed).not.toHaveBeenCalled()
  keyboard.setKeyboardInset(0)
  vi.advanceTimersByTime(120)
  expect(dismissed).toHaveBeenCalledOnce()
})
