import { expect, test } from 'vitest'
import { joinFiles } from './joinScripts'

type Shape = [size: number, ...imports: string[]]

/** Modules in capitals are late parts. */
const join = (modules: Record<string, Shape>) =>
  joinFiles(
    Object.entries(modules).map(([id, [size, ...importedIds]]) => ({
      id,
      size,
      importedIds,
      isPart: id === id.toUpperCase(),
    })),
  )
    .map(file => file.sort().join(' '))
    .sort()

const cases: [name: string, modules: Record<string, Shape>, files: string[]][] = [
  [
    'small files are joined, also if a part needs only one of them',
    { A: [9, 'one', 'other'], B: [9, 'one', 'other'], C: [9, 'one'], one: [500], other: [500] },
    ['one other'],
  ],
  [
    'a large file is not loaded by parts that don’t need it',
    { A: [9, 'small', 'large'], B: [9, 'small', 'large'], C: [9, 'small'], small: [500], large: [90_000] },
    ['large', 'small'],
  ],
  [
    'nor is a large package that a small one imports',
    {
      A: [9, 'one', 'other'],
      B: [9, 'one', 'other'],
      C: [9, 'one'],
      one: [500],
      other: [500, '/node_modules/large'],
      '/node_modules/large': [90_000],
    },
    ['one', 'other'],
  ],
  [
    'files don’t import each other in a circle',
    { A: [9, 'first'], B: [9, 'first'], first: [500, 'PART'], PART: [9, 'last'], last: [500] },
    ['first', 'last'],
  ],
]

test.each(cases)('%s', (_, modules, files) => {
  expect(join(modules)).toEqual(files)
})
