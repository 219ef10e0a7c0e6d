import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { shareContent } from './share'

const nativeShare = vi.hoisted(() => ({ hasNativeShare: vi.fn(), openNativeShare: vi.fn() }))
vi.mock('@/core/android/nativeShare', () => nativeShare)

const content = { title: 'ولمور', text: 'بیا با هم بخونیم', url: 'https://app.velmor.example/i/1' }
const copied = vi.fn()

beforeEach(() => {
  nativeShare.hasNativeShare.mockReturnValue(true)
  copied.mockReset().mockResolvedValue(undefined)
  vi.spyOn(navigator.clipboard, 'writeText').mockImplementation(copied)
})
afterEach(() => vi.restoreAllMocks())

test.each([
  ['is shared', undefined, 'shared', 0],
  ['is closed by the student', new Error('Share canceled'), 'cancelled', 0],
  ['fails', new Error('no activity'), 'copied', 1],
])('a share sheet that %s', async (_, failure, result, copies) => {
  nativeShare.openNativeShare.mockImplementation(() => (failure ? Promise.reject(failure) : Promise.resolve()))
  expect(await shareContent(content)).toBe(result)
  expect(copied).toHaveBeenCalledTimes(copies)
})

test('a browser without sharing copies text and address, by selection where it has no clipboard', async () => {
  nativeShare.hasNativeShare.mockReturnValue(false)
  expect(await shareContent(content)).toBe('copied')
  expect(copied).toHaveBeenCalledWith(`${content.text}\n${content.url}`)

  copied.mockRejectedValue(new DOMException('denied', 'NotAllowedError'))
  let selected = ''
  document.execCommand = () => {
    selected = document.querySelector('textarea')!.value
    return true
  }
  expect(await shareContent(content)).toBe('copied')
  expect(selected).toBe(`${content.text}\n${content.url}`)
  expect(document.querySelector('textarea')).toBeNull()
})

test('a sound is fetched once, plays each time, and the output rests 4 s after the last one', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const sources: { onended?: () => void; start: () => void }[] = []
  const suspend = vi.fn(async () => {})
  class Output {
    state = 'running'
    destination = {}
    decodeAudioData = async () => ({})
    suspend = suspend
  }
  class Node {
    onended?: () => void
    start = vi.fn(() => sources.push(this))
    connect = (next: unknown) => next
    disconnect() {}
  }
  vi.stubGlobal('AudioContext', Output)
  vi.stubGlobal('AudioBufferSourceNode', Node)
  vi.stubGlobal('GainNode', Node)
  const fetched = vi.fn(async (_path: string) => new Response('mp3'))
  vi.stubGlobal('fetch', fetched)
  const { playSound } = await import('./sounds')

  await Promise.all([playSound('chime'), playSound('chime', 0.5)])
  expect(fetched.mock.calls).toEqual([['/sounds/chime.mp3']])
  expect(sources).toHaveLength(2)

  sources[0]!.onended!()
  vi.advanceTimersByTime(5000)
  expect(suspend).not.toHaveBeenCalled()
  sources[1]!.onended!()
  vi.advanceTimersByTime(4000)
  expect(suspend).toHaveBeenCalledTimes(1)
  vi.useRealTimers()
  vi.unstubAllGlobals()
})
