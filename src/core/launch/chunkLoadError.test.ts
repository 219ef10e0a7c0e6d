/*
 * Runs `isChunkLoadError` over a table: known messages, a name that counts whatever the message
 * says, an ordinary error, and a matching text that is no `Error`.
 */
import { expect, test } from 'vitest'
import { isChunkLoadError } from './chunkLoadError'

test.each([
  [new TypeError('Failed to fetch dynamically imported module: /assets/art.js'), true],
  [new Error('Unable to preload CSS for /assets/art.css'), true],
  [new Error('Loading CSS chunk 7 failed'), true],
  [Object.assign(new Error('gone'), { name: 'ChunkLoadError' }), true],
  [new Error('x is undefined'), false],
  ['Failed to load chunk', false],
])('only a file that cannot be fetched counts as a failure to load: %s', (error, expected) => {
  expect(isChunkLoadError(error)).toBe(expected)
})
