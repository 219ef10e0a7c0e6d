/*
 * Checks for how long openPhotoQuestion goes on naming a question whose photos were dropped. Each
 * row is a whole conversation that begins with the same photo question, and its flag tells whether
 * those photos are still needed at the end.
 */
import { expect, test } from 'vitest'
import type { ChatMessage, ChatPart } from './messages'
import { openPhotoQuestion } from './photoQuestion'

const text: ChatPart = { type: 'text', text: 'متن' }
const asked = (id: string, metadata = {}): ChatMessage => ({ id, role: 'user', parts: [text], metadata })
const photo = asked('photo', { droppedPhotos: 1 })
const answer = (...parts: ChatPart[]): ChatMessage => ({ id: 'answer', role: 'assistant', parts })
/**
 * A card that asks back is no answer, so the search for the photo question passes over it to the
 * message before.
 */
const clarify = answer({ type: 'data-clarify', data: {} })

test.each<[string, ChatMessage[], boolean]>([
  ['it is answered', [photo, answer(text)], false],
  ['only a part of its answer came', [asked('photo', { droppedPhotos: 1, unanswered: true }), answer(text)], true],
  ['there is too little velmor for it', [photo, answer({ type: 'data-velmor-out', data: {} })], true],
  ['the tutor asks back', [photo, clarify], true],
  ['the student has told what was meant', [photo, clarify, asked('reply', { unanswered: true })], true],
  ['that is answered', [photo, clarify, asked('reply'), answer(text)], false],
  ['the next question waits', [photo, answer(text), asked('next', { unanswered: true })], false],
])('when %s, the photos of a question are still needed: %#', (_, messages, isNeeded) => {
  expect(openPhotoQuestion(messages)?.id).toBe(isNeeded ? 'photo' : undefined)
})
