/*
 * Drives the library's API as a student would: browsing the catalogue, paying for handouts,
 * redeeming codes, keeping a shelf, and reading or adding files. The earlier tests each open a
 * test API of their own. The later ones share one real server, started before all tests and closed
 * after them, so what they change through its control routes can reach the tests that follow. Many
 * expected numbers, ids and slugs are tied to the sample data and change with it.
 */
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { toBookRecords } from '@/library/data/bookRecords'
import { catalogListSchema, handoutListSchema, ownUploadResultSchema } from '@/library/data/libraryRecords'
import { triedMobile } from '../auth/students'
import { branches, grades } from '../onboarding/catalog'
import { type RunningServer, startServer } from '../startServer'
import { newMobile, openTestApi } from '../testClient'
import { catalog } from './catalog'
import { extras } from './extras'

async function student(mobile = triedMobile) {
  const api = openTestApi()
  const { call, signIn, tokens } = api.client()
  await signIn(mobile)
  return { ...api, call, tokens }
}

test('a new student of every grade but one, whatever their major, finds books', () => {
  const allMajors = branches.flatMap(({ majors, fields }) => [
    ...majors,
    ...fields.flatMap(({ groups }) => groups.flatMap(group => group.majors)),
  ])
  // A grade lands here as soon as one of its majors finds no book; a placement with a null
  // `major_id` counts for every major. For a grade that needs no major, `{ id: null }` makes the
  // check run once, and then just placements without a major count.
  const empty = grades.filter(grade =>
    (grade.requires_major ? allMajors : [{ id: null }]).some(
      major =>
        !catalog.some(book =>
          book.placements.some(place => place.grade_id === grade.id && [null, major.id].includes(place.major_id)),
        ),
    ),
  )
  expect(empty.map(({ number }) => number)).toEqual([1])
})

test('the catalogue is what the app reads, with every kind of book and file', async () => {
  const { call } = await student()
  const { body } = await call('GET', 'library/books')
  const { books } = catalogListSchema.parse(body)
  // The parsed books are compared with the raw answer, so a field that the schema dropped or
  // converted would show up here.
  expect(books).toEqual(body.books)
  expect(toBookRecords(books)).toHaveLength(catalog.length)

  const files = books.flatMap(book => book.resources)
  expect(files.every(file => file.version_id?.startsWith('catalog:'))).toBe(true)
  expect(new Set(files.map(({ format }) => format)).size).toBe(6)
  expect(new Set(books.map(({ status }) => status)).size).toBe(3)
  const main = books.find(({ slug }) => slug === 'bio-11')!
  expect(main.resources[0]).toMatchObject({ printed_page_start: 5, member_book: null })
  const collection = books.find(({ slug }) => slug === main.collections[0])!
  expect(collection.volumes).toContain(main.volumes[0])
  // Every lesson stands on pages of its own.
  const lessons = main.topics.filter(topic => topic.parent_id)
  for (const [index, { page_start, page_end }] of lessons.entries()) {
    expect(page_end).toBeGreaterThanOrEqual(page_start!)
    // The first lesson has none before it and is held against 4, so it may start on page 5 at the
    // earliest, in line with the `printed_page_start` of 5. A lesson that starts on the page where
    // the last one ended fails.
    expect(page_start).toBeGreaterThan(lessons[index - 1]?.page_end ?? 4)
  }
  expect((await call('GET', `library/books/${main.id}`)).body).toEqual(main)
  expect((await call('GET', 'library/books/none')).status).toBe(404)
})

test('a handout is paid for once, and not without the means', async () => {
  const { call, control } = await student()
  const [id, other] = extras.filter(extra => extra.price).map(extra => extra.id)
  const setFree = (free: number) =>
    control('PATCH', `accounts/${triedMobile}`, { economy: { free, reserve: 0, gifts: [] } })
  // Gives undefined when the handout isn't in the list, so expecting true or false also proves
  // that it is listed.
  const isLocked = async () =>
    handoutListSchema
      .parse((await call('GET', 'library/handouts')).body)
      .handouts.find(({ resource }) => resource.id === id)?.resource.locked
  const total = async () => (await call('GET', 'velmor/wallet')).body.total

  // One short of the price of 30: the unlock tells what is needed, takes nothing, and the link
  // stays closed with 403.
  await setFree(29)
  expect((await call('POST', `library/resources/${id}/unlock`)).body).toEqual({
    status: 'velmor_out',
    spent: 0,
    needed: 30,
  })
  expect([await total(), await isLocked()]).toEqual([29, true])
  expect((await call('GET', `library/resources/${id}/link`)).status).toBe(403)
  await setFree(50)
  expect((await call('POST', `library/resources/${id}/unlock`)).body).toMatchObject({ status: 'unlocked', spent: 30 })
  // Unlocking again succeeds without a charge: 50 less 30 leaves 20, and it is still 20 after this
  // call. That is too little for the other handout.
  expect((await call('POST', `library/resources/${id}/unlock`)).body).toMatchObject({ status: 'unlocked', spent: 0 })
  expect([await total(), await isLocked()]).toEqual([20, false])
  expect((await call('POST', `library/resources/${other}/unlock`)).body.status).toBe('velmor_out')
})

