import { z } from 'zod'
import { lockForPage } from '@/core/lock/pageLock'
import { randomId } from '@/core/randomId'
import { readStored, removeStored, storedKeys, writeStored } from '@/core/storage/localStore'
import { messageText } from '../../chat/messages'
import { questionScopeSchema, readerQuoteSchema } from '../../chat/questionContext'
import { readKeptPhotos } from '../../chat/session/keptPhotos'
import { readThreads } from '../../chat/threads'
import { callTutorDatabase } from '../../chat/tutorDatabase'
import { hasContent } from '../composerRules'
import type { PhotoAttachment } from '../photos'

// A question that isn't sent yet outlives the page. Its words are in localStorage, because a closing page doesn't finish
// its database writes. Photos are too large for that, so they are in the database from the moment they are picked.

const prefix = 'study-ai-draft:'

const draftSchema = z.object({
  text: z.string(),
  /** What of it the student wrote herself, if the rest is a prepared text that she left alone. */
  own: z.string().optional().catch(undefined),
  quote: readerQuoteSchema.nullable().catch(null),
  scope: questionScopeSchema.catch({}),
  scopeBook: z.number().nullable().catch(null),
  photos: z.number().catch(0),
  changedAt: z.number().catch(0),
  /** The id of the message that was made of it. */
  sentAs: z.string().optional().catch(undefined),
})

export interface KeptDraft extends Pick<z.infer<typeof draftSchema>, 'text' | 'own' | 'quote' | 'scope' | 'scopeBook'> {
  files: PhotoAttachment[]
}

const readWords = (key: string) => readStored(key, draftSchema)

let key: string | null = null
/** What the composer holds now. */
let latest: KeptDraft | null = null
let storedFiles: PhotoAttachment[] = []
let hasStoredFiles = false
/** Set while a question that was sent has yet to be stored. */
let sending: Promise<unknown> | null = null

/** Returns what the composer held when the app was closed, or null. */
export async function readDraft(): Promise<KeptDraft | null> {
  key ??= await claimKey()
  const ownKey = key
  const words = readWords(ownKey)
  hasStoredFiles = Boolean(words?.photos)
  if (!words || (await isSent(words))) return null
  storedFiles = (hasStoredFiles && (await callTutorDatabase(database => database.get('drafts', ownKey)))) || []
  return { ...words, files: storedFiles }
}

/** The page may have ended after the question was stored, and before its draft was removed. */
async function isSent({ sentAs, text, photos }: z.infer<typeof draftSchema>) {
  if (!sentAs) return false
  const question = readThreads()
    .flatMap(({ messages }) => messages)
    .find(({ id }) => id === sentAs)
  // A suggestion is sent with the composer's photos, but what was typed stays there.
  const hasWords = question && (!text.trim() || messageText(question) === text.trim())
  return hasWords && (photos === 0 || Boolean(await readKeptPhotos(sentAs)))
}

/** Each window has a draft of its own, so that none overwrites what is being typed in another one. */
async function claimKey() {
  const left = storedKeys(prefix).sort((a, b) => (readWords(b)?.changedAt ?? 0) - (readWords(a)?.changedAt ?? 0))
  for (const one of left) if (await lockForPage(one)) return one
  const own = prefix + randomId()
  await lockForPage(own)
  return own
}

export function keepDraft(draft: KeptDraft) {
  latest = draft
  if (!sending) store(draft)
}

/** Leaves the draft as it is until the question that was made of it is stored, although the composer is empty by then. */
export async function keepDraftUntil(stored: Promise<unknown>, sentAs: string) {
  const words = key && readWords(key)
  if (words) writeStored(key!, { ...words, sentAs })
  sending = stored
  await stored
  if (sending !== stored) return
  sending = null
  if (latest) store(latest)
}

function store({ files, ...words }: KeptDraft) {
  const ownKey = key
  if (!ownKey) return
  if (hasContent({ ...words, files })) {
    writeStored(ownKey, { ...words, photos: files.length, changedAt: Date.now() })
  } else removeStored(ownKey)
  if (files === storedFiles || (!files.length && !hasStoredFiles)) return
  storedFiles = files
  hasStoredFiles = files.length > 0
  void callTutorDatabase<unknown>(database =>
    files.length ? database.put('drafts', files, ownKey) : database.delete('drafts', ownKey),
  )
}
