import { toUuid } from '@/core/hex'

// A UUID that is derived from a name lets every device give the same record the same id. SHA-1 is implemented here
// because crypto.subtle.digest is asynchronous, and the id is needed where nothing can be awaited, such as in a render.

const rotate = (word: number, by: number) => (word << by) | (word >>> (32 - by))

function sha1(message: Uint8Array): DataView {
  const padded = new DataView(new ArrayBuffer(Math.ceil((message.length + 9) / 64) * 64))
  message.forEach((byte, index) => {
    padded.setUint8(index, byte)
  })
  padded.setUint8(message.length, 0x80)
  padded.setUint32(padded.byteLength - 4, message.length * 8)

  const state = [0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476, 0xc3d2e1f0]
  const words = new Uint32Array(80)
  for (let block = 0; block < padded.byteLength; block += 64) {
    for (let i = 0; i < 80; i++) {
      words[i] =
        i < 16
          ? padded.getUint32(block + i * 4)
          : rotate(words[i - 3]! ^ words[i - 8]! ^ words[i - 14]! ^ words[i - 16]!, 1)
    }
    let [a, b, c, d, e] = state as [number, number, number, number, number]
    for (let i = 0; i < 80; i++) {
      const mix =
        i < 20
          ? ((b & c) | (~b & d)) + 0x5a827999
          : i < 40
            ? (b ^ c ^ d) + 0x6ed9eba1
            : i < 60
              ? ((b & c) | (b & d) | (c & d)) + 0x8f1bbcdc
              : (b ^ c ^ d) + 0xca62c1d6
      const next = (rotate(a, 5) + mix + e + words[i]!) | 0
      e = d
      d = c
      c = rotate(b, 30)
      b = a
      a = next
    }
    for (const [index, value] of [a, b, c, d, e].entries()) state[index] = (state[index]! + value) | 0
  }

  const digest = new DataView(new ArrayBuffer(20))
  for (const [index, word] of state.entries()) digest.setInt32(index * 4, word)
  return digest
}

/** Returns the version 5 UUID of a name. The namespace must be a UUID itself. */
export function nameBasedId(namespace: string, name: string): string {
  const space = namespace.replaceAll('-', '').match(/../g)!
  const digest = sha1(
    new Uint8Array([...space.map(hex => Number.parseInt(hex, 16)), ...new TextEncoder().encode(name)]),
  )
  digest.setUint8(6, (digest.getUint8(6) & 0x0f) | 0x50)
  digest.setUint8(8, (digest.getUint8(8) & 0x3f) | 0x80)
  return toUuid(new Uint8Array(digest.buffer, 0, 16))
}