test('a code opens its own handout for one student', async () => {
  const { client } = openTestApi()
  const [first, second] = [client(), client()]
  await first.signIn(triedMobile)
  await second.signIn(newMobile)
  const redeem = (who: typeof first, handout: number, code: string) =>
    who.call('POST', `library/resources/bio-11-handout-${handout}/redeem`, { code })
  // The code is tried on the wrong handout first. That refusal must not use it up, or the loop
  // below would fail.
  expect((await redeem(first, 5, 'ASAB-7K2M')).body.detail).toMatch(/این کد/)
  // Small letters and a space at the end are accepted, and the same student may redeem the code
  // twice.
  for (let i = 0; i < 2; i++)
    expect((await redeem(first, 1, 'asab-7k2m ')).body).toMatchObject({ status: 'unlocked', spent: 0 })
  expect(await redeem(second, 1, 'ASAB-7K2M')).toMatchObject({
    status: 422,
    body: { detail: expect.stringMatching(/قبلاً/) },
  })
})

test('the shelf is an ordered set', async () => {
  const { call } = await student(newMobile)
  const shelf = async (method: 'PUT' | 'DELETE', ref: string) =>
    (await call(method, `library/books/${ref}/shelf`)).body.book_refs
  expect((await call('GET', 'library/shelf')).body).toEqual({ book_refs: [] })
  await shelf('PUT', 'math-11')
  await shelf('PUT', 'bio-11')
  // 1103 is the id of `math-11`. Adding the book again by its id neither doubles it nor moves it
  // to the end, and the shelf still answers with slugs.
  expect(await shelf('PUT', '1103')).toEqual(['math-11', 'bio-11'])
  expect(await shelf('DELETE', 'words')).toEqual(['math-11', 'bio-11'])
  expect(await shelf('DELETE', 'math-11')).toEqual(['bio-11'])
  expect((await call('PUT', 'library/books/none/shelf')).status).toBe(404)
})

/** Files go over a real connection: it is there that they stall, break and come in parts. */
let server: RunningServer
const data = mkdtempSync(path.join(tmpdir(), 'library-'))
const codes: string[] = []
// Port 0 lets the system choose a free port, so addresses must be built from `server.url`.
// Standing at the top level, this runs before the first test of the file.
beforeAll(async () => {
  const log = (line: string) => codes.push(line)
  server = await startServer({ port: 0, staticDir: data, dataFile: null, control: true, log })
})
afterAll(async () => {
  await server.close()
  rmSync(data, { recursive: true })
})

/**
 * Signs in over HTTP in steps that build on each other: the start gives a `flow_id`, a control
 * route tells the code for the mobile, and both together are traded for the access token.
 */
async function nativeStudent() {
  const post = async (route: string, body: object) => {
    const headers = { 'content-type': 'application/json' }
    return (await fetch(`${server.url}${route}`, { method: 'POST', headers, body: JSON.stringify(body) })).json()
  }
  const { flow_id } = await post('/api/v1/auth/login/start', { mobile: triedMobile, client_kind: 'native' })
  const { code } = await (await fetch(`${server.url}/control/codes?mobile=${triedMobile}`)).json()
  const { access_token } = await post('/api/v1/auth/login/otp/verify', { flow_id, code })
  const headers = { authorization: `Bearer ${access_token}` }
  // `init` is spread last, so headers given in it would replace the authorization instead of
  // joining it.
  return (route: string, init: RequestInit = {}) => fetch(`${server.url}/api/v1/library/${route}`, { headers, ...init })
}

