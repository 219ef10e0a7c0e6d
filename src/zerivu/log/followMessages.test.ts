import { expect, test } from 'vitest'
import type { ChatMessage, ChatPart } from '../chat/messages'
import { followMessages, nothingFollowed } from './followMessages'

const message = (id: string, ...parts: ChatPart[]): ChatMessage => ({
  id,
  role: /^q\d/.test(id) ? 'user' : 'assistant',
  parts,
})
const quiz = (id: string): ChatPart => ({ type: 'data-quiz', data: { id } })
const old = ['q1', 'a1', 'q2', 'a2'].map(id => message(id))

/** Shows the lists one after another and returns where each leads. */
function moves(...lists: ChatMessage[][]) {
  let followed = nothingFollowed
  return lists.map(list => {
    followed = followMessages(followed, list)
    return followed.move?.to === undefined ? 'stays' : (followed.move.to ?? 'end')
  })
}

test.each<[string, ChatMessage[][], string[]]>([
  ['a new question', [old, [...old, message('q3')], [...old, message('q3'), message('a3')]], ['end', 'q3', 'stays']],
  ['the first question', [[], [message('q1')]], ['stays', 'q1']],
  ['another conversation', [old, ['q7', 'a7', 'q8', 'a8'].map(id => message(id))], ['end', 'end']],
  ['a new conversation', [old, []], ['end', 'end']],
  ['a saved question with its answer', [[message('q1'), message('a1')]], ['q1']],
  [
    'an answer that is repeated',
    [old, old.slice(0, 3), [...old.slice(0, 3), message('a3')]],
    ['end', 'stays', 'stays'],
  ],
  [
    'a quiz at the end of an answer',
    [old, [...old, message('q3'), message('a3')], [...old, message('q3'), message('a3', quiz('z'))]],
    ['end', 'q3', 'cards:a3'],
  ],
  [
    'the choice among the questions of a photo, which would be hidden under it',
    [
      old,
      [...old, message('q3'), message('a3')],
      [...old, message('q3'), message('a3', { type: 'data-pick', data: {} })],
    ],
    ['end', 'q3', 'cards:a3'],
  ],
  ['a quiz of the wrong answers', [old, [...old, message('quiz-z', quiz('z'))]], ['end', 'cards:quiz-z']],
])('%s', (_, lists, places) => {
  expect(moves(...lists)).toEqual(places)
})

test('only a question that was just asked enters', () => {
  const opened = followMessages(nothingFollowed, old)
  expect(opened.asked).toBeNull()
  const asked = followMessages(opened, [...old, message('q3')])
  expect(asked.asked).toBe('q3')
  // Nothing is to be done for each piece of the answer.
  const answering = followMessages(asked, [...old, message('q3'), message('a3')])
  expect(followMessages(answering, [...old, message('q3'), message('a3', { type: 'text', text: 'x' })])).toBe(answering)
})
