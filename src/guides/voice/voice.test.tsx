import { expect, test, vi } from 'vitest'
import { wordAt, wordTimes } from './captionTimes'

test('words are spread over the recording by their length, unless it tells when they begin', () => {
  const words = ['ا', 'او', 'اون']
  const times = wordTimes(words, { ms: 1280, marks: [1, 2] })
  expect(times).toEqual([120, 320, 620])
  expect([wordAt(times, 0), wordAt(times, 250), wordAt(times, 9000)]).toEqual([-1, 1, 2])
  expect(wordTimes(words, { ms: 1280, marks: [0, 5, 9] })).toEqual([0, 5, 9])
})

test('how the student listens is kept, and what cannot be read is not trusted', async () => {
  localStorage.setItem('velmor.coach.voice.v1', '{"muted":true,"rate":3}')
  vi.resetModules()
  const voice = await import('./coachVoice')
  expect(voice.useCoachVoice.getState()).toMatchObject({ muted: true, captions: true, rate: 1 })
  voice.nextCoachVoiceRate()
  expect(JSON.parse(localStorage.getItem('velmor.coach.voice.v1')!)).toEqual({
    muted: true,
    captions: true,
    rate: 1.25,
  })
})
