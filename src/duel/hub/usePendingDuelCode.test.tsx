/*
 * Runs the hook with a fake server, while the stored code and the open challenge are the real
 * ones. A link leaves its code in storage, the hook looks up the owner, and `challengeCodeOwner`
 * takes the owner over. Both states live outside React, so they survive an unmount and have to be
 * cleared before each test.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react'
import { createElement, type ReactNode } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { capturePendingCodes, clearPendingDuelCode, readPendingDuelCode } from '@/economy/pendingCodes'
import { CreateDuelSheet } from '../create/CreateDuelSheet'
import { challengeCodeOwner, closeDuelChallenge } from '../create/duelChallenge'
import { usePendingDuelCode } from './usePendingDuelCode'

beforeEach(() => {
  clearPendingDuelCode()
  closeDuelChallenge()
})

/**
 * The link spells the code in lower case, but the tests expect `ABC234` in the request and in the
 * owner, so capturing has to change the case.
 */
const followLink = () => capturePendingCodes('https://app.example/?duel=abc234')
const arash = { code: 'ABC234', firstName: 'آرش', avatar: null }

/**
 * A new query client for each call makes a second call act like a newly opened page. The spy still
 * runs the real `challengeCodeOwner`, because the hook checks the open challenge before it looks
 * up a code.
 */
function openHub() {
  const onFound = vi.fn(challengeCodeOwner)
  const client = new QueryClient()
  const wrapper = ({ children }: { children: ReactNode }) => createElement(QueryClientProvider, { client }, children)
  return { onFound, wrapper, ...renderHook(() => usePendingDuelCode(onFound), { wrapper }) }
}

test('an invitation that arrives while the duels are open is looked up at once, and only once', async () => {
  const { sent } = fakeServer(() => ({ body: arash }))
  const { onFound } = openHub()
  followLink()
  // Storage was empty when the hook mounted, so only this event makes it read the code.
  const tell = () => window.dispatchEvent(new Event('velmor:gift-link'))
  act(tell)
  await waitFor(() => expect(onFound).toHaveBeenCalledWith(arash))
  // The challenge now holds this code, so the second event must not send a request.
  act(tell)
  expect(sent().filter(call => call.endsWith('/code/ABC234'))).toHaveLength(1)
})

test('an invitation outlives a dead line and a closed page, but not the answer that nobody has this code', async () => {
  let answer: object | undefined
  fakeServer(() => answer)
  followLink()
  const first = openHub()
  await waitFor(() => expect(first.result.current?.text).toContain('اینترنت'))
  first.unmount()

  const { result, onFound } = openHub()
  // `result.current` is null until the second page's own lookup has failed, so this waits for that
  // failure before it retries.
  await waitFor(() => expect(result.current?.isRetrying).toBe(false))
  answer = { body: arash }
  act(() => result.current!.retry())
  await waitFor(() => expect(onFound).toHaveBeenCalledWith(arash))
  expect(result.current).toBeNull()

  // A challenge still open for the same code would keep the next page from looking it up.
  closeDuelChallenge()
  answer = { status: 404 }
  followLink()
  const last = openHub()
  await waitFor(() => expect(last.result.current).not.toBeNull())
  expect(readPendingDuelCode()).toBeNull()
})

test('an invitation outlives a page that is killed while its sheet is open, until the student closes the sheet', async () => {
  fakeServer(({ path }) => (path.includes('/code/') ? { body: arash } : undefined))
  followLink()
  document.body.innerHTML = '<div id="device-screen"></div>'
  const killed = openHub()
  await waitFor(() => expect(killed.onFound).toHaveBeenCalledWith(arash))
  killed.unmount()
  // A killed page loses the challenge, which is only in memory, but keeps the stored code.
  // Clearing just the challenge imitates that.
  closeDuelChallenge()

  const { onFound, wrapper } = openHub()
  render(createElement(CreateDuelSheet), { wrapper })
  await waitFor(() => expect(onFound).toHaveBeenCalledWith(arash))
  fireEvent.click((await screen.findAllByRole('button', { name: 'بستن' }))[0]!)
  expect(readPendingDuelCode()).toBeNull()
})
