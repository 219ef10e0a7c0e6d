import { useRef, useState } from 'react'
import { FieldError } from '@/ui/controls/FieldError'
import { AnimatePresence, m } from '@/ui/motion/m'
import { CardText } from '@/zerivu/cards/CardText'
import { isTapped, QuestionAnswer } from './card/QuestionAnswer'
import { QuizCardHead } from './card/QuizCardHead'
import { QuizFeedback } from './card/QuizFeedback'
import { QuizFooter } from './card/QuizFooter'
import { useReturnToCard } from './card/useReturnToCard'
import { firstOpenQuestion, type Quiz, type QuizCitation, type QuizQuestion, type QuizResponse } from './quizRecords'
import { QuizReportCard } from './report/QuizReportCard'

export type QuizAnswerOutcome = { ok: true } | { ok: false; message: string }

export interface QuizCardProps {
  /** As the server last sent it. The card keeps only what the student is doing right now. */
  quiz: Quiz
  /** False when it can't be answered any more. */
  live: boolean
  studentName: string
  /** What the tutor charges for reading an essay, as the student reads it. */
  essayPrice: string
  onAnswer: (question: QuizQuestion, response: QuizResponse, element: HTMLElement) => Promise<QuizAnswerOutcome>
  onExplain: (question: QuizQuestion) => void
  onRetryWrong: () => Promise<unknown>
  onOpenPage: (citation: QuizCitation) => void
}

const slide = { duration: 0.25, ease: [0.2, 0.8, 0.2, 1] } as const

export function QuizCard(props: QuizCardProps) {
  const { quiz, live, studentName, essayPrice, onAnswer, onExplain, onRetryWrong, onOpenPage } = props
  const { questions, analysis } = quiz
  const [index, setIndex] = useState(() => firstOpenQuestion(quiz))
  const [wantsReport, setWantsReport] = useState(quiz.status === 'finished' && analysis !== null)
  const [draft, setDraft] = useState<QuizResponse | null>(null)
  const [isSending, setSending] = useState(false)
  const [problem, setProblem] = useState<string | null>(null)
  const [isRetrying, setRetrying] = useState(false)
  const card = useRef<HTMLElement>(null)
  const question = questions[index]
  const isGraded = Boolean(question?.answer)
  useReturnToCard(card, { key: `${index}:${isGraded}:${wantsReport}`, newAtEnd: isGraded && !wantsReport }, live)
  if (!question) return null

  async function submit(response: QuizResponse, element: HTMLElement | null) {
    if (isSending || isGraded || !question || !element) return
    setSending(true)
    setProblem(null)
    const outcome = await onAnswer(question, response, element)
    setSending(false)
    if (!outcome.ok) setProblem(outcome.message)
  }

  function retry() {
    setRetrying(true)
    void onRetryWrong().finally(() => setRetrying(false))
  }

  const isLast = index === questions.length - 1
  const step = !isGraded && !isTapped(question) ? 'send' : isGraded && isLast ? 'report' : 'next'

  function moveOn(element: HTMLElement) {
    if (step === 'send') return draft && void submit(draft, element)
    if (step === 'report') return setWantsReport(true)
    setIndex(index + 1)
    setDraft(null)
    setProblem(null)
  }

  const isBlocked = {
    send: !draft,
    next: !isGraded,
    report: !questions.every(({ answer }) => answer),
  }

  const report = wantsReport ? analysis : null
  return (
    <section
      ref={card}
      aria-label="آزمونک"
      tabIndex={-1}
      data-question={`quiz:${quiz.id}`}
      className="flex scroll-mt-3 scroll-mb-[calc(var(--zerivu-bottom,0px)+12px)] flex-col gap-3.5 overflow-x-clip rounded-vm-xl bg-surf p-3.5 text-ink shadow-vm-card outline-none"
    >
      <QuizCardHead quiz={quiz} index={index} isReport={report !== null} />
      <AnimatePresence mode="wait" initial={false}>
        <m.div
          key={report ? 'report' : question.id}
          initial={{ opacity: 0, x: -24 }}
          animate={{ opacity: 1, x: 0 }}
          exit={{ opacity: 0, x: 24 }}
          transition={slide}
          className="flex min-w-0 flex-col gap-3.5"
        >
          {report ? (
            <QuizReportCard
              quiz={quiz}
              analysis={report}
              studentName={studentName}
              retrying={isRetrying}
              onRetryWrong={retry}
              onReview={({ resourceId, page, filePage }) => onOpenPage({ resourceId, title: '', page, filePage })}
            />
          ) : (
            <>
              {question.type !== 'fill_blank' && (
                <CardText text={question.prompt} className="font-bold text-[15px] leading-7.5" />
              )}
              <QuestionAnswer
                quizId={quiz.id}
                question={question}
                disabled={!live || isSending}
                onDraft={setDraft}
                onSubmit={(response, element) => void submit(response, element ?? card.current)}
              />
              <div aria-live="polite" className="empty:hidden">
                {question.answer && question.type !== 'essay' && (
                  <QuizFeedback answer={question.answer} citation={question.citation} onOpenPage={onOpenPage} />
                )}
              </div>
              <FieldError>{problem}</FieldError>
            </>
          )}
        </m.div>
      </AnimatePresence>
      {live && !report && (
        <QuizFooter
          step={step}
          disabled={isBlocked[step]}
          busy={isSending}
          price={question.type === 'essay' ? essayPrice : null}
          onStep={moveOn}
          onExplain={() => onExplain(question)}
        />
      )}
    </section>
  )
}
