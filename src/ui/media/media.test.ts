import { expect, test, vi } from 'vitest'
import { minuteMs } from '@/core/time/durations'
import { isImageDecoded, preloadImages } from './decodedImages'
import { stableSignedUrl } from './signedUrl'

const start = Date.UTC(2026, 8, 23, 8, 0, 0)

const signedAt = (file: string, time: number, seconds = 3600) => {
  const date = new Date(time).toISOString().replace(/[-:]|\.\d+/g, '')
  return `https://files.example/${file}?X-Amz-Date=${date}&X-Amz-Expires=${seconds}&X-Amz-Signature=${time}`
}

test('a file keeps its first address until ten minutes before that ends', () => {
  const first = signedAt('cover.webp', start)
  expect(stableSignedUrl(first, start)).toBe(first)
  expect(stableSignedUrl(signedAt('cover.webp', start + minuteMs), start + 49 * minuteMs)).toBe(first)

  const renewed = signedAt('cover.webp', start + 51 * minuteMs)
  expect(stableSignedUrl(renewed, start + 51 * minuteMs)).toBe(renewed)
  expect(stableSignedUrl(first, start + 52 * minuteMs)).toBe(renewed)
  expect(stableSignedUrl(signedAt('other.webp', start), start)).toContain('other.webp')
})

test.each([
  '/covers/1.webp',
  'https://files.example/plain.webp',
  signedAt('dead.webp', start, 0),
  'https://files.example/odd.webp?X-Amz-Date=2026-09-23&X-Amz-Expires=3600',
])('%s has no lasting signature and stays as it is', address => {
  expect(stableSignedUrl(`${address}#a`, start)).toBe(`${address}#a`)
  expect(stableSignedUrl(address, start)).toBe(address)
})

test('a preloaded file is decoded once, whatever its signature, and a failed one may be tried again', async () => {
  const asked: string[] = []
  vi.stubGlobal(
    'Image',
    class {
      src = ''
      decode() {
        asked.push(this.src)
        return this.src.includes('broken') ? Promise.reject(new Error('no picture')) : Promise.resolve()
      }
    },
  )
  const now = Date.now()
  const address = signedAt('warm.webp', now)
  preloadImages([address, null, '', '/broken.webp'])
  await vi.waitFor(() => expect(isImageDecoded(address)).toBe(true))
  preloadImages([signedAt('warm.webp', now + minuteMs), '/broken.webp'])
  expect(asked).toEqual([address, '/broken.webp', '/broken.webp'])
  vi.unstubAllGlobals()
})
