import { z } from 'zod'
import { readStored, readText, refuseWrites, writeText } from '../storage/localStore'
import { accountOwnerKey, deviceKeptKeys } from './keptKeys'
import { reloadApp } from './reloadApp'
import { wipeAndReleaseOwner, wipeLocalData } from './wipe'

// The device keeps the data of one student at a time: the account owner.

/** Stands for the user of a page that signed out; no user id equals it. */
const signedOutMark = Symbol('signed out')

let claimedUser: string | typeof signedOutMark | null = null
let claim = createClaim()

function createClaim() {
  let resolve = () => {}
  const promise = new Promise<void>(done => {
    resolve = done
  })
  return { promise, resolve }
}

/** The stored owner; empty after a sign-out, null on a new device. */
export const getAccountOwner = () => readText(accountOwnerKey)

/** Resolves once this page has claimed a signed-in student. After a sign-out it waits for the next one. */
export const whenSessionClaimed = () => claim.promise

/** True while the data on the device is that of this page's student. */
export const isOwnerSignedIn = () => typeof claimedUser === 'string' && claimedUser === getAccountOwner()

// When the student has signed out, here or in another window, the page lives on until it is loaded anew. What its stores
// write meanwhile, as while it is hidden, would fall to the next student.
refuseWrites(key => {
  if (claimedUser === null || deviceKeptKeys.has(key)) return false
  const owner = getAccountOwner()
  return owner !== null && owner !== claimedUser
})

/** True when this page has belonged to someone else, or has signed out. */
export const isForeignToPage = (userId: string) => claimedUser !== null && claimedUser !== userId

/**
 * Every session passes here before it is used. When the device or the page holds another student's data,
 * the page reloads and the call never completes.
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
  claim.resolve()
}

export function markSignedOut() {
  if (claimedUser !== null) claimedUser = signedOutMark
  claim = createClaim()
}

/** Makes the student the owner of the device, which is emptied first when it holds someone else's data. */
export async function checkDeviceOwner(userId: string): Promise<'same' | 'wiped'> {
  const stored = getAccountOwner()
  if (!userId || stored === userId) return 'same'
  const previous = stored ?? readShelfOwner()
  const isForeign = Boolean(previous) && previous !== userId
  if (isForeign) await wipeLocalData()
  writeText(accountOwnerKey, userId)
  return isForeign ? 'wiped' : 'same'
}

/** Before the owner had a key of its own, the shelf recorded it. */
const readShelfOwner = () =>
  readStored('study-shelf', z.object({ state: z.object({ owner: z.string() }) }))?.state.owner ?? null

function reloadForOtherOwner({ key, newValue }: StorageEvent) {
  if (key === accountOwnerKey && newValue !== claimedUser) reloadApp()
}