test('a file comes whole, in parts by its link, and may be made to stall', async () => {
  const call = await nativeStudent()
  const pdf = readFileSync(path.join(import.meta.dirname, 'files/bio-11.pdf'))
  const answer = await call('resources/bio-11-pdf/file')
  expect(Buffer.from(await answer.arrayBuffer()).equals(pdf)).toBe(true)
  expect(Object.fromEntries(answer.headers)).toMatchObject({
    'content-length': String(pdf.length),
    'content-type': 'application/pdf',
    'x-resource-version': expect.stringMatching(/^catalog:/),
    'x-resource-pages': expect.stringMatching(/^\d+$/),
  })

  const { url } = await (await call('resources/bio-11-impulse/link')).json()
  // A range counts both its ends, so 10 to 19 is ten bytes. The link is fetched without an
  // authorization header.
  const part = await fetch(server.url + url, { headers: { range: 'bytes=10-19' } })
  expect([part.status, (await part.arrayBuffer()).byteLength]).toEqual([206, 10])
  // A link holds for its own file: with another file's name put in, it is refused.
  expect((await fetch(server.url + url.replace('impulse', 'exam'))).status).toBe(403)

  const control = (route: string, method: string, body: object) =>
    fetch(`${server.url}/control/${route}`, {
      method,
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify(body),
    })
  await control(`accounts/${triedMobile}`, 'PATCH', { library: { stall_after: 1000 } })
  const reader = (await call('resources/bio-11-pdf/file')).body!.getReader()
  expect((await reader.read()).value).toHaveLength(1000)
  // After 1000 bytes the answer neither ends nor fails, it just stops coming. The next read
  // therefore stays pending, and the timer wins the race after 200 ms.
  const silence = new Promise(resolve => setTimeout(resolve, 200, 'silence'))
  expect(await Promise.race([reader.read(), silence])).toBe('silence')
  await reader.cancel()
  // The link that gave 206 above is refused once the clock has moved on, so this step must come
  // after the last successful use of it.
  await control('clock', 'POST', { advance: 3601 })
  expect((await fetch(server.url + url)).status).toBe(403)
})

test("a student's own file is theirs alone, within the allowance", async () => {
  const call = await nativeStudent()
  const upload = (name: string, content: string) => {
    const body = new FormData()
    body.append('title', 'جزوهٔ من')
    body.append('file', new File([content], name))
    return call('books/bio-11/notes', { method: 'POST', body })
  }
  const { resource, quota } = ownUploadResultSchema.parse(
    await (await upload('a.pdf', '%PDF-1.4 /Type /Page /Type /Pages')).json(),
  )
  // `/Type /Page` counts as a page and `/Type /Pages` doesn't, which makes one. The content is 33
  // characters of one byte each, hence `used_bytes` below.
  expect(resource).toMatchObject({
    own: true,
    format: 'pdf',
    page_count: 1,
    version_id: expect.stringMatching(/^own:/),
  })
  expect(quota).toMatchObject({ used_count: 1, used_bytes: 33 })
  expect((await (await upload('a.exe', 'MZ')).json()).detail).toMatch(/PDF/)
  expect((await (await upload('a.pdf', `%PDF-1.4${' /Type /Page'.repeat(61)}`)).json()).detail).toMatch(/صفحه/)

  const books = async () =>
    (await (await call('books/bio-11')).json()).resources.filter((file: { own: boolean }) => file.own)
  // Still one: neither of the refused uploads left a file behind.
  expect(await books()).toHaveLength(1)
  await call(`resources/${resource.id}`, { method: 'DELETE' })
  expect(await books()).toHaveLength(0)
  expect((await call('resources/bio-11-pdf', { method: 'DELETE' })).status).toBe(404)
})

test('a cover lasts by its version, and comes in the width that is asked for', async () => {
  const cover = (slug: string, query = '') => fetch(`${server.url}/api/v1/library/books/${slug}/cover${query}`)
  const version = catalog.find(({ slug }) => slug === 'bio-11')?.cover_version
  const [small, large] = [await cover('bio-11', `?v=${version}&w=240&try=1`), await cover('bio-11')]
  expect(small.headers.get('cache-control')).toMatch(/immutable/)
  // The width is checked by weight alone: the cover at `w=240` must take fewer bytes than the one
  // sent without a width.
  expect((await small.arrayBuffer()).byteLength).toBeLessThan((await large.arrayBuffer()).byteLength)
  expect((await cover('words')).status).toBe(404)
})
