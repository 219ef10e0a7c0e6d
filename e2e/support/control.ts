import type { z } from 'zod'
import type { CatalogBook } from '@/library/data/libraryRecords'
import type { Call } from '../../server/core/callLog'
import type { faultSchema } from '../../server/core/faults'
import type { DuelPace } from '../../server/duel/state'
import type { StoredOccasion } from '../../server/occasions/area'
import type { AnswerScript } from '../../server/zerivu/answerScripts'

export type Control = ReturnType<typeof createControl>

/** What a test may do to the server behind the app's back. */
export function createControl(port: number) {
  async function call(method: string, path: string, body?: unknown) {
    const response = await fetch(`http://127.0.0.1:${port}/control/${path}`, {
      method,
      headers: { 'content-type': 'application/json' },
      body: body === undefined ? undefined : JSON.stringify(body),
    })
    if (!response.ok)
      throw new Error(`${method} /control/${path} answered ${response.status}: ${await response.text()}`)
    return response.json()
  }
  return {
    /** Back to the seed, without faults and with an empty log. */
    reset: () => call('POST', 'reset'),
    setClock: (now: string | number) => call('POST', 'clock', { now }),
    advanceClock: (seconds: number) => call('POST', 'clock', { advance: seconds }),
    addFault: (fault: z.input<typeof faultSchema>) => call('POST', 'faults', fault),
    clearFaults: () => call('DELETE', 'faults'),
    /** The calls that the server received, oldest first. */
    readLog: (filter: { path?: string; method?: string } = {}): Promise<Call[]> =>
      call('GET', `log?${new URLSearchParams(filter)}`),
    /** The last sign-in code sent to a number. */
    readCode: async (mobile: string): Promise<string> =>
      (await call('GET', `codes?${new URLSearchParams({ mobile })}`)).code,
    /** Charges the student for one question to the tutor. */
    askTutor: (mobile: string) => call('POST', `accounts/${mobile}/question`),
    /** Says what the tutor's next answer brings, at which pace, and where it breaks off. */
    scriptAnswer: (script: AnswerScript) => call('POST', 'zerivu/script', script),
    /** Merges into the account's state by area, as {economy: {free: 20}}. */
    changeAccount: (mobile: string, state: Record<string, Record<string, unknown>>) =>
      call('PATCH', `accounts/${mobile}`, state),
    /** Replaces the occasion with the seeded one and the given fields, or with none. */
    setOccasion: (fields: Partial<StoredOccasion> | null) =>
      fields ? call('PATCH', 'occasion', fields) : call('DELETE', 'occasion'),
    setBookStatus: (ref: string, status: CatalogBook['status'], note?: string) =>
      call('PATCH', `library/books/${ref}`, { status, status_note: note }),
    /** Gives the file a new version, so that saved copies of it are stale. */
    renewFile: (resourceId: string): Promise<{ version_id: string }> =>
      call('PATCH', `library/resources/${resourceId}`, {}),
    /** Changes which versions of the app there are: web, native, store, and the bundle for Android. */
    release: (releases: Record<string, object | null>) => call('PATCH', 'updates', releases),
    /** Says how many seconds the writing of a duel's questions takes, and a simulated opponent's turn. */
    setDuelPace: (pace: Partial<DuelPace>) => call('PATCH', 'duels', pace),
    /** Changes how many simulated students there are in the study room. */
    setCrowdSize: (size: number) => call('POST', 'crowd', { size }),
    /** Adds the book of 300 pages and some 40 MB to the catalogue. */
    addLargeBook: (): Promise<CatalogBook> => call('POST', 'library/large-book'),
  }
}
