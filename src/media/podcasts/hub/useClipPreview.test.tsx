import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { FakeAudio } from '../player/testAudio'
import { useClipPreview } from './useClipPreview'

beforeEach(() => void vi.stubGlobal('Audio', FakeAudio))
afterEach(() => void vi.unstubAllGlobals())

test('a preview plays on while the list brings a fresh link, and ends by itself after half a minute', async () => {
  const { result, rerender, unmount } = renderHook(link => useClipPreview(link), { initialProps: 'link:1' })
  await act(async () => result.current.toggle())
  const audio = FakeAudio.last
  rerender('link:2')
  act(() => audio.hearTo(15))
  expect(audio).toMatchObject({ paused: false, src: 'link:1' })
  expect(result.current).toMatchObject({ playing: true, share: 0.5 })
  act(() => audio.hearTo(30.1))
  expect(audio).toMatchObject({ paused: true, currentTime: 0 })
  expect(result.current).toMatchObject({ playing: false, share: 0 })

  await act(async () => result.current.toggle())
  expect(audio).toMatchObject({ paused: false, src: 'link:2' })
  unmount()
  expect(audio.paused).toBe(true)
})
