import type { QuizQuestion } from '@/quiz/quizRecords'
import { mergeClassNames } from '@/ui/mergeClassNames'

/** One bar for each question: right, wrong, shown or still to come. */
export const QuizProgressDots = ({ questions, shown }: { questions: readonly QuizQuestion[]; shown: number }) => (
  <span aria-hidden className="flex min-w-0 items-center gap-1">
    {questions.map(({ id, answer }, index) => (
      <span
        key={id}
        className={mergeClassNames(
          'h-1.5 w-6 rounded-full transition-colors duration-300',
          answer ? (answer.correct ? 'bg-brand-mark' : 'bg-danger') : index === shown ? 'bg-info' : 'bg-line-strong',
        )}
      />
    ))}
  </span>
)
