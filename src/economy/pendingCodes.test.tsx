import { beforeEach, expect, test, vi } from 'vitest'
import { wipeLocalData } from '@/core/owner/wipe'
import {
  capturePendingCodes,
  readPendingDuelCode,
  readPendingGroupCode,
  readPendingInviteCode,
  storePendingInviteCode,
  takePendingInviteCode,
} from './pendingCodes'

beforeEach(() => localStorage.clear())

const stored = () => [readPendingInviteCode(), readPendingGroupCode(), readPendingDuelCode()]

test('a link leaves its codes on the device, and only what is one replaces an older one', () => {
  capturePendingCodes('https://app.example/?ref=%20sara_11%20&group=abcdefgl&duel=abc234')
  expect(stored()).toEqual(['SARA_11', 'ABCDEFGL', 'ABC234'])
  capturePendingCodes('https://app.example/?ref=abc&group=ABCDEFG1&duel=ABCDEL')
  capturePendingCodes('https://[')
  expect(stored()).toEqual(['SARA_11', 'ABCDEFGL', 'ABC234'])
})

test('the codes of a link outlive the wipe for a student who signs in on a device of somebody else', async () => {
  capturePendingCodes('https://app.example/?ref=sara_11&group=abcdefgl&duel=abc234')
  await wipeLocalData()
  expect(stored()).toEqual(['SARA_11', 'ABCDEFGL', 'ABC234'])
})

test('an invite code is taken once; what is no code removes the one kept', () => {
  storePendingInviteCode(' friend9 ')
  expect([takePendingInviteCode(), takePendingInviteCode()]).toEqual(['FRIEND9', null])
  storePendingInviteCode('FRIEND9')
  storePendingInviteCode('')
  expect(readPendingInviteCode()).toBeNull()
})

test('a device that stores nothing has no codes', () => {
  const refuse = () => {
    throw new DOMException('denied', 'SecurityError')
  }
  vi.stubGlobal('localStorage', { getItem: refuse, setItem: refuse, removeItem: refuse })
  capturePendingCodes('https://app.example/?ref=SARA_11')
  expect([...stored(), takePendingInviteCode()]).toEqual([null, null, null, null])
  vi.unstubAllGlobals()
})
