import { expect, test } from 'vitest'
import { cutBlocks } from './blocks'

test('a text is cut at empty lines, but not within code, formulas and lists', () => {
  const blocks = ['متن', '```\na\n\nb\n```', '$$\na\n\nb\n$$', '- یک\n\n  هنوز یک\n\n- دو', 'پایان']
  expect(cutBlocks(blocks.join('\n\n'))).toEqual(blocks)
})

test('the pieces of a long list count on', () => {
  const item = (number: number) => `${number}. ${'واژه '.repeat(30).trim()}`
  const pieces = cutBlocks(Array.from({ length: 9 }, () => item(1)).join('\n'))
  expect(pieces.map(piece => Number.parseInt(piece, 10))).toEqual([1, 4, 7])
})

test('growing text never moves an earlier cut', () => {
  const text = `متن\n\n${'- مورد\n  - زیر مورد\n'.repeat(40)}\nپایان\n\n1. یک\n2. دو`
  let last: string[] = []
  for (let length = 1; length <= text.length; length++) {
    const blocks = cutBlocks(text.slice(0, length))
    expect(blocks.slice(0, last.length - 1)).toEqual(last.slice(0, -1))
    last = blocks
  }
})
