import { blocksOf, explanationOf } from '../library/pageTexts'
import { sampleBooks } from '../library/sampleBooks'
import { isChosenPlace } from './answers/places'
import type { TutorAnswer } from './answers/tutorAnswer'
import { fromText } from './answers/writeAnswer'
import type { AskedContext } from './chatRequest'
import { isManner } from './teachers'

/** What is made for the student, whatever is said beside it. */
const made: readonly string[] = ['cards', 'quiz', 'plan']

/** Each thing that an answer tells. Headings, the teacher's manner and what only points to a page are none. */
const contentOf = ({ text, before = [], after = [] }: TutorAnswer) => [
  ...text
    .split('\n')
    .filter(line => !/^>?$|^#|\]\(#/.test(line) && line !== fromText && !isManner(line))
    .map(line => line.replace(/^> |\*\*/g, '')),
  ...[...before, ...after].flatMap(({ kind, data }) => (made.includes(kind) ? JSON.stringify(data) : [])),
]

/** What is printed on the open page. */
const textOn = ({ page, resourceId }: AskedContext) =>
  page && resourceId
    ? sampleBooks
        .flatMap(blocksOf)
        .filter(({ place }) => isChosenPlace({ page, resourceId })(place))
        .map(block => explanationOf(block) || block.text)
    : []

/** Only what the student hasn't heard yet, nor has before her eyes, costs something. */
export function tellsMore(answer: TutorAnswer, earlier: readonly { answer: TutorAnswer }[], context: AskedContext) {
  // A summary leaves out some of what an explanation has told, and adds nothing.
  const heard = [...textOn(context), ...earlier.flatMap(({ answer }) => contentOf(answer))].join('\n')
  return contentOf(answer).some(content => !heard.includes(content))
}
