import { readFileSync } from 'node:fs'
import path from 'node:path'
import type { BookBlock } from './pageTexts'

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

/** How an exercise or an example is solved, as far as the book or the list above says it. */
export function solutionOf(block: BookBlock) {
  if (block.kind === 'drill') return block.working
  return block.kind === 'example' ? block.steps.join('\n>\n> ') : solutions.get(block.text)
}
