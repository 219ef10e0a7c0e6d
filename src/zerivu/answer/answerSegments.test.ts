import { expect, test } from 'vitest'
import { cutAnswer, placedFigureKeys, withoutCitations, withoutMarkers, withoutOpenCitation } from './answerSegments'

const answer = 'یک\n\n[](#figure-a1b2)\n\nدو\n [](#card-12) \nسه'

test('figures and cards stand where the text places them', () => {
  expect(cutAnswer(answer).map(segment => Object.values(segment).join(' ').trim().replace(/\s+/g, ' '))).toEqual([
    'text یک',
    'figure a1b2',
    'text دو',
    'card card-12',
    'text سه',
  ])
  expect([...placedFigureKeys(answer)]).toEqual(['a1b2'])
  expect(withoutMarkers(answer)).toBe('یک\n\nدو\n\nسه')
})

test('nothing of a marker shows while it is typed', () => {
  for (let length = 1; length <= answer.length; length++) {
    for (const segment of cutAnswer(answer.slice(0, length))) {
      if (segment.kind === 'text') expect(segment.text).not.toMatch(/[[\]()#]/)
    }
  }
})

test('citations are taken out, and those that are still being typed', () => {
  const text = 'گیاه سبز است [۱](#cite-12).'
  expect(withoutCitations(text)).toBe('گیاه سبز است.')
  for (let length = 'گیاه سبز است [۱'.length; length < text.length - 1; length++) {
    expect(withoutOpenCitation(withoutCitations(text.slice(0, length)))).toBe('گیاه سبز است')
  }
})
