/*
 * Checks that a late answer to a declined invitation doesn't navigate once the panel is gone. The
 * fake server holds each decline request until the test releases it, so the test decides whether
 * unmounting or the response comes first.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { testDuel } from '../data/testDuel'
import { YourTurnPanel } from './YourTurnPanel'

test('declining leaves the page, but no other page if the student has already left', async () => {
  const answers: (() => void)[] = []
  fakeServer(async ({ path }) => {
    if (path.endsWith('decline')) await new Promise<void>(resolve => answers.push(resolve))
    return { status: 200, body: {} }
  })
  const onDeclined = vi.fn()
  const client = new QueryClient()
  const refreshed = vi.spyOn(client, 'invalidateQueries')
  const decline = async () => {
    const { unmount } = render(
      <QueryClientProvider client={client}>
        <YourTurnPanel
          duel={testDuel({ canDecline: true })}
          winAfarin={0}
          now={0}
          onStart={() => {}}
          onDeclined={onDeclined}
        />
      </QueryClientProvider>,
    )
    // Waits until this request has reached the server, so that its resolver is in `answers` before
    // the caller uses it.
    const before = answers.length
    fireEvent.click(screen.getByRole('button', { name: 'الان نه' }))
    await waitFor(() => expect(answers.length).toBe(before + 1))
    return unmount
  }

  const leave = await decline()
  leave()
  answers[0]!()
  // The refresh shows that the success handling has run. Without this wait, the next check could
  // pass merely because the response hadn't arrived.
  await waitFor(() => expect(refreshed).toHaveBeenCalledTimes(1))
  expect(onDeclined).not.toHaveBeenCalled()

  await decline()
  answers[1]!()
  await waitFor(() => expect(onDeclined).toHaveBeenCalledTimes(1))
})
