import { canReadStored, readText } from '@/core/storage/localStore'
import { openPhotoQuestions } from '../lostQuestion'
import { type ChatMessage, photosOf } from '../messages'
import { openPhotoQuestion } from '../photoQuestion'
import { readThreads } from '../threads'
import { callTutorDatabase } from '../tutorDatabase'

// Conversations are saved without their photos, which are too large for localStorage. But a phone may end the app at any
// moment, and a question that is paid for can only be asked again with its photos. So they are kept until it is answered.

/** Resolves when the photos of the question that is being asked are stored. */
export async function keepPhotos(messages: readonly ChatMessage[]) {
  const question = openPhotoQuestion(messages)
  const photos = question ? photosOf(question) : []
  if (question && photos.length) await callTutorDatabase(database => database.put('questions', photos, question.id))
}

export const readKeptPhotos = (messageId: string) => callTutorDatabase(database => database.get('questions', messageId))

/** Removes the photos that no saved conversation needs any more, and those of drafts that are gone. */
export const dropSparePhotos = () =>
  callTutorDatabase(async database => {
    if (!canReadStored()) return
    const [ids, keys] = await Promise.all([database.getAllKeys('questions'), database.getAllKeys('drafts')])
    const open = new Set(readThreads().flatMap(({ messages }) => openPhotoQuestions(messages).map(({ id }) => id)))
    // Another window may be about to save its question. Until then the question's draft names it.
    const drafts = keys.flatMap(key => readText(key) ?? [])
    const isSpare = (id: string) => !open.has(id) && !drafts.some(draft => draft.includes(id))
    await Promise.all([
      ...ids.filter(isSpare).map(id => database.delete('questions', id)),
      ...keys.filter(key => readText(key) === null).map(key => database.delete('drafts', key)),
    ])
  })
