import { Refusal } from '../core/refusal'

/** Quieter than this is silence. A full sample is 32768. */
const silence = 500

/**
 * Speech can't be recognised here. The recording is checked as a real server would need it, 16 kHz, mono, 16 bits, and
 * is answered with a text that is plainly a sample, or with an empty one for silence.
 */
export function hearVoiceAnswer(audio: string) {
  const file = Buffer.from(audio, 'base64')
  const isWave =
    file.length > 44 && file.toString('latin1', 0, 4) === 'RIFF' && file.toString('latin1', 8, 16) === 'WAVEfmt '
  const format = isWave && [file.readUInt16LE(20), file.readUInt16LE(22), file.readUInt32LE(24), file.readUInt16LE(34)]
  if (String(format) !== '1,1,16000,16' || file.readUInt32LE(40) !== file.length - 44) {
    throw new Refusal(422, 'INVALID_AUDIO')
  }
  let loudest = 0
  for (let at = 44; at + 1 < file.length; at += 2) loudest = Math.max(loudest, Math.abs(file.readInt16LE(at)))
  const seconds = ((file.length - 44) / 32_000).toFixed(1)
  return loudest < silence ? '' : `نمونهٔ نوشتهٔ صدا: ${seconds} ثانیه شنیده شد.`
}
