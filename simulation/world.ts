// One clock for the server and all devices. Time stands still while a job runs, and leaps to the next one when nothing is
// left to do. So hours take milliseconds, and a seed leads to the same day on every machine.
import type { Random } from '@server/core/random'
import { tehranOffsetMs } from '@/core/time/tehranDays'

export interface Job {
  at: number
  run: () => unknown
  /** The device that has to be awake for it, or null for the server and the student. */
  device: { isAsleep: boolean } | null
}

// The fake databases take each of their steps with `setImmediate`. Counting the steps tells when they are at rest.
const { setImmediate: runSoon } = globalThis
let steps = 0
globalThis.setImmediate = ((step: () => void) => {
  steps++
  return runSoon(() => {
    steps--
    step()
  })
}) as typeof setImmediate

async function untilIdle() {
  for (let idle = 0; idle < 2; idle = steps ? 0 : idle + 1) await new Promise<void>(resolve => runSoon(resolve))
}

export type World = ReturnType<typeof createWorld>

export function createWorld(startsAt: number, random: Random) {
  const jobs = new Set<Job>()
  const world = {
    now: startsAt,
    random,
    /** What has happened, in plain words. */
    story: [] as string[],
    errors: [] as unknown[],

    say(text: string) {
      world.story.push(`${new Date(world.now + tehranOffsetMs).toISOString().slice(11, 19)}  ${text}`)
    },

    plan(inMs: number, run: Job['run'], device: Job['device'] = null): Job {
      const job = { at: world.now + inMs, run, device }
      jobs.add(job)
      return job
    },

    cancel: (job: Job) => void jobs.delete(job),

    cancelAllOf(device: Job['device']) {
      for (const job of jobs) if (job.device === device) jobs.delete(job)
    },

    async pass(ms: number) {
      const end = world.now + ms
      for (;;) {
        let next: Job | undefined
        for (const job of jobs) if (!job.device?.isAsleep && job.at < (next?.at ?? end)) next = job
        if (!next) break
        jobs.delete(next)
        // What came due while its device slept runs late.
        world.now = Math.max(world.now, next.at)
        await world.run(next.run)
      }
      world.now = end
    },

    /** Runs a job, which may wait for what only comes later, until nothing more happens without time passing. */
    async run(job: Job['run']) {
      const note = (error: unknown) => void world.errors.push(error)
      try {
        Promise.resolve(job()).catch(note)
      } catch (error) {
        note(error)
      }
      await untilIdle()
    },
  }
  return world
}
