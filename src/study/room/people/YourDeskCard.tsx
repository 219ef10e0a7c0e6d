import type { AvatarConfig } from '@/avatar/data/avatar'
import { FramedAvatarScene } from '@/avatar/scene/FramedAvatarScene'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import type { RoomActivity } from '../presence/ownPresence'
import { MinutesLabel } from '../shared/MinutesLabel'
import { RoomDecorStrip } from './RoomDecorStrip'

interface YourDeskCardProps {
  avatar: AvatarConfig
  doing: RoomActivity | null
  rank: number | null
  /** The number of people in today's race. */
  total: number
  seconds: number
  /** True when the others see this desk. */
  shared: boolean
  onDecorate: () => void
  onVisibility: () => void
}

const stateLines: Record<RoomActivity, string> = {
  break: 'داری استراحت می‌کنی',
  paused: 'مکث کردی',
  focus: 'سر تمرکزی؛ دقیقه‌هات داره می‌ره بالا',
}

/** The student's own desk as the others see it, with today's rank and time. */
export function YourDeskCard(props: YourDeskCardProps) {
  const { avatar, doing, rank, total, seconds, shared, onDecorate, onVisibility } = props
  const rankText = rank && toPersianDigits(rank)
  const totalText = toPersianDigits(total)
  return (
    <section aria-label="میز تو" className="overflow-hidden rounded-vm-xl bg-surf shadow-vm-card">
      <div className="relative">
        <FramedAvatarScene config={avatar} activity={doing ?? 'paused'} wide animated={false} radius={0} />
        <span className="absolute inset-0 bg-linear-to-b from-transparent from-45% to-black/85" />
        <button
          type="button"
          onClick={onVisibility}
          className="press-96 absolute start-3 top-3 flex h-8 items-center gap-1.5 rounded-full bg-black/55 px-3 font-bold text-[11.5px] text-white"
        >
          <Icon name={shared ? 'eye' : 'lock'} size={14} />
          {shared ? 'بقیه همین رو می‌بینن' : 'الان فقط خودت می‌بینی'}
          <Icon name="chev" size={11} strokeWidth={2.6} className="rotate-90 opacity-70" />
        </button>
        <div className="absolute inset-x-3.5 bottom-3 flex items-end gap-3 text-white">
          <div className="min-w-0 flex-1">
            <h2 className="font-black text-[17px]">میز تو</h2>
            <p className="text-[12px] text-white/80">{doing ? stateLines[doing] : 'صندلیت خالیه؛ تایمر رو روشن کن'}</p>
          </div>
          {rank && (
            <div className="shrink-0 text-end">
              <p role="img" aria-label={`رتبهٔ ${rankText} از ${totalText}`} className="leading-none">
                <span className="font-black text-[28px] text-[#B8F03C]">{rankText}</span>
                <span className="font-bold text-[12px] text-white/75"> / {totalText}</span>
              </p>
              <p className="mt-1 flex items-baseline justify-end gap-1 text-[11.5px] text-white/75">
                امروز <MinutesLabel seconds={seconds} className="text-white" unitClassName="text-white/75" />
              </p>
            </div>
          )}
        </div>
      </div>
      <RoomDecorStrip avatar={avatar} onDecorate={onDecorate} />
    </section>
  )
}
