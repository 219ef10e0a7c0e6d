import { clamp } from '@/core/clamp'

export const peakCount = 48

const metadataWaitMs = 3000

/** Returns 0 if the duration can't be read. Recorded WebM usually has none. */
export function readDurationMs(recording: Blob) {
  return new Promise<number>(resolve => {
    const url = URL.createObjectURL(recording)
    const player = new Audio()
    const finish = () => {
      resolve(Number.isFinite(player.duration) ? Math.round(player.duration * 1000) : 0)
      clearTimeout(timer)
      URL.revokeObjectURL(url)
    }
    // Some browsers load nothing for a player that no tap has started, and report no error either.
    const timer = setTimeout(finish, metadataWaitMs)
    player.onloadedmetadata = finish
    player.onerror = finish
    player.preload = 'metadata'
    player.src = url
  })
}

/** Returns the loudness of equal stretches of the sound, as shares of the loudest one. */
export function peaksOf(samples: Float32Array) {
  const loudness = Array.from({ length: peakCount }, (_, index) => {
    const stretch = samples.subarray((index * samples.length) / peakCount, ((index + 1) * samples.length) / peakCount)
    let sum = 0
    for (let at = 0; at < stretch.length; at++) sum += stretch[at]! ** 2
    return Math.sqrt(sum / (stretch.length || 1))
  })
  const loudest = Math.max(...loudness) || 1
  return loudness.map(value => Math.round(clamp(value / loudest, 0.05, 1) * 100) / 100)
}

/** Returns no peaks if the recording can't be decoded. */
export async function readPeaks(recording: Blob) {
  try {
    // The sound is resampled to the context's rate. A low one keeps ten minutes at 19 MB instead of 115.
    const sound = await new OfflineAudioContext(1, 1, 8000).decodeAudioData(await recording.arrayBuffer())
    return peaksOf(sound.getChannelData(0))
  } catch {
    return []
  }
}
