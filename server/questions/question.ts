import { createRandom, shuffled } from '../core/random'
import type { BookPlace } from '../library/pageTexts'

/** `payload` is what the student sees of each kind, and `correctAnswer` what must stay on the server until grading. */
export type QuestionBody = { prompt: string } & (
  | { type: 'mcq'; payload: { options: string[] }; correctAnswer: { index: number } }
  | { type: 'true_false'; payload: object; correctAnswer: { value: boolean } }
  | {
      type: 'fill_blank'
      payload: { segments: (string | null)[]; bank: string[] }
      correctAnswer: { blanks: string[] }
    }
  | { type: 'matching'; payload: { left: string[]; right: string[] }; correctAnswer: { pairs: [number, number][] } }
  | { type: 'ordering'; payload: { items: string[] }; correctAnswer: { order: number[] } }
  | { type: 'essay'; payload: object; correctAnswer: { rubric: string[] } }
  | { type: 'problem'; payload: object; correctAnswer: { answer: string; solution: string[] } }
)

export type QuestionType = QuestionBody['type']

/** Any text may hold LaTeX between dollar signs. `place` is the page that the question rests on. */
export type Question = QuestionBody & { explanation: string; place: BookPlace }

/** Mixes the items by the question's own words, so that it looks the same at every start. */
export const mixed = <Item>(items: Item[], prompt: string) => shuffled(items, createRandom(prompt + items.join()))

export function choiceQuestion(prompt: string, right: string, wrong: string[]): QuestionBody {
  const options = mixed([right, ...wrong], prompt)
  return { type: 'mcq', prompt, payload: { options }, correctAnswer: { index: options.indexOf(right) } }
}

export const problemQuestion = (prompt: string, answer: string, solution: string[]): QuestionBody => ({
  type: 'problem',
  prompt,
  payload: {},
  correctAnswer: { answer, solution },
})
