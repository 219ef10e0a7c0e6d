import { expect, test } from 'vitest'
import { createEmitter } from './emitter'

test('a listener that is added or removed during an event does not get that event', () => {
  const { subscribe, emit } = createEmitter<number>()
  const heard: string[] = []
  const stopFirst = subscribe(value => {
    heard.push(`first ${value}`)
    stopFirst()
    stopSecond()
    subscribe(value => heard.push(`added ${value}`))
  })
  const stopSecond = subscribe(value => heard.push(`second ${value}`))
  subscribe(value => heard.push(`third ${value}`))

  emit(1)
  emit(2)
  expect(heard).toEqual(['first 1', 'third 1', 'third 2', 'added 2'])
})
