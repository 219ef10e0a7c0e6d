/** Writes each byte as two hexadecimal digits. */
export const toHex = (bytes: Iterable<number>) => Array.from(bytes, byte => byte.toString(16).padStart(2, '0')).join('')

/** Writes 16 bytes with the dashes of a UUID. */
export const toUuid = (bytes: Uint8Array) => toHex(bytes).replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-')
