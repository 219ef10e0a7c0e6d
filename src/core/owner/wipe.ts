import { databasesOf } from '../storage/databases'
import { refuseWrites } from '../storage/localStore'
import { emptyDatabase } from '../storage/unwiped'
import { deviceKeptKeys } from './keptKeys'
import { writeOwner } from './storedOwner'

export const wipeScopes = ['study', 'reader', 'library', 'settings', 'caches'] as const
export type WipeScope = (typeof wipeScopes)[number]

type WipeHook = (scopes: ReadonlySet<WipeScope>) => unknown
type PreLogoutHook = () => unknown

const keyPrefixScopes: Partial<Record<WipeScope, string[]>> = {
  study: ['study.spare-', 'study.history'],
  reader: [
    'study.reader.',
    'study.pages.',
    'study.rounds.',
    'study.reading.',
    'study.outline.',
    'study.resource-marks.',
    'velmor-read-goftars',
    'velmor-auto-read:v1:',
  ],
  library: ['study-shelf'],
  settings: [
    'study-ai-',
    'study-home-line',
    'study-points',
    'velmor-wallet',
    'velmor-afarin',
    'velmor-economy',
    'velmor-onboarding',
    'velmor-patience-gift',
    'study.duel.',
    'velmor.duel-',
  ],
}

const firstHooks = new Set<WipeHook>()
const wipeHooks = new Set<WipeHook>()
const preLogoutHooks = new Set<PreLogoutHook>()

/** The hook runs before a wipe empties the databases. It is for what would otherwise still come into them. */
export function registerFirstWipeHook(hook: WipeHook) {
  firstHooks.add(hook)
}

/** The hook runs inside every wipe, with the scopes that are wiped. */
export function registerWipeHook(hook: WipeHook): () => void {
  wipeHooks.add(hook)
  return () => wipeHooks.delete(hook)
}

/** The hook runs before a sign-out and before a wipe that the server asks for. */
export function registerPreLogoutHook(hook: PreLogoutHook): () => void {
  preLogoutHooks.add(hook)
  return () => preLogoutHooks.delete(hook)
}

export async function runPreLogoutHooks() {
  for (const hook of preLogoutHooks) await quietly(hook)
}

/** Removes the student's data in the given scopes from the device, or all of it if no scope is given. */
export async function wipeLocalData(scopes: readonly WipeScope[] = []) {
  const selected = new Set(scopes.length ? scopes : wipeScopes)
  for (const hook of firstHooks) await quietly(() => hook(selected))
  await Promise.all([...selected].flatMap(databasesOf).map(name => quietly(() => emptyDatabase(name))))
  if (selected.has('caches')) await quietly(clearAnswerCaches)
  for (const hook of wipeHooks) await quietly(() => hook(selected))
  await wipeStoredTexts(scopes)
}

/** Removes what localStorage and sessionStorage hold of the student in the given scopes, or all of it. */
export async function wipeStoredTexts(scopes: readonly WipeScope[] = []) {
  const prefixes = (scopes.length ? scopes : wipeScopes).flatMap(scope => keyPrefixScopes[scope] ?? [])
  const isSelected = (key: string) => prefixes.some(prefix => key.startsWith(prefix))
  const isGone = (key: string) => !deviceKeptKeys.has(key) && (!scopes.length || isSelected(key))
  // The page reloads after a wipe. Until then its stores still have the removed data in memory and would write it back,
  // so writes to these keys are blocked.
  refuseWrites(isGone)
  await quietly(() => removeKeys(localStorage, isGone))
  // Onboarding keeps its draft in sessionStorage.
  await quietly(() => removeKeys(sessionStorage, isSelected))
}

/** Wipes everything and clears the owner, so that whoever signs in next can claim the device. */
export async function wipeAndReleaseOwner() {
  await wipeLocalData()
  writeOwner('')
}

async function clearAnswerCaches() {
  const names = await caches.keys()
  await Promise.all(names.filter(name => !name.includes('precache')).map(name => caches.delete(name)))
}

function removeKeys(store: Storage, isGone: (key: string) => boolean) {
  for (const key of Object.keys(store).filter(isGone)) store.removeItem(key)
}

// One failing step must not leave the rest of a student's data behind.
async function quietly(step: () => unknown) {
  try {
    await step()
  } catch {}
}
