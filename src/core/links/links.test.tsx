import { beforeEach, expect, test, vi } from 'vitest'
import { minuteMs } from '../time/durations'
import { parseAppLink } from './appLink'
import { handOffOpenHash, takeOpenHash } from './openHash'

const host = 'https://app.velmor.example'

test.each([
  [`${host}/`, { kind: 'hash', hash: '' }],
  [`${host}/#/book/b1/read?p=3`, { kind: 'hash', hash: '#/book/b1/read?p=3' }],
  [`${host}//gift/?from=sms`, { kind: 'hash', hash: '#/gift?from=sms' }],
  [`${host}/profile//security?a=1#keys`, { kind: 'page', localUrl: '/profile/security?a=1#keys' }],
  [`${host}/auth/mobile`, null],
  ['http://app.velmor.example/', null],
  ['https://app.velmor.example.evil.test/', null],
  ['no address', null],
])('%s', (link, target) => expect(parseAppLink(link)).toEqual(target))

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
})

test('a route is announced and taken once', () => {
  const announced = vi.fn()
  window.addEventListener('velmor:open-hash', announced)
  handOffOpenHash('#/focus')
  expect(announced).toHaveBeenCalledOnce()
  expect([takeOpenHash(), takeOpenHash()]).toEqual(['#/focus', null])
})

test.each([
  [29, '#/focus'],
  [30, null],
])('after a reload a route %i minutes old gives %s', async (minutes, route) => {
  handOffOpenHash('#/focus')
  vi.resetModules()
  const reloaded = await import('./openHash')
  vi.advanceTimersByTime(minutes * minuteMs)
  expect(reloaded.takeOpenHash()).toBe(route)
  expect(localStorage.length).toBe(0)
})
