import { readText, removeStored, writeText } from '@/core/storage/localStore'
import { playSound, preloadSounds } from '@/ui/device/sounds'
import { vibrate } from '@/ui/device/vibrate'
import type { QuizVerdict } from './quizVerdict'

const offKey = 'velmor.quiz-sound.off'

const feedback = {
  ok: { sound: 'quiz-correct', gain: 0.6, vibration: [22, 70, 22] },
  part: { sound: 'quiz-partial', gain: 0.5, vibration: 28 },
  no: { sound: 'quiz-wrong', gain: 0.55, vibration: 90 },
} as const

/** The student's switch for the sounds of quizzes, of a duel's prize and of a finished task. */
export const isQuizSoundOn = () => readText(offKey) !== '1'

export function setQuizSoundOn(on: boolean) {
  if (on) removeStored(offKey)
  else writeText(offKey, '1')
}

/** To be called while the student taps an answer: browsers open the audio output only then. */
export function preloadQuizSounds() {
  if (isQuizSoundOn()) preloadSounds(['quiz-correct', 'quiz-partial', 'quiz-wrong'])
}

export function playQuizFeedback(verdict: QuizVerdict | null) {
  if (!verdict) return
  const { sound, gain, vibration } = feedback[verdict]
  vibrate(typeof vibration === 'number' ? vibration : [...vibration])
  if (isQuizSoundOn()) void playSound(sound, gain)
}
