import { readdirSync, readFileSync } from 'node:fs'
import path from 'node:path'

interface IndexedPart {
  /** What the part explains, in schoolbook words and in those of students. */
  names: readonly string[]
  /** The same in simple words, with an example. */
  simply: string
}

const folder = path.join(import.meta.dirname, 'subjectIndex')

const partsIn = (file: string) =>
  readFileSync(path.join(folder, file), 'utf8')
    .trim()
    .split('\n')
    .map(line => {
      const [heading = '', names = '', simply = ''] = line.split(' | ')
      return [`${path.parse(file).name}-pdf ${heading}`, { names: names.split('، '), simply }] as const
    })

/**
 * The parts of the sample books by the volume's resource id and their heading. The headings themselves are playful and seldom
 * name their subject.
 */
export const subjectIndex: ReadonlyMap<string, IndexedPart> = new Map(readdirSync(folder).flatMap(partsIn))
