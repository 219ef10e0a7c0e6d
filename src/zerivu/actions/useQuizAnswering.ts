import { useQueryClient } from '@tanstack/react-query'
import { type RefObject, useRef, useState } from 'react'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { toPersianDigits } from '@/core/format/persian'
import { randomId } from '@/core/randomId'
import { trackEvent } from '@/core/telemetry/telemetry'
import { adoptAfarinBalance } from '@/economy/afarinBalance'
import { deductWalletLocally } from '@/economy/walletQuery'
import type { WalletPillsHandle } from '@/economy/widgets/WalletPills'
import { markLearned } from '@/guides/guideStore'
import { describeLostAnswer } from '@/quiz/lostAnswer'
import type { QuizAnswerOutcome } from '@/quiz/QuizCard'
import { postQuizAnswer, retryQuizWrong } from '@/quiz/quizApi'
import type { Quiz, QuizQuestion, QuizResponse } from '@/quiz/quizRecords'
import { playQuizFeedback, preloadQuizSounds } from '@/quiz/quizSounds'
import { quizVerdict } from '@/quiz/quizVerdict'
import { type ChatMessage, replaceDataPart } from '../chat/messages'
import type { ZerivuChat } from '../chat/useZerivuChat'
import type { CoinLaunch } from '../sheet/flight/QuizCoinFlight'

interface QuizHost {
  setMessages: ZerivuChat['setMessages']
  /** The balances in the tutor's header, on which charges and rewards are played. */
  walletPills: RefObject<WalletPillsHandle | null>
  onNotice: (text: string) => void
}

/** Answers the quizzes of a conversation. The quiz of a reply takes the place of the one in its message. */
export function useQuizAnswering({ setMessages, walletPills, onNotice }: QuizHost) {
  const cache = useQueryClient()
  const [coin, setCoin] = useState<CoinLaunch | null>(null)
  const landing = useRef<(() => void) | null>(null)

  function coinLanded() {
    landing.current?.()
    landing.current = null
    setCoin(null)
  }

  /** Pays out at once if no coin can fly from the answer to the pill. */
  function payAfarin(amount: number, element: Element, adopt: () => void) {
    const pill = walletPills.current
    const target = pill?.afarinTarget()
    if (amount <= 0 || !pill || !isShown(target) || !isShown(element)) return adopt()
    // A coin that is still in the air gives way, but its afarin counts.
    landing.current?.()
    landing.current = () => {
      adopt()
      pill.celebrate(amount)
    }
    setCoin({ id: Date.now(), from: element.getBoundingClientRect(), to: target.getBoundingClientRect(), amount })
  }

  async function answer(
    messageId: string,
    quiz: Quiz,
    question: QuizQuestion,
    response: QuizResponse,
    element: Element,
  ): Promise<QuizAnswerOutcome> {
    preloadQuizSounds()
    const sentAt = Date.now()
    try {
      // The server grades and charges a question once, however often its answer is sent.
      const reply = await postQuizAnswer(quiz.id, { questionId: question.id, response, requestId: randomId() })
      if (reply.status === 'velmor_out') {
        notifyLocalChange('wallet')
        const needed = toPersianDigits(reply.needed)
        return { ok: false, message: `ارزیابی تشریحی ${needed} ولمور می‌خواد و الان کافی نیست.` }
      }
      const graded = reply.question.answer
      const gained = graded.afarin + reply.bonus
      payAfarin(gained, element, () => {
        adoptAfarinBalance(reply.afarinBalance, sentAt)
        // The balance is then read anew, which before the landing would show the afarin that is still in the air.
        if (gained > 0) notifyLocalChange('afarin')
      })
      setMessages(messages => replaceDataPart(messages, messageId, 'quiz', 'quiz', reply.quiz))
      trackEvent(graded.correct ? 'quiz_correct' : 'quiz_wrong')
      markLearned('quiz')
      playQuizFeedback(quizVerdict(graded))
      if (reply.charged) {
        deductWalletLocally(cache, reply.charged)
        walletPills.current?.spend(reply.charged)
      }
      return { ok: true }
    } catch (error) {
      return { ok: false, message: describeLostAnswer(error) }
    }
  }

  async function retryWrong(quiz: Quiz) {
    try {
      const data = await retryQuizWrong(quiz.id)
      const message: ChatMessage = { id: `quiz-${data.id}`, role: 'assistant', parts: [{ type: 'data-quiz', data }] }
      setMessages(messages => [...messages.filter(({ id }) => id !== message.id), message])
    } catch {
      onNotice('نتونستم غلط‌ها رو دوباره بیارم؛ یه بار دیگه امتحان کن.')
    }
  }

  return { coin, coinLanded, answer, retryWrong }
}

export type QuizAnswering = ReturnType<typeof useQuizAnswering>

/** The tutor may have been closed while the answer was graded. */
const isShown = (element: Element | null | undefined): element is Element =>
  !!element?.isConnected && element.checkVisibility?.({ visibilityProperty: true }) !== false
