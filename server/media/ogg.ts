// A focus track is a ring: its end flows into its beginning. So one round of it is stored, and a file of several minutes
// is made by repeating the pages of its Ogg file, without coding anything anew.

const headerBytes = 27
const [flagsAt, samplesAt, indexAt, checksumAt, countAt] = [5, 6, 18, 22, 26]
export const pageFlags = { first: 2, last: 4 }

/** Returns the pages of an Ogg file. The first two hold its header and its tags. */
export function oggPages(file: Uint8Array): Buffer[] {
  const all = Buffer.from(file.buffer, file.byteOffset, file.length)
  const pages: Buffer[] = []
  for (let at = 0; at < all.length; at += pages.at(-1)!.length) {
    const contentAt = at + headerBytes + all[at + countAt]!
    const size = all.subarray(at + headerBytes, contentAt).reduce((sum, part) => sum + part, 0)
    pages.push(all.subarray(at, contentAt + size))
  }
  return pages
}

const checksums = Int32Array.from({ length: 256 }, (_, byte) => {
  let sum = byte << 24
  for (let bit = 0; bit < 8; bit++) sum = (sum << 1) ^ (sum < 0 ? 0x04c11db7 : 0)
  return sum
})

/** Says which page this is, and how many samples there are up to its end. */
export function numberPage(page: Buffer, index: number, samples: bigint, flags: number) {
  page[flagsAt] = flags
  page.writeBigInt64LE(samples, samplesAt)
  page.writeUInt32LE(index, indexAt)
  page.writeUInt32LE(0, checksumAt)
  let sum = 0
  for (let at = 0; at < page.length; at++) sum = (sum << 8) ^ checksums[(sum >>> 24) ^ page[at]!]!
  page.writeInt32LE(sum, checksumAt)
  return page
}

const samplesOf = (page: Buffer) => page.readBigInt64LE(samplesAt)

/** Lets a stored ring go round several times. Its third page only prepares the decoder, and comes once. */
export function repeatRing(file: Uint8Array, rounds: number): Uint8Array<ArrayBuffer> {
  const [header, tags, leadIn, ...ring] = oggPages(file)
  const pages = [header!, tags!, leadIn!]
  const roundSamples = samplesOf(ring.at(-1)!) - samplesOf(leadIn!)
  for (let round = 0; round < rounds; round++) {
    for (const page of ring) {
      const isLast = round === rounds - 1 && page === ring.at(-1)
      const samples = samplesOf(page) + BigInt(round) * roundSamples
      pages.push(numberPage(Buffer.from(page), pages.length, samples, isLast ? pageFlags.last : 0))
    }
  }
  return new Uint8Array(Buffer.concat(pages))
}
