/*
 * Builds the app, serves the result from a local server and times it in a browser. The build and
 * its compression come before the server starts on that folder, and both the control and the pages
 * use the port it reports. The measures run one after the other, several times over, and their
 * figures are gathered by name and printed as a middle and a slowest value.
 */
import path from 'node:path'
import { chromium } from 'playwright-core'
import { createControl } from '../e2e/support/control'
import { startServer } from '../server/startServer'
import { measureAvatar } from './bench/avatar'
import { measureFrames } from './bench/frames'
import { measureLibrary } from './bench/library'
import { slowdown } from './bench/measuring'
import { measurePlanner } from './bench/planner'
import { measureReader } from './bench/reader'
import { measureRoom } from './bench/room'
import { measureScene } from './bench/scene'
import { measureStart } from './bench/start'
import { measureStudentStart } from './bench/studentStart'
import { measureStudyData } from './bench/studyData'
import { measureEarlyTaps, measureTaps } from './bench/taps'
import { measureTimer, measureWeakTimer } from './bench/timer'
import { measureTutor } from './bench/tutor'
import { measureWalk } from './bench/walk'
import { bin, ensureChromium, root, run } from './prepare.mjs'

const runs = Number(process.env.BENCH_RUNS ?? 3)

/** Each measure returns its figures by name. Name some on the command line to run only those. */
const measures = {
  start: measureStart,
  student: measureStudentStart,
  taps: measureTaps,
  early: measureEarlyTaps,
  frames: measureFrames,
  timer: measureTimer,
  weak: measureWeakTimer,
  data: measureStudyData,
  reader: measureReader,
  planner: measurePlanner,
  library: measureLibrary,
  tutor: measureTutor,
  scene: measureScene,
  avatar: measureAvatar,
  room: measureRoom,
  walk: measureWalk,
}
/**
 * With no names the list is empty and all measures run. The order stays that of the object above,
 * whatever the order of the names.
 */
const asked = process.argv.slice(2)

/**
 * The build empties this folder first, so BENCH_DIST must not point at one whose files are still
 * needed.
 */
const dist = process.env.BENCH_DIST ?? path.join(root, 'build/bench')
run(bin('vite'), ['build', '--outDir', dist, '--emptyOutDir', '--logLevel', 'error'])
run(process.execPath, ['scripts/compress.mjs', dist])
const server = await startServer({ port: 0, staticDir: dist, dataFile: null, control: true })
const control = createControl(server.port)
const browser = await chromium.launch({ executablePath: ensureChromium() })

console.log(`
Milliseconds with the processor slowed ${slowdown} times: the middle of ${runs} runs, and the slowest. Compare runs of one quiet
machine only. "ready" is when the app could show; the splash then fills its bar, which takes about a second more.
`)

try {
  for (const [key, measure] of Object.entries(measures)) {
    if (asked.length && !asked.includes(key)) continue
    const times = new Map<string, number[]>()
    for (let count = 0; count < runs; count++) {
      const context = await browser.newContext({
        baseURL: `http://app.localhost:${server.port}`,
        locale: 'fa-IR',
        timezoneId: 'Asia/Tehran',
        viewport: { width: 390, height: 844 },
        hasTouch: true,
        isMobile: true,
      })
      // One measure can return several figures. Each joins the list of its name, so after three
      // runs a name holds three times.
      for (const [name, time] of Object.entries(await measure({ browser, context, control, port: server.port }))) {
        times.set(name, [...(times.get(name) ?? []), time])
      }
      await context.close()
    }
    for (const [name, all] of times) {
      all.sort((one, other) => one - other)
      // After the sort, index runs >> 1 is the middle: 1 of 3 runs, or 2 of 4, the upper of the
      // two. This counts on each run returning the same names.
      const [middle, slowest] = [all[runs >> 1]!, all.at(-1)!].map(time => time.toFixed(0).padStart(6))
      console.log(`${middle} ${slowest}  ${name}`)
    }
  }
} finally {
  // Reached also when a measure throws, so that the browser and the server don't stay open.
  await browser.close()
  await server.close()
}
