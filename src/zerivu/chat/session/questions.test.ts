import { expect, test } from 'vitest'
import { makeQuestion, repeatedContext, type ZerivuSendInput } from './questions'
import { chatRequestBody } from './requestBody'

const part = { type: 'file' as const, mediaType: 'image/png', filename: 'a.png', url: 'data:,' }
const photos = [{ part, bytes: 1, label: '' }]
const quote = { text: 'بار', page: 4 }
const boxOf = (more: object) => ({ files: [], quote: null, scope: { page: 3 }, clear: () => {}, ...more })
const ask = (input: ZerivuSendInput, box = {}) =>
  makeQuestion(input, { box: boxOf(box), bookLabel: 'فیزیک', speed: 'fast' })

test.each<[string, object, string | null]>([
  [' چی؟ ', {}, 'چی؟'],
  [' ', {}, null],
  [' ', { quote }, 'این بخش رو برام ساده توضیح بده.'],
  [' ', { files: photos }, ''],
  [' ', { files: photos, quote }, 'این بخش رو برام ساده توضیح بده.'],
])('%j with the box %j asks %j', (text, box, asked) => {
  const question = ask({ text }, box)
  expect(question?.message.parts.at(-1) ?? null).toEqual(asked === null ? null : { type: 'text', text: asked })
})

test('a reply leaves alone what is in the composer', () => {
  const scope = { chapter: { id: 'c', label: 'یک' } }
  const { message, turn } = ask({ text: 'سؤال ۱', reply: true, scope, pick: ['۱'] }, { files: photos, quote })!
  expect(message.parts).toEqual([{ type: 'text', text: 'سؤال ۱' }])
  expect(message.metadata).toEqual({
    chapter: 'یک',
    chapterId: 'c',
    pick: ['۱'],
    requestId: turn.requestId,
    speed: 'fast',
  })
  expect(turn.context).toEqual({ book: 'فیزیک', chapter: 'یک', chapterId: 'c' })
  expect(ask({ text: ' ', reply: true }, { files: photos })).toBeNull()
})

test('a question about a figure is repeated as one', () => {
  const figure = { id: 'f', caption: 'مدار', page: 9, resourceId: 'v' }
  const { message, turn } = ask({ text: 'این شکل', figure: { figure, mode: 'konkur' } }, { quote })!
  expect(turn.context).toMatchObject({ figureId: 'f', figureMode: 'konkur', page: 9, resourceId: 'v' })
  expect(turn.context).not.toHaveProperty('quote')
  const place = { box: boxOf({}), bookLabel: 'فیزیک', speed: null }
  expect(repeatedContext(message.metadata!, place)).toEqual(turn.context)
})

test('the request says how the tutor is set, and which cards this app can draw', () => {
  const { turn } = ask({ text: 'آزمونک', action: 'quiz' })!
  const body = (more: object) =>
    JSON.parse(
      JSON.stringify(
        chatRequestBody(turn, { speed: null, mode: null, widgets: false, goal: 'konkur', ...more }, [], 't'),
      ),
    )
  expect(Object.keys(body({})).sort()).toEqual(
    ['action', 'cards', 'context', 'conversationId', 'id', 'messages', 'requestId', 'trigger'].sort(),
  )
  expect(body({ mode: 'lesson' })).not.toHaveProperty('goal')
  expect(body({ mode: 'counsel', widgets: true })).toMatchObject({
    mode: 'counsel',
    goal: 'konkur',
    cards: ['clarify', 'pick', 'problem', 'steps', 'lesson', 'walk', 'plan', 'plan-view', 'exam', 'widgets'],
  })
})
