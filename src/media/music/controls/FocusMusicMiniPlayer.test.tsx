import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { useFocusMusic } from '../store/musicStore'
import { makeTrack } from '../testTracks'
import { focusTracksKey } from '../tracks/tracksKey'
import { FocusMusicMiniPlayer } from './FocusMusicMiniPlayer'

afterEach(() => vi.restoreAllMocks())

test('music that plays on without a network can be paused', () => {
  const client = new QueryClient()
  client.setQueryData(focusTracksKey, { tracks: [makeTrack('a')], locked: [], expires_at: '', afarin_per_round: 0 })
  render(
    <QueryClientProvider client={client}>
      <FocusMusicMiniPlayer onAskDraft={() => {}} />
    </QueryClientProvider>,
  )
  act(() => useFocusMusic.setState({ trackId: 'a', playing: true }))
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  act(() => void window.dispatchEvent(new Event('offline')))
  expect(screen.getByRole('button', { name: 'توقف موسیقی' })).toBeTruthy()
  act(() => useFocusMusic.setState({ trackId: null, playing: false }))
  expect(screen.queryByRole('button')).toBeNull()
})
