import { blocksOf } from '../library/pageTexts'
import type { SampleBook } from '../library/sampleBooks'
import { choiceQuestion, problemQuestion, type Question } from './question'

/** The number that an answer like `$-3$` or `$\frac{5}{6}$` stands for. */
function numberIn(answer: string) {
  const [above = 0, below = 1] = (answer.match(/-?[\d.]+/g) ?? []).map(Number)
  return above / below
}

/** Most drills become choices among the closest answers of their lesson. Every third one is answered by typing. */
export function drillQuestions(book: SampleBook): Question[] {
  const drills = blocksOf(book).filter(block => block.kind === 'drill')
  return drills.map(({ text, answer, working, place }, index) => {
    const distanceOf = (other: string) => Math.abs(numberIn(other) - numberIn(answer))
    const answers = drills.filter(other => other.place.lessonId === place.lessonId).map(other => other.answer)
    const wrong = [...new Set(answers)]
      .filter(other => other !== answer)
      .sort((a, b) => distanceOf(a) - distanceOf(b))
      .slice(0, 3)
    const isTyped = index % 3 === 2 || wrong.length < 3
    const body = isTyped ? problemQuestion(text, answer, [working]) : choiceQuestion(text, answer, wrong)
    return { ...body, explanation: working, place }
  })
}
