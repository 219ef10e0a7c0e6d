import { toHex } from '@/core/hex'

/** Returns twice as many hexadecimal characters as it is asked for bytes. */
export const randomHex = (bytes: number) => toHex(crypto.getRandomValues(new Uint8Array(bytes)))
