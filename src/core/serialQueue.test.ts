import { expect, test } from 'vitest'
import { createSerialQueue } from './serialQueue'
import { wait } from './time/wait'

test('a job waits for the one before it, and runs even if that one fails', async () => {
  const enqueue = createSerialQueue()
  const steps: string[] = []
  const slow = enqueue(async () => {
    await wait(5)
    steps.push('slow')
    throw new Error('failed')
  })
  const quick = enqueue(() => steps.push('quick'))

  await expect(slow).rejects.toThrow('failed')
  expect(await quick).toBe(2)
  expect(steps).toEqual(['slow', 'quick'])
})
