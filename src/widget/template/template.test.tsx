import { afterEach, expect, test, vi } from 'vitest'
import { applyCheerLook, cheerLook, fillWidgetNumbers } from './fillTemplate'
import { sanitizeWidgetHtml } from './sanitizeWidgetHtml'
import { embedWidgetAssets } from './widgetAssets'
import { widgetFontFaces } from './widgetFonts'
import { readWidgetSlot, toArgbHex } from './widgetSlot'

afterEach(() => void vi.unstubAllGlobals())

test('numbers are filled in Persian, and a cheer brings its badge and a lighter tint', () => {
  expect(fillWidgetNumbers('{{ streak }} {{frozen_days}} {{other}}', { streak: 12 })).toBe('۱۲ ۰ {{other}}')
  const look = cheerLook('fire', true)
  expect(look).toMatchObject({ tint: '#FFE9D3', cls: 'special' })
  expect(applyCheerLook('{{cheer_tint}} {{ cheer_class }}', look)).toBe('#FFE9D3 special')
  expect(atob(look.mark.split('base64,')[1]!)).toContain('<svg')
  expect(applyCheerLook('{{cheer_tint}}', null)).toBe('{{cheer_tint}}')
})

test('an asset is embedded from the copy of the browser when there is no network, and tried again after a failure', async () => {
  const html = '<img src="/api/v1/home-widget/assets/flame?h=0a"><img src="/api/v1/home-widget/assets/flame?h=0a">'
  const fetch = vi.fn<typeof globalThis.fetch>()
  vi.stubGlobal('fetch', fetch)
  fetch.mockResolvedValueOnce(new Response(null, { status: 404 }))
  await expect(embedWidgetAssets(html)).rejects.toThrow('404')

  fetch.mockRejectedValueOnce(new TypeError('offline')).mockResolvedValueOnce(new Response('art'))
  expect((await embedWidgetAssets(html)).match(/base64,YXJ0/g)).toHaveLength(2)
  expect(fetch.mock.calls.map(([, init]) => init?.cache)).toEqual(['reload', 'reload', 'force-cache'])
  await embedWidgetAssets(html)
  expect(fetch).toHaveBeenCalledTimes(3)
})

test('an asset whose connection stalls counts as a missing network, and not as a broken design', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', (_: string, { signal }: { signal: AbortSignal }) => {
    return new Promise((_, reject) => signal.addEventListener('abort', () => reject(signal.reason)))
  })
  const drawn = embedWidgetAssets('<img src="/api/v1/home-widget/assets/stalled?h=0a">').catch(error => error)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await drawn).toBeInstanceOf(TypeError)
  vi.useRealTimers()
})

test('nothing in a measured template can run or load', () => {
  const box = document.createElement('div')
  box.append(
    ...sanitizeWidgetHtml(
      '<style>p{}</style><p ONclick="x()"><a href=" JavaScript:x()">a</a></p><img src="/a" srcset="/b 2x" onerror="x()"><svg><script>x()</script></svg><iframe></iframe><base href="/"><link rel="stylesheet" href="/c">',
    ),
  )
  expect(box.innerHTML).toBe('<style>p{}</style><p><a>a</a></p><img src=""><svg></svg>')
})

test('weights that share a file are declared together', () => {
  const faces = widgetFontFaces(
    new Map([
      [400, '/a'],
      [700, '/b'],
      [800, '/b'],
    ]),
  ).split('\n')
  expect(faces.map(face => /font-weight: ([\d ]+)/.exec(face)?.[1])).toEqual(['400 400', '700 800'])
})

test.each([
  ['rgb(16, 21, 28)', 1, '#FF10151C'],
  ['rgba(16, 21, 28, 0.5)', 0.5, '#4010151C'],
  ['rgb(16 21 28 / 0.5)', 1, '#8010151C'],
  ['rgba(0, 0, 0, 0)', 1, null],
  ['color(srgb 1 1 1)', 1, null],
])('%s at %d is %s', (color, factor, hex) => {
  expect(toArgbHex(color, factor)).toBe(hex)
})

test("a slot's colours are as faint as what it stands in, and its texts fall back on each other", () => {
  const stage = document.createElement('div')
  stage.innerHTML =
    '<div style="opacity: 0.5" data-layer="toast"><b data-slot="cheer" data-long="0" data-text="{name}" style="color: rgb(0, 0, 0); font-size: 20px; opacity: 1">یکی</b></div><i data-slot="" style="color: rgba(0, 0, 0, 0)"></i>'
  document.body.append(stage)
  const [cheer, unnamed] = [...stage.querySelectorAll<HTMLElement>('[data-slot]')].map(slot =>
    readWidgetSlot(slot, stage),
  )
  expect(cheer).toMatchObject({
    kind: 'text',
    layer: 'toast',
    color: '#80000000',
    size: 20,
    lines: 1,
    lineHeight: 24,
    text: '{name}',
    many: '{name}',
    long: 1,
  })
  expect(unnamed).toMatchObject({ name: '', layer: '', color: '#FF10151C', text: '' })
  stage.remove()
})
