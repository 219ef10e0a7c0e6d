import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'

const { logoutToSignIn, findSignOutLoss } = vi.hoisted(() => ({ logoutToSignIn: vi.fn(), findSignOutLoss: vi.fn() }))
vi.mock('@/core/session/logout', () => ({ logoutToSignIn }))
vi.mock('./signOutLoss', async original => ({ ...(await original<object>()), findSignOutLoss }))
const { useSignOut } = await import('./useSignOut')

beforeEach(() => vi.clearAllMocks())

function openButton() {
  const button = renderHook(({ isOffered }) => useSignOut(isOffered), { initialProps: { isOffered: true } })
  return { ...button, press: () => act(() => button.result.current.press()) }
}

test('two taps sign out when nothing would be lost', async () => {
  findSignOutLoss.mockResolvedValue({ changes: 0, notes: 0, conversations: 0 })
  const { press } = openButton()
  await press()
  expect(logoutToSignIn).not.toHaveBeenCalled()
  await press()
  expect(logoutToSignIn).toHaveBeenCalledTimes(1)
})

test('a loss is named first, and a third tap accepts it', async () => {
  findSignOutLoss.mockResolvedValue({ changes: 4, notes: 1, conversations: 0 })
  const { press, result } = openButton()
  await press()
  await press()
  expect([result.current.step, result.current.losses.length]).toEqual(['warned', 2])
  expect(logoutToSignIn).not.toHaveBeenCalled()
  await press()
  expect(logoutToSignIn).toHaveBeenCalledTimes(1)
})

test('a sheet that closes while the losses are counted takes the sign-out back', async () => {
  let answer = (_loss: object) => {}
  findSignOutLoss.mockReturnValue(new Promise(resolve => (answer = resolve)))
  const { press, rerender, result } = openButton()
  await press()
  act(() => void result.current.press())
  rerender({ isOffered: false })
  await act(async () => answer({ changes: 0, notes: 0, conversations: 0 }))
  expect([result.current.step, logoutToSignIn.mock.calls.length]).toEqual(['idle', 0])
})
