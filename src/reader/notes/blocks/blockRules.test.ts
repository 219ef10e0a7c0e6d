import { expect, test } from 'vitest'
import { eraseAt } from '../sketch/strokes'
import type { SketchStroke } from '../store/studyNote'
import { fileDetail } from './fileFacts'

test.each([
  ['a.pdf', 500, '۵۰۰ بایت'],
  ['a.pdf', 1536, '۲ کیلوبایت'],
  ['a.pdf', 5_452_595, '۵٫۲ مگابایت'],
  ['a.pdf', 2 * 1024 ** 2, '۲ مگابایت'],
  ['a.tar.gz', 0, 'gz'],
  ['readme', 0, ''],
])('the line under %s of %i bytes', (name, bytes, detail) => {
  expect(fileDetail(name, bytes)).toBe(detail)
})

test('the eraser reaches equally far in both directions, whatever the shape of the board', () => {
  const dot = (x: number, y: number): SketchStroke => ({ color: '#1F2937', size: 0.012, points: [[x, y, 0.5]] })
  const [beside, below] = [dot(0.55, 0.5), dot(0.5, 0.55)]
  expect(eraseAt([beside, below], [0.5, 0.5, 0.5], 0.5)).toEqual([beside])
  expect(eraseAt([beside, below], [0.5, 0.5, 0.5], 1)).toEqual([beside, below])
})
