// The student takes a device and presses what makes sense there. She acts on what she sees, as long as nothing shown
// contradicts what she knows: she leaves a screen alone that has not heard of the round in which she studies.
import type { Device } from './device'
import { createDiary } from './diary'
import type { World } from './world'

/** The button starts, pauses, resumes, or answers the question of a stopwatch, depending on what the screen shows. */
export type Press = 'pomodoro' | 'countdown' | 'stopwatch' | 'button' | 'end'

/** Until a device that she has just woken or opened shows something. */
const lookMs = 1500

export type Student = ReturnType<typeof createStudent>

export function createStudent(world: World) {
  const diary = createDiary()
  /** The rounds that she has stopped on a device without a network. They run on elsewhere. */
  const stoppedUnheard = new Set<string>()

  /** Presses something after which she studies, if the timer then runs. */
  async function study({ name, app }: Device, press: () => Promise<unknown>) {
    const from = world.now
    await press()
    const { timer } = app!.useStudyStore.getState()
    if (timer.phase === 'focus' && timer.status === 'running') diary.start(from, name, timer)
  }

  function pressTimer(device: Device, press: Press, tell: (does: string) => void): unknown {
    const { timer } = device
    const app = device.app!
    const last = diary.last(world.now)
    const isStudying = last?.to === null
    const isOn = timer.phase === 'focus' && timer.status !== 'idle'
    const isRunning = isOn && timer.status === 'running'
    const stop = () => {
      if (!isStudying) return
      last.to = world.now
      if (!device.isReachable) stoppedUnheard.add(last.round)
    }

    if (isStudying && last.device === device.name && !isRunning) {
      tell('finds that her round no longer runs, and stops')
      return stop()
    }
    if (last && isOn && last.round !== timer.sessionId) return tell('leaves that older round alone')
    if (press === 'end') {
      if (!isOn) return
      tell('ends the round')
      stop()
      return app.endRound()
    }
    if (isRunning) {
      const checkin = app.nextCheckin(timer)
      if (checkin && world.now >= checkin.dueAt && (isStudying || last?.isUnanswered)) {
        tell('answers that she is still there')
        return study(device, app.confirmCheckin)
      }
      tell(isStudying ? 'pauses' : 'pauses what she had stopped elsewhere')
      stop()
      return app.pauseTimer()
    }
    if (isStudying) return tell('leaves it alone, because she studies elsewhere')
    tell(isOn ? 'resumes' : 'starts')
    return study(device, async () => {
      if (timer.phase !== 'focus') {
        if (timer.status !== 'idle') await app.finishTimerPhase(false, false)
        await app.setTimerPhase('focus')
      }
      await app.startTimer()
    })
  }

  return {
    diary,
    stoppedUnheard,

    /** Ends what is still on. */
    finish(device: Device) {
      const last = diary.last(world.now)
      if (last?.to === null) last.to = world.now
      const { phase, status } = device.timer
      if (phase !== 'focus' || status === 'idle') return
      world.say(`${device.name} still has a round that is ${status}; she ends it`)
      return device.app!.endRound()
    },

    async press(device: Device, press: Press): Promise<unknown> {
      const { name, app, isAsleep, line } = device
      if (!app || isAsleep) {
        world.say(`${name}: she ${app ? 'wakes it' : 'opens the app'}`)
        device.wake()
        await device.open()
        return world.plan(lookMs, () => this.press(device, press))
      }
      const { timer } = device
      const minutes = (app.timerElapsedSeconds(timer) / 60).toFixed(1)
      const phase = timer.phase === 'focus' ? timer.mode : 'break'
      const shown = `${phase}, ${timer.status === 'idle' ? 'idle' : `${timer.status} at ${minutes} min`}`
      const tell = (does: string) => world.say(`${name} (${line}) shows a ${shown}; she ${does}`)
      if (press === 'button' || press === 'end') return pressTimer(device, press, tell)
      if (timer.status !== 'idle') return
      tell(`chooses the ${press}`)
      return app.setTimerMode(press)
    },
  }
}
