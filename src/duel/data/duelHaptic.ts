import { vibrate } from '@/ui/device/vibrate'

/** Milliseconds of vibration and pause in turn. */
const patterns = {
  question: [14],
  tick: [16],
  tickHard: [34],
  timeout: [70, 50, 70],
  turnOver: [24, 60, 24],
  win: [30, 50, 30, 50, 160],
  lose: [220],
  draw: [40, 80, 40],
  afarin: [18, 40, 18, 40, 18, 90, 60],
}

export const duelHaptic = (name: keyof typeof patterns) => vibrate(patterns[name])
