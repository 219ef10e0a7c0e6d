import { readText, removeStored, writeText } from '@/core/storage/localStore'

// Codes from links wait on the device until the student reaches the screen that uses them.

const codes = {
  invite: { parameter: 'ref', pattern: /^[A-Z0-9_]{4,32}$/, key: 'velmor-pending-invite:v1' },
  // No letters and digits that are easily taken for others.
  group: { parameter: 'group', pattern: /^[A-HJ-NP-Z2-9]{8}$/, key: 'velmor-pending-group:v1' },
  duel: { parameter: 'duel', pattern: /^[A-HJ-KM-NP-Z2-9]{6}$/, key: 'velmor-pending-duel:v1' },
}
type CodeKind = keyof typeof codes

export function capturePendingCodes(address: string = location.href) {
  const query = readQuery(address)
  for (const kind of Object.keys(codes) as CodeKind[]) {
    const code = accept(kind, query.get(codes[kind].parameter))
    if (code) writeText(codes[kind].key, code)
  }
}

/** Returns the parameters of a link, or none if it can't be parsed. */
export function readQuery(address: string) {
  try {
    return new URL(address, location.href).searchParams
  } catch {
    return new URLSearchParams()
  }
}

function accept(kind: CodeKind, text: string | null | undefined) {
  const code = text?.trim().toUpperCase()
  return code && codes[kind].pattern.test(code) ? code : null
}

function read(kind: CodeKind) {
  const code = readText(codes[kind].key)
  return code && codes[kind].pattern.test(code) ? code : null
}

export const readPendingInviteCode = () => read('invite')

/** Stores the code. A text that is no invite code removes the stored one. */
export function storePendingInviteCode(text: string | null | undefined) {
  const code = accept('invite', text)
  if (code) writeText(codes.invite.key, code)
  else removeStored(codes.invite.key)
}

/** Returns the stored code and removes it. */
export function takePendingInviteCode() {
  const code = readText(codes.invite.key)
  removeStored(codes.invite.key)
  return code
}

export const readPendingGroupCode = () => read('group')
export const clearPendingGroupCode = () => removeStored(codes.group.key)
export const readPendingDuelCode = () => read('duel')
export const clearPendingDuelCode = () => removeStored(codes.duel.key)
