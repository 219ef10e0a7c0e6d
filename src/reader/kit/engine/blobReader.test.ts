/*
 * Checks that blobReader gives the right bytes wherever a read falls among its blocks, and throws
 * for one past the end.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { blobReader } from './blobReader'

/**
 * The pattern repeats every 251 bytes, and 32,768 % 251 is 138, so bytes taken from a neighbouring
 * block would not match.
 */
const bytes = Uint8Array.from({ length: 100_000 }, (_, index) => index % 251)

// Only workers can read a blob at once, so a slice of this file is its bytes already.
const file = { size: bytes.length, slice: (start: number, end: number) => bytes.slice(start, end).buffer }

beforeEach(() => {
  vi.stubGlobal(
    'FileReaderSync',
    class {
      readAsArrayBuffer = (part: ArrayBuffer) => part
    },
  )
  onTestFinished(() => void vi.unstubAllGlobals())
})

function read(position: number, length: number) {
  const target = new Uint8Array(length)
  blobReader(file as unknown as Blob)(position, target)
  return target
}

// The second read ends at 33,212, beyond the block boundary at 32,768.
test.each([
  ['inside a block', 40_000, 512],
  ['across two blocks', 32_700, 512],
  ['longer than a block', 5, 70_000],
  ['at the end of the file', 99_900, 100],
])('a read %s gives the right bytes', (_, position, length) => {
  expect(read(position, length)).toEqual(bytes.slice(position, position + length))
})

test('a read past the end fails instead of leaving a gap', () => {
  expect(() => read(50_000, 70_000)).toThrow(RangeError)
})
