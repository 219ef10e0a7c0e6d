import { readdirSync, readFileSync } from 'node:fs'
import path from 'node:path'
import { expect, test } from 'vitest'

// Lint holds the layers by how an import is spelled, so a relative path out of an area would slip past it.

const src = path.resolve(import.meta.dirname, '../src')
const areaOf = (file: string) => file.split('/')[0]

const sources = readdirSync(src, { recursive: true, encoding: 'utf8' })
  .map(file => file.replaceAll(path.sep, '/'))
  .filter(file => /\.tsx?$/.test(file))

test('imports are relative inside an area, and start with @/ across areas', () => {
  const misspelled = sources.flatMap(file => {
    const code = readFileSync(path.join(src, file), 'utf8')
    const imports = [...code.matchAll(/(?:from |import |import\(|mock\()'((?:\.|@\/)[^']*)'/g)].map(([, name]) => name!)
    return imports
      .filter(name => !name.endsWith('/package.json'))
      .filter(name =>
        name.startsWith('@/')
          ? areaOf(name.slice(2)) === areaOf(file)
          : areaOf(path.posix.join(path.posix.dirname(file), name)) !== areaOf(file),
      )
      .map(name => `${file}: ${name}`)
  })
  expect(misspelled).toEqual([])
})
