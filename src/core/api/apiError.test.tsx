import { afterEach, expect, test, vi } from 'vitest'
import { ApiError, describeError, errorTextForStatus } from './apiError'

afterEach(() => void vi.restoreAllMocks())

const persian = 'ظرفیت پر شده'

test.each([
  ['a time-out', new DOMException('timeout', 'TimeoutError'), errorTextForStatus(408)],
  ['a broken connection', new TypeError('Load failed'), errorTextForStatus(0)],
  ['a broken connection in another wrapping', new Error('Load failed'), errorTextForStatus(0)],
  ['a refused upload', new Error('upload failed with 503'), errorTextForStatus(418)],
  ["the server's own words", new ApiError(409, null, persian), persian],
  ['a status without words', { status: 404 }, errorTextForStatus(404)],
  ['anything else', new Error('undefined is not an object'), errorTextForStatus(418)],
  ['nothing', null, errorTextForStatus(418)],
])('%s is put into Persian', (_, error, text) => expect(describeError(error)).toBe(text))

test('a fallback stands in for the status, and being offline explains every failure', () => {
  expect(describeError({ status: 404 }, persian)).toBe(persian)
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  expect(describeError(new ApiError(409, null, persian))).toBe(errorTextForStatus(0))
})
