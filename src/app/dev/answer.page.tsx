import { useEffect, useState } from 'react'
import { flushSync } from 'react-dom'
import { AnswerText } from '@/zerivu/answer/AnswerText'

/** An answer at any moment of its writing. The measure of its redraws, in scripts/bench, gives the text. */
export default function AnswerPage() {
  const [text, setText] = useState('')
  useEffect(() => void Object.assign(window, { drawAnswer: (next: string) => flushSync(() => setText(next)) }), [])
  return (
    <main dir="rtl" className="min-h-dvh bg-bg p-4 text-ink">
      {text && <AnswerText text={text} writing card={() => null} />}
    </main>
  )
}
