import { maskMobile } from '@/auth/mobile/mobileNumber'
import { useSession } from '@/auth/session/sessionQuery'
import { placedWidgets } from '@/avatar/data/roomWidgets'
import { RoomProfileCard } from '@/avatar/scene/RoomProfileCard'
import { useStudentPlacement } from '@/onboarding/useStudentPlacement'
import { useStudyAvatar } from '@/study/shared/studyPageState'
import { coachAttr } from '@/ui/activity/coachTarget'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'

/** Who the student is, over the room that is theirs. */
export function ProfileHeader({ onDecorate }: { onDecorate: () => void }) {
  const session = useSession()
  const avatar = useStudyAvatar()
  const { student } = useStudentPlacement()
  const user = session.data?.user
  const isLoading = session.isPending && !user
  const name = [user?.first_name, user?.last_name]
    .map(part => part?.trim())
    .filter(Boolean)
    .join(' ')
  const mobile = maskMobile(user?.mobile)

  return (
    <RoomProfileCard
      label="حساب من"
      avatar={avatar}
      interactive
      onPortrait={onDecorate}
      portraitLabel="آواتار و اتاق من"
      aside={<DecorateButton isFirst={placedWidgets(avatar.widgets).length === 0} onClick={onDecorate} />}
      name={
        isLoading ? (
          <Skeleton className="h-6 w-36" />
        ) : (
          <h1 className="truncate font-bold text-[21px] text-ink leading-8">{name || 'دانش‌آموز ولمور'}</h1>
        )
      }
    >
      {isLoading && <Skeleton className="h-7 w-44 rounded-full" />}
      {student && (
        <span className="flex h-7 items-center gap-1.5 rounded-full bg-raised px-2.5 font-bold text-[12px] text-mut inset-ring inset-ring-line">
          <Icon name="cap" size={14} />
          {student.label}
        </span>
      )}
      {mobile && (
        <span dir="ltr" className="text-[12px] text-faint tabular-nums">
          {mobile}
        </span>
      )}
    </RoomProfileCard>
  )
}

/** While the room is still bare, it asks to be furnished. */
function DecorateButton({ isFirst, onClick }: { isFirst: boolean; onClick: () => void }) {
  return (
    <button
      type="button"
      onClick={onClick}
      {...coachAttr('profile.room')}
      className="press-96 flex h-9 items-center gap-2 rounded-full bg-raised ps-1 pe-3.5 font-extrabold text-[12.5px] text-ink inset-ring inset-ring-line-strong"
    >
      <span className="relative grid size-7 place-items-center rounded-full bg-brand text-on-brand">
        {isFirst && (
          <span className="absolute inset-0 animate-[haloPulse_1.8s_ease-out_infinite] rounded-full bg-brand opacity-40 motion-reduce:animate-none" />
        )}
        <Icon name="palette" size={15} strokeWidth={2.4} className="relative" />
      </span>
      {isFirst ? 'اتاقت رو بچین' : 'آواتار و اتاق'}
    </button>
  )
}
