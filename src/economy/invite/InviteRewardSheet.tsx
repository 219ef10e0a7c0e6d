/*
 * Celebrates an invite reward in a drawer, where a vessel fills up and the amount then springs
 * into view. The parent owns the state: a `moment` opens the drawer, and both the button and a
 * dismissal only call `onClose`, after which the parent has to pass null. With reduced motion the
 * vessel is full and the amount visible from the first render.
 */
import { useEffect, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { useReducedMotion } from '@/ui/env/signals'
import { Icon } from '@/ui/icons/Icon'
import { m } from '@/ui/motion/m'
import { fadeUp } from '@/ui/motion/presets'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { signedAmount } from '../balanceChange'
import { useLotExpiry } from '../useLotExpiry'
import { pourAfterMs, usePresentPour } from '../widgets/usePresentPour'
import { ValidUntilBadge } from '../widgets/ValidUntilBadge'
import { VelmorVessel } from '../widgets/VelmorVessel'
import { vesselLongPourMs } from '../widgets/vesselPour'
import type { InviteRewardMoment } from './inviteNews'

/**
 * Counted from mounting: the wait before the pour plus 70% of a long pour, so the amount shows up
 * while the vessel is still filling.
 */
const revealAfterMs = pourAfterMs + 0.7 * vesselLongPourMs

interface InviteRewardSheetProps {
  moment: InviteRewardMoment | null
  onClose: () => void
  layer?: number
}

export function InviteRewardSheet({ moment, onClose, layer = 96 }: InviteRewardSheetProps) {
  // The drawer's open state follows `moment`, but its content is drawn from `shown`, so that it
  // needn't go the instant `moment` turns null. The joined ids are the key: a moment with other
  // rewards mounts new content, which starts the pour and the reveal timer afresh.
  const shown = useLastShown(moment)
  return (
    <StudyDrawer
      open={moment !== null}
      onOpenChange={open => open || onClose()}
      title="هدیهٔ دعوت"
      maxHeight="80%"
      layer={layer}
    >
      {shown && <InviteRewardContent key={shown.ids.join()} moment={shown} onDone={onClose} />}
    </StudyDrawer>
  )
}

function InviteRewardContent({ moment, onDone }: { moment: InviteRewardMoment; onDone: () => void }) {
  const isStill = useReducedMotion()
  // The badge on how long the gift is valid is left out when there is no date.
  const { until } = useLotExpiry('invite')
  return (
    <ScrollColumn className="items-center gap-4 px-4.5 text-center">
      <FillingVessel velmor={moment.velmor} isStill={isStill} />
      <m.div variants={fadeUp} initial={isStill ? false : 'hidden'} animate="show">
        <p className="flex items-center justify-center gap-1.5 font-extrabold text-[12.5px] text-brand-text">
          <Icon name="users" size={15} strokeWidth={2.3} />
          دعوتت جواب داد
        </p>
        <p className="mt-1 font-black text-[19px] text-ink">
          {moment.friends} {moment.many ? 'اولین سؤال‌هاشون رو پرسیدن' : 'اولین سؤالش رو پرسید'}
        </p>
        <p className="mt-1 text-[13.5px] text-mut">
          <bdi dir="ltr">{toPersianDigits(moment.velmor)}</bdi> ولمور هدیه ریخت تو مخزنت. باز هم دعوت کن!
        </p>
        {until && <ValidUntilBadge until={until} className="mt-3.5" />}
      </m.div>
      <Button size="xl" block onClick={onDone}>
        دمت گرم
      </Button>
    </ScrollColumn>
  )
}

/**
 * The vessel's capacity is at least 60, so a small gift looks small: 20 fills a third of it, while
 * 60 or more fills it to the top. The level stays at 0 until `pour` is set, as there would be no
 * rise to show otherwise.
 */
function FillingVessel({ velmor, isStill }: { velmor: number; isStill: boolean }) {
  const pour = usePresentPour(!isStill)
  const [isRevealed, setIsRevealed] = useState(false)
  useEffect(() => {
    // No timer is needed here, since `isStill` alone makes the amount visible below.
    if (isStill) return
    const timer = setTimeout(() => setIsRevealed(true), revealAfterMs)
    return () => clearTimeout(timer)
  }, [isStill])

  return (
    <div aria-hidden className="relative mt-2 flex h-37.5 items-center">
      <VelmorVessel
        free={pour || isStill ? velmor : 0}
        freeCap={Math.max(velmor, 60)}
        reserve={0}
        width={84}
        pour={pour}
        live={false}
        flame={false}
      />
      <m.span
        dir="ltr"
        className="absolute -end-7 top-2 rounded-full bg-grad-brand px-2.5 py-0.5 font-black text-[16px] text-on-brand shadow-vm-brand"
        initial={false}
        animate={isRevealed || isStill ? { opacity: 1, scale: 1, y: 0 } : { opacity: 0, scale: 0.6, y: 8 }}
        transition={{ type: 'spring', stiffness: 420, damping: 22 }}
      >
        {signedAmount(velmor)}
      </m.span>
    </div>
  )
}
