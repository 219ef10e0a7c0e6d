import { z } from 'zod'
import { readStored, writeStored } from '@/core/storage/localStore'

const toldKey = 'velmor-gift-link-told:v1'
const keptCodes = 20

/** Codes of gift links that a signed-in student has been told about, in small letters. */
export const readToldGiftCodes = () => new Set(readStored(toldKey, z.array(z.string())) ?? [])

export function markGiftCodesTold(codes: string[]) {
  const told = [...new Set([...readToldGiftCodes(), ...codes.map(code => code.toLowerCase())])]
  writeStored(toldKey, told.slice(-keptCodes))
}
