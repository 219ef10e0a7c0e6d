import { z } from 'zod'
import { createSignal } from '../signal'
import { readStored, refuseWrites } from '../storage/localStore'
import { readNotedOwner } from '../storage/unwiped'
import { accountOwnerKey, deviceKeptKeys } from './keptKeys'
import { reloadApp } from './reloadApp'
import { readOwner, writeOwner } from './storedOwner'
import { wipeAndReleaseOwner, wipeLocalData, wipeStoredTexts } from './wipe'

// The device keeps the data of one student at a time: the account owner.

/** The value of `claimedUser` after this page has signed out. It is a symbol so that no user id can equal it. */
const signedOutMark = Symbol('signed out')

let claimedUser: string | typeof signedOutMark | null = null
let claim = createSignal()

/** Returns the stored owner's user id. It is an empty string after a sign-out, and null on a new device. */
export const getAccountOwner = readOwner

/** Resolves once this page has claimed a signed-in student. After a sign-out it waits for the next one. */
export const whenSessionClaimed = () => claim.given

/** Returns true while the student who is signed in on this page owns the data on the device. */
export const isOwnerSignedIn = () => typeof claimedUser === 'string' && claimedUser === getAccountOwner()

// After a sign-out, here or in another window, this page keeps running until it is reloaded. Its stores may still save,
// for example when the page is hidden, and the next student would inherit that data. So those writes are blocked.
refuseWrites(key => {
  if (claimedUser === null || deviceKeptKeys.has(key)) return false
  const owner = getAccountOwner()
  return owner !== null && owner !== claimedUser
})

/** Returns true if this page was claimed by a different student, or has signed out. */
export const isForeignToPage = (userId: string) => claimedUser !== null && claimedUser !== userId

/**
 * Must be called with every session before it is used. If the device or this page holds another student's data, the
 * page reloads and the returned promise never settles.
 */
export async function claimAccountOwner(session: { user?: { id?: string } }) {
  const userId = session.user?.id
  if (!userId) return
  if (claimedUser === signedOutMark) await wipeAndReleaseOwner()
  const data = await checkDeviceOwner(userId)
  if (data === 'wiped' || isForeignToPage(userId)) {
    reloadApp()
    return new Promise<never>(() => {})
  }
  claimedUser = userId
  window.addEventListener('storage', reloadForOtherOwner)
  claim.give()
}

export function markSignedOut() {
  if (claimedUser !== null) claimedUser = signedOutMark
  claim = createSignal()
}

/** Makes the student the owner of the device, wiping it first if it holds someone else's data. */
async function checkDeviceOwner(userId: string): Promise<'same' | 'wiped'> {
  const stored = getAccountOwner()
  if (!userId || stored === userId) return 'same'
  const previous = stored ?? readShelfOwner()
  const isForeign = Boolean(previous) && previous !== userId
  if (isForeign) {
    // While the browser refused localStorage, the databases may have become this student's. Only the texts are old then.
    const isTheirs = (await readNotedOwner().catch(() => null)) === userId
    await (isTheirs ? wipeStoredTexts() : wipeLocalData())
  }
  writeOwner(userId)
  return isForeign ? 'wiped' : 'same'
}

/** Older versions had no owner key and recorded the owner in the shelf's stored state. */
const readShelfOwner = () =>
  readStored('study-shelf', z.object({ state: z.object({ owner: z.string() }) }))?.state.owner ?? null

function reloadForOtherOwner({ key, newValue }: StorageEvent) {
  if (key === accountOwnerKey && newValue !== claimedUser) reloadApp()
}
