import { numberPage, oggPages, pageFlags } from '../../../server/media/ogg'

/** Each packet of Opus holds 20 ms, at 48 kHz. */
export const packetSamples = 960

/** A page holds at most 255 pieces of packets, and a packet of more than 254 bytes has several. */
const packetsPerPage = 50

/** Returns the packets of an Ogg file. The first two are its header and its tags. */
export function readPackets(file: Buffer): Buffer[] {
  const packets: Buffer[] = []
  let pieces: Buffer[] = []
  for (const page of oggPages(file)) {
    const sizes = page.subarray(27, 27 + page[26]!)
    let at = 27 + sizes.length
    for (const size of sizes) {
      pieces.push(page.subarray(at, at + size))
      at += size
      // A packet goes on as long as its pieces are full.
      if (size === 255) continue
      packets.push(Buffer.concat(pieces))
      pieces = []
    }
  }
  return packets
}

/** Returns an Ogg file. `leadIn` is the number of packets that get a page of their own before the others. */
export function writePackets([header, tags, ...sound]: Buffer[], leadIn = 0): Buffer {
  const groups = [[header!], [tags!]]
  if (leadIn) groups.push(sound.slice(0, leadIn))
  for (let from = leadIn; from < sound.length; from += packetsPerPage) {
    groups.push(sound.slice(from, from + packetsPerPage))
  }
  let samples = 0
  const pages = groups.map((packets, index) => {
    const sizes = packets.flatMap(({ length }) => [...Array(Math.floor(length / 255)).fill(255), length % 255])
    const start = Buffer.alloc(27)
    start.write('OggS')
    // Any number that names the stream.
    start[14] = 1
    start[26] = sizes.length
    if (index > 1) samples += packets.length * packetSamples
    const flags = index === 0 ? pageFlags.first : index === groups.length - 1 ? pageFlags.last : 0
    return numberPage(Buffer.concat([start, Buffer.from(sizes), ...packets]), index, BigInt(samples), flags)
  })
  return Buffer.concat(pages)
}
