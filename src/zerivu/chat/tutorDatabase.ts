import type { DBSchema, IDBPDatabase } from 'idb'
import { registerWipeHook } from '@/core/owner/wipe'
import { sharedDatabase } from '@/core/storage/sharedDatabase'
import { wait } from '@/core/time/wait'
import type { PhotoAttachment } from '../composer/photos'
import type { ChatFilePart } from './messages'

interface TutorSchema extends DBSchema {
  /** The photos of questions without an answer, by the id of their message. */
  questions: { key: string; value: ChatFilePart[] }
  /** The photos of questions that aren't sent yet, by the key of their words in localStorage. */
  drafts: { key: string; value: PhotoAttachment[] }
}

const { attempt } = sharedDatabase<TutorSchema>('velmor-tutor', {
  version: 1,
  upgrade(database) {
    for (const name of ['questions', 'drafts'] as const) {
      if (!database.objectStoreNames.contains(name)) database.createObjectStore(name)
    }
  },
})

/** A question must not wait for ever on a device whose database has stopped answering. */
const longestWaitMs = 5000

let isWiped = false
registerWipeHook(scopes => {
  isWiped ||= scopes.has('settings')
})

/** Returns the work's result, or null if the database fails, doesn't answer in time, or was wiped. */
export async function callTutorDatabase<Result>(work: (database: IDBPDatabase<TutorSchema>) => Promise<Result>) {
  if (isWiped) return null
  return Promise.race([attempt(work), wait(longestWaitMs).then(() => null)])
}
