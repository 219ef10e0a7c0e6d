import { runWhenIdle } from '@/core/time/idle'

type SoundName =
  'chime' | 'bell' | 'soft' | 'digital' | 'cue-start' | 'cue-pause' | 'quiz-correct' | 'quiz-partial' | 'quiz-wrong'

const restAfterMs = 4000

let context: AudioContext | null | undefined
const sounds = new Map<SoundName, Promise<AudioBuffer | null>>()
let playing = 0
let restTimer: ReturnType<typeof setTimeout> | undefined

/** One audio output for all sounds; null where the platform has none. */
function output() {
  if (context === undefined) {
    try {
      context = new AudioContext()
    } catch {
      context = null
    }
  }
  return context
}

async function fetchSound(name: SoundName) {
  const audio = output()
  if (!audio) return null
  try {
    const answer = await fetch(`/sounds/${name}.mp3`)
    return await audio.decodeAudioData(await answer.arrayBuffer())
  } catch {
    return null
  }
}

/** Each file is fetched once; one that failed stays silent. */
function loadSound(name: SoundName) {
  let sound = sounds.get(name)
  if (!sound) {
    sound = fetchSound(name)
    sounds.set(name, sound)
  }
  return sound
}

async function wake(audio: AudioContext) {
  if (audio.state === 'suspended') await audio.resume().catch(() => {})
}

function restIfSilent() {
  if (playing === 0 && context?.state === 'running') context.suspend().catch(() => {})
}

function restLater() {
  clearTimeout(restTimer)
  if (playing === 0) restTimer = setTimeout(restIfSilent, restAfterMs)
}

export function preloadSounds(names: SoundName[]) {
  const audio = output()
  if (!audio) return
  void wake(audio)
  for (const name of names) void loadSound(name)
  restLater()
}

/** Resolves when the sound has started, or could not start. */
export async function playSound(name: SoundName, gain = 1) {
  const audio = output()
  const sound = await loadSound(name)
  if (!audio || !sound) return
  clearTimeout(restTimer)
  await wake(audio)
  try {
    const source = new AudioBufferSourceNode(audio, { buffer: sound })
    const volume = new GainNode(audio, { gain })
    source.connect(volume).connect(audio.destination)
    source.onended = () => {
      playing = Math.max(0, playing - 1)
      volume.disconnect()
      restLater()
    }
    source.start()
    playing++
  } catch {
    restLater()
  }
}

runWhenIdle(restIfSilent, { maxWaitMs: 20_000 })
