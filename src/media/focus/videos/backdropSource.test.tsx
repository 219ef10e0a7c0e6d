import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, test } from 'vitest'
import { useBackdropSource } from './backdropSource'
import { makeVideo } from './testVideos'
import { chooseFocusVideo } from './videoChoice'
import { focusVideosKey } from './videosKey'

test('a video that plays keeps its link when links are renewed, until it fails', () => {
  const client = new QueryClient()
  const offer = (url: string) =>
    client.setQueryData(focusVideosKey, { videos: [makeVideo('lake', { url })], expires_at: '', afarin_per_round: 0 })
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  )
  offer('/lake.webm?signature=1')
  chooseFocusVideo('lake')
  const { result, rerender } = renderHook(useBackdropSource, { wrapper, initialProps: null as string | null })
  expect(result.current?.src).toBe('/lake.webm?signature=1')
  act(() => offer('/lake.webm?signature=2'))
  rerender(null)
  expect(result.current?.src).toBe('/lake.webm?signature=1')
  rerender('/lake.webm?signature=1')
  expect(result.current?.src).toBe('/lake.webm?signature=2')

  act(() => chooseFocusVideo(null))
  expect(result.current).toBeNull()
  act(() => offer('/lake.webm?signature=3'))
  act(() => chooseFocusVideo('lake'))
  expect(result.current?.src).toBe('/lake.webm?signature=3')
})
