import { toPersianDigits } from '@/core/format/persian'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { m } from '@/ui/motion/m'
import { Badge } from '@/ui/surfaces/Badge'
import type { Quiz } from '../quizRecords'
import { quizVerdict } from '../quizVerdict'
import { quizTypeTones } from './questionTones'

const segmentColors = {
  ok: 'bg-brand-mark',
  part: 'bg-gold',
  no: 'bg-danger',
  now: 'bg-info',
  todo: 'bg-line-strong',
}

interface QuizCardHeadProps {
  quiz: Quiz
  index: number
  isReport: boolean
}

/** Says which question is shown, and how the others went. */
export function QuizCardHead({ quiz: { questions }, index, isReport }: QuizCardHeadProps) {
  const question = questions[index]
  const tone = (!isReport && quizTypeTones[question?.type ?? '']) || 'brand'
  const label = isReport ? 'تحلیل آزمون' : question?.typeLabel
  return (
    <header className="flex flex-col gap-2.5">
      <div className="flex min-h-5 items-center justify-between gap-3">
        {label && (
          <span data-tone={tone} className="flex">
            <Badge
              tone={tone === 'teal' ? 'brand' : tone}
              className={mergeClassNames('px-2.5 py-1 text-[11.5px]', tone === 'teal' && 'bg-teal-quiet')}
            >
              {label}
            </Badge>
          </span>
        )}
        {!isReport && (
          <span className="font-bold text-[12px] text-mut">
            {toPersianDigits(`سؤال ${index + 1} از ${questions.length}`)}
          </span>
        )}
      </div>
      <div aria-hidden className="flex h-2 items-center gap-1">
        {questions.map(({ id, answer }, at) => {
          const isShown = !isReport && at === index
          const tone = quizVerdict(answer) ?? (isShown ? 'now' : 'todo')
          return (
            <m.span
              key={id}
              data-tone={tone}
              initial={false}
              animate={{ scaleY: isShown ? 1.4 : 1 }}
              transition={{ type: 'spring', stiffness: 420, damping: 20 }}
              className={mergeClassNames(
                'h-1.25 min-w-0 flex-1 rounded-full transition-colors duration-300',
                segmentColors[tone],
              )}
            />
          )
        })}
      </div>
    </header>
  )
}
