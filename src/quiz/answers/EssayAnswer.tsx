import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { FieldError } from '@/ui/controls/FieldError'
import { Icon } from '@/ui/icons/Icon'
import { m } from '@/ui/motion/m'
import { keepFieldInView } from '@/zerivu/cards/keepFieldInView'
import type { QuizAnswer } from '../quizRecords'
import type { DraftAnswerProps } from './draftAnswerProps'
import { PhotoAnswerButton } from './PhotoAnswerButton'
import { RubricCheckRow } from './RubricCheckRow'
import { type TypedAnswerProps, useTypedAnswer } from './useTypedAnswer'
import { VoiceAnswerButton } from './voice/VoiceAnswerButton'

const fewestLetters = 3
const tallestField = 240
const frameLook = 'rounded-vm-lg bg-field px-3.5 py-3 text-[14px] text-ink leading-7 inset-ring inset-ring-line-strong'

/** A question that is answered in the student's own words: typed, said, or on a photo. */
export function EssayAnswer(props: TypedAnswerProps) {
  const typed = useTypedAnswer(props)
  const { answer } = props.question
  return answer ? <GradedEssay answer={answer} /> : <EssayField {...props} typed={typed} />
}

interface EssayFieldProps extends DraftAnswerProps {
  typed: ReturnType<typeof useTypedAnswer>
}

function EssayField({ question, disabled, onDraft, typed: [text, setText] }: EssayFieldProps) {
  const [photo, setPhoto] = useState<string | null>(null)
  const [problem, setProblem] = useState<string | null>(null)
  const [isHearing, setHearing] = useState(false)
  const [isPreparing, setPreparing] = useState(false)
  const field = useRef<HTMLTextAreaElement>(null)
  const written = text.trim()
  // An essay is graded once, so it isn't sent without what is still being said or prepared.
  const isUnfinished = isHearing || isPreparing

  const reportDraft = useEffectEvent(() => {
    if (isUnfinished) onDraft(null)
    else if (photo) onDraft({ text, image: photo })
    else onDraft(written.length >= fewestLetters ? { text } : null)
  })
  // On a busy phone a tap on the send button could come before an ordinary effect.
  useLayoutEffect(() => reportDraft(), [text, photo, isUnfinished])

  useLayoutEffect(() => {
    const { style } = field.current!
    style.height = 'auto'
    style.height = `${Math.min(field.current!.scrollHeight, tallestField)}px`
  }, [text])

  return (
    <div className="flex flex-col gap-2.5">
      <textarea
        ref={field}
        dir="rtl"
        rows={4}
        value={text}
        disabled={disabled}
        aria-label="جوابت"
        placeholder={photo ? 'اگه چیزی می‌خوای اضافه کنی بنویس…' : 'جوابت رو با کلمه‌های خودت بنویس، یا بگو…'}
        onChange={event => setText(event.target.value)}
        onFocus={keepFieldInView}
        className={`${frameLook} w-full scroll-my-3 resize-none outline-none placeholder:text-faint focus:inset-ring-[1.5px] focus:inset-ring-brand-mark`}
      />
      <div className="flex items-start gap-2.5">
        <VoiceAnswerButton
          kind="text"
          question={question.prompt}
          disabled={disabled}
          onText={heard => setText(before => (before.trim() ? `${before.trim()} ${heard}` : heard))}
          onProblem={setProblem}
          onBusy={setHearing}
        />
        <PhotoAnswerButton photo={photo} disabled={disabled} onChange={setPhoto} onBusy={setPreparing} />
      </div>
      <FieldError>{problem}</FieldError>
      <p className="flex justify-between gap-3 text-[12px] text-faint leading-5">
        {photo ? 'dazo جوابت رو از روی عکس می‌خونه.' : 'چند جملهٔ کوتاه کافیه؛ نکته‌های اصلی رو بگو.'}
        {written && <span className="shrink-0">{toPersianDigits(written.split(/\s+/).length)} کلمه</span>}
      </p>
    </div>
  )
}

function GradedEssay({ answer }: { answer: QuizAnswer }) {
  const { response, checks, afarin, correct } = answer
  const rubric = checks ?? []
  const met = rubric.filter(check => check.met).length
  return (
    <div className="flex flex-col gap-3">
      <p className={`${frameLook} whitespace-pre-wrap wrap-anywhere`}>
        {Boolean(response?.photo) && (
          <span className="font-bold text-mut">
            <Icon name="camera" size={15} className="inline align-[-3px]" /> با عکس جواب دادی
            {response?.text && '؛ '}
          </span>
        )}
        {response?.text}
      </p>
      {rubric.length > 0 && (
        <div className="flex flex-col gap-2">
          <p className="flex items-baseline justify-between gap-3 font-extrabold text-[13.5px] text-ink">
            ارزیابی dazo
            <span className="text-[12px] text-mut">{toPersianDigits(`${met} از ${rubric.length}`)}</span>
          </p>
          <ul className="flex flex-col gap-2">
            {rubric.map((check, index) => (
              <RubricCheckRow key={index} check={check} index={index} />
            ))}
          </ul>
        </div>
      )}
      {afarin > 0 && (
        <m.p
          initial={{ scale: 0.4, opacity: 0 }}
          animate={{ scale: 1, opacity: 1 }}
          transition={{ type: 'spring', stiffness: 420, damping: 14, delay: 0.12 * rubric.length }}
          className="flex items-center gap-1.5 self-start rounded-full bg-gold-quiet px-3 py-1 font-extrabold text-[13px] text-gold-text"
        >
          <AfarinCoin size={17} />
          <span>
            <bdi dir="ltr">+{toPersianDigits(afarin)}</bdi> آفرین{!correct && ' • نمرهٔ جزئی'}
          </span>
        </m.p>
      )}
    </div>
  )
}
