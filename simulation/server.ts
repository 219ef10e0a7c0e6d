// The study area of the local API, with one student. It answers without HTTP, so that no real time passes.
import { areas } from '@server/areas'
import { createApiServer } from '@server/core/server'
import { studyArea } from '@server/study/area'
import { studyDays } from '@server/study/days'
import type { Round } from '@server/study/state'
import { Hono } from 'hono'

const api = createApiServer({ dataFile: null }, areas)
const routes = new Hono()
studyArea.routes!(routes, api)
const app = new Hono().route('/api/v1', routes)
// The app also reports what is none of the study area's business.
app.notFound(c => c.json({}))

export type Server = ReturnType<typeof openServer>

/** Opens the server for a new student. There is only one at a time. */
export function openServer(now: () => number) {
  Object.assign(api.clock, { now, iso: (at = now()) => new Date(at).toISOString() })
  api.state.accounts.length = 0
  const student = api.accounts.create('09120000099')
  api.signedIn = () => student
  return {
    api,
    student,
    answer: (path: string, init: RequestInit) => app.request(path, init),
    /** Returns the minutes of each day to which the server would come with these rounds. */
    minutesByDay(rounds: Record<string, Round>) {
      const days = studyDays({ ...student, study: { ...student.study, rounds } }, now())
      return Object.fromEntries(days.map(({ date, focus_seconds }) => [date, focus_seconds / 60]))
    },
  }
}
