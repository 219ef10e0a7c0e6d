import { Icon } from '@/ui/icons/Icon'
import { AnimatePresence, m } from '@/ui/motion/m'
import { setCoach, useLearnStore } from '../guideStore'

const away = { opacity: 0, y: 8 }

/** A hint in the reader that explains how to crop a question. It shows while the `clip` lesson is being coached. */
export function ClipCoachHint({ cropping }: { cropping: boolean }) {
  const isShown = useLearnStore(({ coach }) => coach === 'clip')
  return (
    <AnimatePresence initial={false}>
      {isShown && (
        <m.div
          role="status"
          dir="rtl"
          initial={away}
          animate={{ opacity: 1, y: 0 }}
          exit={away}
          transition={{ duration: 0.22, ease: [0.22, 1, 0.36, 1] }}
          className="flex w-fit max-w-full items-center gap-2.5 rounded-full bg-surf py-1.5 ps-1.5 pe-1 shadow-vm-float inset-ring inset-ring-line-strong"
        >
          <span className="grid size-8 shrink-0 place-items-center rounded-full bg-brand-quiet text-brand-text">
            <Icon name="crop" size={17} />
          </span>
          <span className="min-w-0 font-bold text-[13px] text-ink">
            {cropping ? 'دور یه سؤال یا شکل بکش، بعد «از dazo بپرس» رو بزن.' : '«برش» رو از نوار پایین بزن.'}
          </span>
          <button
            type="button"
            aria-label="بستن راهنما"
            onClick={() => setCoach(null)}
            className="relative grid size-8 shrink-0 place-items-center rounded-full text-faint after:absolute after:-inset-1 active:bg-hover"
          >
            <Icon name="x" size={15} strokeWidth={2.4} />
          </button>
        </m.div>
      )}
    </AnimatePresence>
  )
}
