/*
 * Shows a chip with two unrelated behaviours: a file the tutor knows gets a button that calls the
 * given handler, and any other gets one that only answers with a short notice. The notice lives in
 * its own component, so its state and timer exist only for chips that need them.
 */
import { useEffect, useState } from 'react'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Icon } from '@/ui/icons/Icon'
import { AnimatePresence, m } from '@/ui/motion/m'
import { tickByDirection } from '@/ui/motion/presets'

/**
 * How long the answer stays after the last press, in milliseconds.
 */
const answerMs = 1800
const chipClass =
  'press-96 me-auto flex h-9 items-center gap-1 whitespace-nowrap rounded-full px-2.5 font-extrabold text-[11.5px]'

/** Tells whether the tutor has read a file, and leads to a question about it if so. */
export function TutorKnowledgeChip({ state, onPress }: { state: 'known' | 'soon'; onPress?: () => void }) {
  // The handler is dropped in this state, so pressing the chip never leads to a question.
  if (state === 'soon') return <SoonChip />
  return (
    <button
      type="button"
      disabled={!onPress}
      onClick={onPress}
      className={`${chipClass} disabled:pointer-events-none bg-brand-quiet text-brand-text`}
    >
      <Icon name="check" size={13} strokeWidth={3} />
      dazo بلد است
    </button>
  )
}

function SoonChip() {
  // Counting the presses lets each one start the timer again.
  const [presses, setPresses] = useState(0)
  // Each press changes the count, which clears the old timer and starts a full new one. Presses at
  // 0 and 1000 ms bring the offer back at 2800 ms, not at 1800.
  useEffect(() => {
    // Zero means idle. The timer sets it back to that, and this check then ends the cycle.
    if (!presses) return
    const timer = setTimeout(() => setPresses(0), answerMs)
    return () => clearTimeout(timer)
  }, [presses])
  return (
    <button
      type="button"
      onClick={() => setPresses(presses + 1)}
      className={`${chipClass} border border-line-strong border-dashed text-mut`}
    >
      <SparkIcon size={12} />
      <AnimatePresence mode="wait" initial={false}>
        <m.span
          key={presses ? 'answer' : 'offer'}
          variants={tickByDirection}
          custom={1}
          initial="enter"
          animate="center"
          exit="exit"
          className="flex items-center gap-1"
        >
          {presses ? 'به‌زودی؛ خبرت می‌کنیم' : 'به dazo یاد بده'}
          {!presses && <span className="rounded-full bg-gold-quiet px-1.5 text-[9.5px] text-gold-text">بزودی</span>}
        </m.span>
      </AnimatePresence>
    </button>
  )
}
