import { useState } from 'react'
import { LateAvatarStudio } from '@/avatar/studio/LateAvatarStudio'
import { toPersianDigits } from '@/core/format/persian'
import { minuteMs } from '@/core/time/durations'
import { useIdleTask } from '@/core/time/idle'
import { useClockTick } from '@/ui/activity/useClockTick'
import { Icon } from '@/ui/icons/Icon'
import type { PresenceEntry } from '../../data/records/room'
import { useStudyStore } from '../../data/store/studyStore'
import { useShownToOthers } from '../presence/shownToOthers'
import { PresenceAvatar } from '../shared/PresenceAvatar'

/** The student's own desk, which opens the studio for it. */
export function OwnDeskRow({ self }: { self: PresenceEntry | null }) {
  const avatar = useStudyStore(state => state.preferences.avatar)
  const isShown = useShownToOthers()
  const now = useClockTick()
  const [isStudioOpen, setStudioOpen] = useState(false)
  useIdleTask(LateAvatarStudio.loadAhead)
  return (
    <>
      <button
        type="button"
        aria-label="آواتار و اتاق من"
        onClick={() => setStudioOpen(true)}
        className="press-98 flex items-center gap-3 rounded-2xl bg-sunk p-2.5 text-start"
      >
        <PresenceAvatar person={{ avatar, activity: self?.activity ?? 'paused' }} size={36} ring={self !== null} />
        <span className="min-w-0 flex-1">
          <span className="block font-extrabold text-[13px] text-ink">تو</span>
          <span className="block text-pretty text-[11.5px] text-faint leading-snug">
            {deskText(self, isShown, now)}
          </span>
        </span>
        <span className="flex shrink-0 items-center gap-1 font-bold text-[11.5px] text-mut">
          <Icon name="edit" size={14} />
          آواتار من
        </span>
      </button>
      {isStudioOpen && <LateAvatarStudio view="desk" tab="me" onClose={() => setStudioOpen(false)} />}
    </>
  )
}

function deskText(self: PresenceEntry | null, isShown: boolean, now: number) {
  if (!isShown) return 'در جمع مطالعه نمایش داده نمی‌شی'
  if (!self) return 'میزت آماده‌ست؛ با «شروع» وارد اتاق می‌شی'
  if (self.activity === 'break') return 'داری استراحت می‌کنی'
  if (self.activity === 'paused') return 'مکث کردی'
  const minutes = Math.floor((now - Date.parse(self.started_at)) / minuteMs)
  return minutes > 0 ? `${toPersianDigits(minutes)} دقیقه‌ست که سر تمرکزی` : 'تازه سر تمرکز نشستی'
}
