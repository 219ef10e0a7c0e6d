import { beforeEach, expect, test, vi } from 'vitest'
import { minuteMs } from '@/core/time/durations'
import { clearOtpAutofillCode, restartOtpAutofill, subscribeOtpAutofill } from './otpAutofill'
import { extractOtpCode } from './otpCode'

test.each([
  ['کد ورود: ۱۲۳۴۵۶', '123456'],
  ['12 34 56', '123456'],
  ['123456, and not 654321', '123456'],
  ['1234567', null],
  ['12345', null],
  ['١٢٣٤٥٦', null],
])('the code in "%s" is %s', (text, code) => {
  expect(extractOtpCode(text)).toBe(code)
})

let deliver = (_code: string) => {}
const settle = () => new Promise(resolve => setTimeout(resolve))

beforeEach(() => {
  const get = () => new Promise(resolve => (deliver = code => resolve({ code })))
  Object.defineProperty(navigator, 'credentials', { value: { get }, configurable: true })
  clearOtpAutofillCode()
})

test('a code that came before its screen is handed over, but not for long and not after a new start', async () => {
  const now = vi.spyOn(Date, 'now')
  const first = vi.fn()
  const stop = subscribeOtpAutofill(first)
  deliver('۱۲۳۴۵۶')
  await settle()
  stop()
  expect(first.mock.calls).toEqual([['123456']])

  const codeAfter = async (minutes: number) => {
    const listener = vi.fn()
    now.mockReturnValue(performance.timeOrigin + performance.now() + minutes * minuteMs)
    const stop = subscribeOtpAutofill(listener)
    await settle()
    stop()
    return listener.mock.calls[0]?.[0]
  }
  expect(await codeAfter(4)).toBe('123456')
  expect(await codeAfter(6)).toBeUndefined()
  restartOtpAutofill()
  expect(await codeAfter(1)).toBeUndefined()

  now.mockRestore()
})
