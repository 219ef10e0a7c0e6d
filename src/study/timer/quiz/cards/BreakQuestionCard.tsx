import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { RewardChip } from '@/economy/widgets/RewardChip'
import type { QuizAnswer, QuizQuestion, QuizResponse } from '@/quiz/quizRecords'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { CardText } from '@/zerivu/cards/CardText'
import { quizScope } from '../freeQuizTexts'
import { AfterRoundCard } from './AfterRoundCard'
import { BookLine } from './BookLine'
import { CardActionButton } from './CardActionButton'
import { ChoiceQuestion } from './ChoiceQuestion'

interface BreakQuestionCardProps {
  /** Null while the tutor is still writing it. */
  question: QuizQuestion | null
  topical: boolean
  name: string
  sub: string
  book: BookRecord | null
  /** Afarin for a right answer, if there is any. */
  reward: number | null
  /** True once the student has asked for the question. */
  opened: boolean
  busy: boolean
  error: string | null
  enter: boolean
  onOpen: () => void
  onAnswer: (response: QuizResponse) => void
  onMore: () => void
  onDismiss: () => void
}

/** One question from the tutor, in the break after a round. */
export function BreakQuestionCard(props: BreakQuestionCardProps) {
  const { question, topical, name, sub, book, reward, opened, busy, error, enter } = props
  const scope = `همین ${quizScope(topical)}`
  return (
    <AfterRoundCard
      label="سؤال استراحت"
      tint="info"
      step={!opened ? 'offer' : question?.answer ? 'verdict' : question ? 'question' : 'writing'}
      enter={enter}
      closeLabel="الان نه"
      onClose={props.onDismiss}
    >
      <p className="flex min-h-6 items-center gap-2 pe-8 font-bold text-[12px] text-mut">
        <span className="grid size-6 shrink-0 place-items-center rounded-full bg-ember-quiet text-ember-text">
          <SparkIcon size={14} />
        </span>
        وقت استراحته • یه سؤال از dazo
      </p>
      {!opened ? (
        <>
          <h2 className="font-black text-[18px] leading-8">یه سؤال ۳۰ ثانیه‌ای از {scope}؟</h2>
          <BookLine book={book} name={name} sub={sub} />
          <p className="flex flex-wrap items-center gap-x-1.5 gap-y-1 font-bold text-[12.5px] text-mut">
            رایگان، بدون ولمور
            {reward && (
              <span className="inline-flex items-center gap-1">
                • <AfarinCoin size={16} /> جواب درست <bdi dir="ltr">+{toPersianDigits(reward)}</bdi> آفرین
              </span>
            )}
          </p>
          <CardActionButton onClick={props.onOpen}>بپرس</CardActionButton>
        </>
      ) : !question ? (
        <p role="status" className="flex min-h-24 items-center justify-center gap-2 font-bold text-[13.5px] text-mut">
          <Icon name="hourglass" size={18} className="throb shrink-0" />
          dazo داره سؤال رو از {scope} می‌نویسه…
        </p>
      ) : (
        <div aria-busy={busy} className="flex flex-col gap-3.5">
          <ChoiceQuestion question={question} busy={busy} error={error} onAnswer={props.onAnswer} />
          <div aria-live="polite" className="empty:hidden">
            {question.answer && <Verdict answer={question.answer} />}
          </div>
          {question.answer && <CardActionButton onClick={props.onMore}>۵ سؤال دیگه از {scope}</CardActionButton>}
        </div>
      )}
    </AfterRoundCard>
  )
}

const Verdict = ({ answer: { correct, afarin, explanation, capped } }: { answer: QuizAnswer }) => (
  <div className="flex flex-col gap-1.5 text-[13.5px] leading-7">
    <p className="flex items-center gap-2">
      <strong className={mergeClassNames('font-black text-[15px]', correct ? 'text-brand-text' : 'text-danger')}>
        {correct ? 'آفرین، درست بود!' : 'نه، این نبود.'}
      </strong>
      {afarin > 0 && <RewardChip amount={afarin} />}
    </p>
    {explanation && <CardText text={explanation} />}
    {capped && <p className="text-[12.5px] text-mut">سقف آفرین امروز پر شده؛ فردا دوباره.</p>}
  </div>
)
