import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { AnimatePresence, m } from '@/ui/motion/m'
import type { TimerState } from '../../data/records/timer'
import { confirmCheckin, startTimer } from '../../data/timer/timerActions'
import { type Checkin, useCheckin } from '../useCheckin'

/** A stopwatch asks whether the student is still there, and says so when nobody answered. */
export function CheckinPrompt({ timer }: { timer: TimerState }) {
  const checkin = useCheckin(timer)
  return (
    <AnimatePresence initial={false}>
      {checkin && (
        <m.div
          key="checkin"
          data-checkin
          initial={{ opacity: 0, y: 8 }}
          animate={{ opacity: 1, y: 0 }}
          exit={{ opacity: 0, y: -8 }}
          transition={{ duration: 0.25, ease: [0.16, 1, 0.3, 1] }}
        >
          <CheckinCard {...checkin} />
        </m.div>
      )}
    </AnimatePresence>
  )
}

function CheckinCard({ state, minutes, secondsLeft }: Checkin) {
  const isDue = state === 'due'
  const passed = toPersianDigits(minutes)
  const left = toPersianDigits(Math.ceil(secondsLeft / 60))
  return (
    <div
      role="alert"
      className="flex items-center gap-3 rounded-vm-xl bg-ember-quiet p-3 inset-ring inset-ring-ember/30"
    >
      <span className="grid size-10.5 shrink-0 place-items-center rounded-vm-md bg-ember/16 text-ember-text">
        <Icon name={isDue ? 'hand' : 'pause'} size={20} />
      </span>
      <span className="min-w-0 flex-1">
        <strong className="block font-extrabold text-[14px] text-ink">
          {isDue ? 'هنوز داری می‌خونی؟' : `کرنومتر سر ${passed} دقیقه ایستاد`}
        </strong>
        <span className="block text-[11.5px] text-mut leading-relaxed">
          {isDue
            ? `${passed} دقیقه گذشت. تا ${left} دقیقهٔ دیگه جواب بدی، ادامه می‌ده.`
            : 'جواب ندادی، پس بعدش حساب نشد. هر وقت برگشتی از همونجا ادامه بده.'}
        </span>
      </span>
      <Button size="sm" pill variant="ember" onClick={() => (isDue ? confirmCheckin() : startTimer())}>
        {isDue ? 'ادامه می‌دم' : 'ادامه'}
      </Button>
    </div>
  )
}
