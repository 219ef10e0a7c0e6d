import type { TutorAnswer } from './answers/tutorAnswer'
import { fromText } from './answers/writeAnswer'
import { isManner } from './teachers'

/** What is made for the student, whatever is said beside it. */
const made: readonly string[] = ['cards', 'quiz', 'plan']

/** Each thing that an answer tells. Headings, the teacher's manner and what only points to a page are none. */
const contentOf = ({ text, before = [], after = [] }: TutorAnswer) => [
  ...text.split('\n').filter(line => !/^$|^#|\]\(#/.test(line) && line !== fromText && !isManner(line)),
  ...[...before, ...after].flatMap(({ kind, data }) => (made.includes(kind) ? JSON.stringify(data) : [])),
]

/** Only what the student hasn't heard yet costs something. */
export function tellsMore(answer: TutorAnswer, earlier: readonly { answer: TutorAnswer }[]) {
  // A summary leaves out some of what an explanation has told, and adds nothing.
  const heard = earlier.flatMap(({ answer }) => contentOf(answer)).join('\n')
  return contentOf(answer).some(content => !heard.includes(content))
}
