import { beforeEach, expect, test, vi } from 'vitest'
import { describeErrorReason, isIgnoredErrorText } from './ignoredErrors'
import { rewriteLinkLoadError } from './linkLoadError'
import { withAbsoluteUrls } from './replay/absoluteUrls'
import { normalizeApiPath } from './telemetrySink'
import { hideSecrets } from './withoutSecrets'

beforeEach(() => localStorage.clear())

test('paths of calls are told without ids and parameters', () => {
  const cases = {
    '/api/v1/library/books/1101/cover?size=360': '/library/books/:id/cover',
    '/api/v1/chat/6F9619FF-8B86-D011-B42D-00C04FC964FF/feedback': '/chat/:id/feedback',
    '/api/v1/library/books/bio-11': '/library/books/bio-11',
    '/api/v1/campaign-offers/KX9Q2?x=1': '/campaign-offers/:code',
  }
  for (const [path, name] of Object.entries(cases)) expect(normalizeApiPath(path)).toBe(name)
})

test('known noise is not reported', () => {
  const ignored = [
    'Script error.',
    'ResizeObserver loop limit exceeded',
    describeErrorReason(new DOMException('', 'AbortError')),
    'Error invoking haptics: Method not found',
  ]
  const reported = ['Script error in line 3', describeErrorReason(new TypeError('x')), describeErrorReason(5)]
  expect(ignored.filter(text => !isIgnoredErrorText(text))).toEqual([])
  expect(reported.filter(text => isIgnoredErrorText(text))).toEqual([])
})

test('an error’s words hold no code, token or number', () => {
  const cases = {
    'no page at https://a.test/gift?ref=AB12#/x (retry)': 'no page at https://a.test/gift (retry)',
    'call +989120000012 or ۰۹۱۲۰۰۰۰۰۱۲': 'call [mobile] or [mobile]',
    [`Bearer ${'a-1_'.repeat(9)} refused`]: 'Bearer [token] refused',
    'RootScreen-DkW2x_9a.js:10:5 is null?': 'RootScreen-DkW2x_9a.js:10:5 is null?',
  }
  for (const [text, told] of Object.entries(cases)) expect(hideSecrets(text)).toBe(told)
})

test('a style sheet that failed to load is one kind of warning, and none without a network', () => {
  const link = Object.assign(document.createElement('link'), { rel: 'stylesheet', href: 'https://a.test/x.css?v=1' })
  let thrown: Event | undefined
  link.addEventListener('error', event => {
    thrown = event
  })
  link.dispatchEvent(new Event('error'))
  const report = { type: undefined, exception: { values: [{ type: 'Event', value: '' }] } }
  const hint = { originalException: thrown }
  expect(rewriteLinkLoadError(report, hint, true)).toMatchObject({
    level: 'warning',
    fingerprint: ['link-load-failed', 'stylesheet'],
    exception: { values: [{ type: 'LinkLoadError', value: 'stylesheet failed to load: /x.css' }] },
  })
  expect(rewriteLinkLoadError(report, hint, false)).toBe(null)
  expect(rewriteLinkLoadError(report, { originalException: new Error('x') }, false)).toBe(report)
})

test('the replay’s style sheets point to where the files can be had', () => {
  const css = `a{b:url(x.woff2)} /* url(no.png) */ c{d:url( "../y z.png" );e:url(data:x);f:"url(no)";g:url(#h)}`
  expect(withAbsoluteUrls(css, `${location.origin}/assets/a.css`, 'https://app.test')).toBe(
    `a{b:url("https://app.test/assets/x.woff2")} /* url(no.png) */ ` +
      `c{d:url("https://app.test/y%20z.png");e:url(data:x);f:"url(no)";g:url(#h)}`,
  )
})

test('what happened before the telemetry came is passed on with its time', async () => {
  vi.resetModules()
  const { trackEvent, setTelemetryTag, connectTelemetry } = await import('./telemetry')
  const { telemetrySink } = await import('./telemetrySink')
  trackEvent('early')
  const before = Date.now()
  const sink = { ...telemetrySink, trackEvent: vi.fn(), setTag: vi.fn() }
  const runEarlierCalls = connectTelemetry(sink)
  setTelemetryTag('screen', 'home')
  runEarlierCalls()
  expect(sink.trackEvent).toHaveBeenCalledExactlyOnceWith('early', expect.any(Number))
  expect(sink.trackEvent.mock.calls[0]![1]).toBeLessThanOrEqual(before)
  expect(sink.setTag).toHaveBeenCalledOnce()
})
