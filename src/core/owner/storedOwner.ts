import { readText, removeStored, writeText } from '../storage/localStore'
import { accountOwnerKey, unwipedKey } from './keptKeys'

/** The owner that this page has last read or written. It stands in for localStorage if the browser refuses that. */
let known: string | null = null

export const readOwner = () => (known = readText(accountOwnerKey) ?? known)

export function writeOwner(owner: string) {
  known = owner
  if (writeText(accountOwnerKey, owner)) return
  // The next page must not find an earlier owner. Without these keys, the note in the study database decides.
  removeStored(accountOwnerKey)
  removeStored(unwipedKey)
}
