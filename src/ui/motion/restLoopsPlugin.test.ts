import postcss from 'postcss'
import { expect, test } from 'vitest'
import { restLoopsPlugin } from './restLoopsPlugin'

const marks = [
  [
    'unseen',
    ':where([data-paused], [data-parked], [data-hidden]:not([data-hidden="false"]), [data-page-covered], [data-swiping])',
  ],
  ['resting', ':where([data-rest-held])'],
] as const

/** Returns the sheet in one line, with short names for the marks. */
function process(css: string) {
  const result = postcss([restLoopsPlugin]).process(css, { from: undefined }).css
  return marks.reduce((text, [name, mark]) => text.replaceAll(mark, name), result).replace(/\s+/g, ' ')
}

const pausedBy = (mark: string, selector: string, state = 'paused') =>
  `${mark} ${selector} { animation-play-state: ${state} }`

test.each([
  [
    'decoration',
    '.star { animation: twinkle 2s infinite }',
    `${pausedBy('resting', '.star', 'var(--resting, paused)')} ${pausedBy('unseen', '.star')}`,
  ],
  ['what tells something', '.wait::after { animation: spin 1s infinite }', pausedBy('unseen', '.wait::after')],
  [
    'only what has no end',
    '.wait { animation: load 1s steps(2, end) infinite, show 0.2s }',
    pausedBy('unseen', '.wait', 'paused, running'),
  ],
  ['nothing that ends', '.card { animation: show 0.2s }', ''],
])('pauses %s', (_, css, added) => {
  expect(process(css)).toBe(`${css} ${added}`.trim())
})

test('finds its place in nested rules', () => {
  const animated = '{ @media print { animation: load 1s infinite } }'
  expect(process(`.card { &::after ${animated} i ${animated} }`)).toBe(
    `.card { &::after ${animated} ${pausedBy('unseen', '&::after')} i ${animated} ${pausedBy('unseen', '& i')} }`,
  )
})
