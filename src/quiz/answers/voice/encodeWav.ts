const sampleRate = 16_000
const shortestSeconds = 0.2
const headerBytes = 44
/** The most bytes that are turned into text in one call. */
const chunkBytes = 32_768

/** Returns a WAV file of 16 kHz, mono and 16 bits. */
export function wavFile(samples: Float32Array): Uint8Array {
  const file = new Uint8Array(headerBytes + 2 * samples.length)
  const view = new DataView(file.buffer)
  const text = (at: number, letters: string) => file.set(new TextEncoder().encode(letters), at)
  const long = (at: number, value: number) => view.setUint32(at, value, true)
  const short = (at: number, value: number) => view.setUint16(at, value, true)

  text(0, 'RIFF')
  long(4, file.length - 8)
  text(8, 'WAVEfmt ')
  long(16, 16)
  short(20, 1)
  short(22, 1)
  long(24, sampleRate)
  long(28, 2 * sampleRate)
  short(32, 2)
  short(34, 16)
  text(36, 'data')
  long(40, 2 * samples.length)
  for (const [index, sample] of samples.entries()) {
    const held = Math.min(1, Math.max(-1, sample))
    view.setInt16(headerBytes + 2 * index, held < 0 ? held * 32_768 : held * 32_767, true)
  }
  return file
}

export function toBase64(bytes: Uint8Array) {
  let text = ''
  for (let at = 0; at < bytes.length; at += chunkBytes) {
    text += String.fromCharCode(...bytes.subarray(at, at + chunkBytes))
  }
  return btoa(text)
}

/** Turns a recording of any format into a WAV file in base64. Returns null if it is too short to hold a word. */
export async function encodeWavBase64(recording: Blob): Promise<string | null> {
  const context = new AudioContext()
  try {
    const sound = await context.decodeAudioData(await recording.arrayBuffer())
    if (sound.duration < shortestSeconds) return null
    const renderer = new OfflineAudioContext(1, Math.ceil(sampleRate * sound.duration), sampleRate)
    const source = new AudioBufferSourceNode(renderer, { buffer: sound })
    source.connect(renderer.destination)
    source.start()
    return toBase64(wavFile((await renderer.startRendering()).getChannelData(0)))
  } finally {
    void context.close()
  }
}
