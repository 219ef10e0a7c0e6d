import { expect, it } from 'vitest'
import { cheerCountsSchema, summarizeCheers } from './cheers'

it.each([
  ['nothing', {}, 3, [], 0],
  ['a place kept for the best free kind', { crown: 1, brain: 1, rocket: 1, clap: 5 }, 3, ['crown', 'brain', 'clap'], 5],
  ['specials alone', { crown: 1, brain: 2, rocket: 1, bravo: 1 }, 3, ['crown', 'brain', 'rocket'], 2],
  ['equal free kinds in their order', { clap: 2, fire: 2 }, 3, ['fire', 'clap'], 2],
  ['one badge', { crown: 1, clap: 4 }, 1, ['crown'], 4],
  ['kinds of a newer server', { clap: 1, wave: 2 }, 3, ['clap'], 2],
])('shows %s', (_, counts, max, kinds, more) => {
  expect(summarizeCheers(counts, max)).toMatchObject({ kinds, more })
})

it('reads a count that the server leaves out as none', () => {
  expect(cheerCountsSchema.parse({ fire: 2 })).toMatchObject({ fire: 2, clap: 0 })
})
