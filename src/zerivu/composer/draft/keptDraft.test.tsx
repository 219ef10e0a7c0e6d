/*
 * Checks that an unsent question survives the end of a page and that a sent one isn't kept twice.
 * Each call of `openPage` plays a new page: module state is lost, while localStorage and the
 * database carry over. The tests write through one page and judge by what the next one reads into
 * `held`.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { randomId } from '@/core/randomId'
import type { ChatMessage } from '../../chat/messages'
import type { KeptDraft } from './keptDraft'

const part = { type: 'file' as const, mediaType: 'image/png', filename: 'a.png', url: 'data:image/png;base64,AA==' }
const files = [{ part, bytes: 1, label: 'عکس سؤال' }]
const empty: KeptDraft = { text: '', quote: null, scope: {}, scopeBook: 1, files: [] }
const draft: KeptDraft = { ...empty, text: 'چرا؟', scope: { chapter: { id: 'c', label: 'فصل ۱' } }, files }
let question: ChatMessage

/** Starts the app anew. What the page before it had in memory is gone. */
async function openPage() {
  // Without this the import would return the cached module, with its old `key`, `latest` and
  // `sending`.
  vi.resetModules()
  const { readDraft, ...page } = await import('./keptDraft')
  const { saveThreads } = await import('../../chat/threads')
  const { keepPhotos, dropSparePhotos } = await import('../../chat/session/keptPhotos')
  const save = () => saveThreads([{ id: 't', title: '', updatedAt: 1, messages: [question] }])
  // `readDraft` has to finish before `keepDraft` is used, because it claims the key without which
  // `store` does nothing.
  return { ...page, held: await readDraft(), save, keepPhotos: () => keepPhotos([question]), dropSparePhotos }
}

beforeEach(() => {
  localStorage.clear()
  // Only localStorage is cleared above, so a fresh id keeps photos stored for an earlier question
  // from being found for this one.
  question = { id: randomId(), role: 'user', parts: [part, { type: 'text', text: 'چرا؟' }] }
})

test.each([
  ['before anything is stored', false, false, draft],
  ['before the photos are stored', true, false, draft],
  ['when all is stored', true, true, null],
])('a question that is sent is in one place if the page dies %s', async (_, isSaved, hasPhotos, held) => {
  const page = await openPage()
  page.keepDraft(draft)
  // `keepDraft` doesn't wait for its database write, so this polls until a new page can read the
  // photo too.
  await vi.waitFor(async () => expect((await openPage()).held).toMatchObject(draft))
  // The promise never settles, which holds the page in the middle of sending: the empty draft
  // below is remembered but not stored.
  void page.keepDraftUntil(new Promise(() => {}), question.id)
  page.keepDraft(empty)
  if (isSaved) page.save()
  if (hasPhotos) await page.keepPhotos()
  const next = await openPage()
  if (held) expect(next.held).toMatchObject(held)
  else expect(next.held).toBeNull()
  next.keepDraft(empty)
  expect((await openPage()).held).toBeNull()
})

test('what is typed while a question is being stored is kept once that is done', async () => {
  const page = await openPage()
  page.keepDraft({ ...empty, text: 'چرا؟' })
  const stored = page.keepDraftUntil(Promise.resolve(), question.id)
  // Waits in `latest` and is stored only after the promise has resolved.
  page.keepDraft({ ...empty, text: 'و بعد' })
  await stored
  expect((await openPage()).held).toMatchObject({ text: 'و بعد', files: [] })
})

test('a question with its photo outlives a time in which the browser refuses localStorage', async () => {
  const page = await openPage()
  page.keepDraft(draft)
  await vi.waitFor(async () => expect((await openPage()).held).toMatchObject(draft))
  // The draft's words can't be read now, yet the cleanup must leave its photo in the database.
  vi.stubGlobal('localStorage', null)
  await (await openPage()).dropSparePhotos()
  vi.unstubAllGlobals()
  expect((await openPage()).held).toMatchObject(draft)
})
