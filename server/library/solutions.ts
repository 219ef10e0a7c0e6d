import { readFileSync } from 'node:fs'
import path from 'node:path'

/** The answers to the questions that the books print below their lessons and leave open. */
export const solutions: ReadonlyMap<string, string> = new Map(
  readFileSync(path.join(import.meta.dirname, 'solutions.txt'), 'utf8')
    .trim()
    .split('\n')
    .map(line => {
      const [question = '', answer = ''] = line.split(' | ')
      return [question, answer] as const
    }),
)
