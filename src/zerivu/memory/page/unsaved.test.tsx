/*
 * Checks that failed writes do not pass for saved ones, in the question deck and in the settings.
 * Both are rendered under one query client with a server that answers reads only, and the error
 * toast is spied on to count the reports.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { SheetHost } from '@/ui/sheet/SheetHost'
import { showToast } from '@/ui/toast/toast'
import { KnowMeDeck } from '../deck/KnowMeDeck'
import { MemorySettings } from './MemorySettings'

// The toast spy and any stubbed globals would otherwise leak into later tests.
afterEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

test('an answer and a setting that are lost on the way are not shown as saved', async () => {
  const options = [{ id: 'exam', label: 'کنکور' }]
  const cards = [{ dimension: 'goal.focus', question: 'هدف؟', options }]
  // Only GET gets a body. For other methods the handler returns undefined, and the test expects
  // those requests to end in an error.
  fakeServer(({ method }) => (method === 'GET' ? { body: { cards } } : undefined))
  const say = vi.spyOn(showToast, 'error').mockReturnValue('')
  render(
    <QueryClientProvider client={new QueryClient()}>
      <SheetHost>
        <MemorySettings learning cards />
        <KnowMeDeck open onClose={() => {}} />
      </SheetHost>
    </QueryClientProvider>,
  )
  // Looks the button up again at each call, so it reads the attribute as it is after a new render.
  const isPressed = (name: string) => screen.getByRole('button', { name }).getAttribute('aria-pressed')
  fireEvent.click(await screen.findByRole('button', { name: 'کنکور' }))
  // The choice shows at once, before the request has ended; the next step waits for it to be taken
  // back.
  expect(isPressed('کنکور')).toBe('true')
  await waitFor(() => expect(isPressed('کنکور')).toBe('false'))
  expect(say).toHaveBeenCalledOnce()

  // The open deck can hide what lies behind it from the accessibility tree, so the query has to
  // include hidden elements.
  fireEvent.click(screen.getByRole('switch', { name: 'یاد گرفتن از گفتگوها', hidden: true }))
  // The spy is not reset in between, so two calls mean one for the answer and one for the setting.
  await waitFor(() => expect(say).toHaveBeenCalledTimes(2))
})
