/*
 * Shows the student's name, education and masked mobile number on a card with their avatar and
 * room. The user comes from the session, the avatar from the study state and the grade's label
 * from the student's placement, so each can arrive at its own time. Editing and decorating are
 * handed to the parent; only the education chip navigates by itself.
 */
import { maskMobile } from '@/auth/mobile/mobileNumber'
import { useSession } from '@/auth/session/sessionQuery'
import { placedWidgets } from '@/avatar/data/roomWidgets'
import { RoomProfileCard } from '@/avatar/scene/RoomProfileCard'
import { openPath } from '@/core/history/router'
import { useStudentPlacement } from '@/onboarding/useStudentPlacement'
import { useStudyAvatar } from '@/study/shared/studyPageState'
import { coachAttr } from '@/ui/activity/coachTarget'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { fullName } from './fullName'

/**
 * onDecorate serves both the portrait and the decorate button, so the parent can't tell which of
 * them was tapped.
 */
interface ProfileHeaderProps {
  onEdit: () => void
  onDecorate: () => void
}

/** Who the student is, over the room that is theirs. */
export function ProfileHeader({ onEdit, onDecorate }: ProfileHeaderProps) {
  const session = useSession()
  const avatar = useStudyAvatar()
  const { student } = useStudentPlacement()
  const user = session.data?.user
  // A user who is already known is shown at once, even while the query is pending. If it ends
  // without a user, the skeletons give way to the general name and the prompt to choose a grade.
  const isLoading = session.isPending && !user
  const mobile = maskMobile(user?.mobile)
  // The name of the grade comes from the catalogue, which may be missing without a network.
  const education = student?.label ?? (user?.grade_id ? 'مسیر تحصیلی' : undefined)

  return (
    <RoomProfileCard
      label="حساب من"
      avatar={avatar}
      interactive
      onPortrait={onDecorate}
      portraitLabel="آواتار و اتاق من"
      aside={
        <>
          <DecorateButton isFirst={placedWidgets(avatar.widgets).length === 0} onClick={onDecorate} />
          <IconButton label="ویرایش پروفایل" size={36} round onClick={onEdit}>
            <Icon name="edit" size={16} />
          </IconButton>
        </>
      }
      name={
        isLoading ? (
          <Skeleton className="h-6 w-36" />
        ) : (
          <h1 className="truncate font-bold text-[21px] text-ink leading-8">{fullName(user) || 'دانش‌آموز ولمور'}</h1>
        )
      }
    >
      {isLoading ? <Skeleton className="h-7 w-44 rounded-full" /> : <EducationChip label={education} />}
      {mobile && (
        <span dir="ltr" className="text-[12px] text-faint tabular-nums">
          {mobile}
        </span>
      )}
    </RoomProfileCard>
  )
}

/** Stands out until the student has said where in school they are. */
function EducationChip({ label }: { label: string | undefined }) {
  // A label of any kind gives the quiet look, and that includes the general one for a grade whose
  // name is missing, so a student who has chosen isn't asked again. The pseudo-element widens the
  // touch area by 6px above and below: with Tailwind's default spacing, the 28px chip can be
  // tapped over 40px.
  return (
    <button
      type="button"
      onClick={() => openPath('/profile/education')}
      className={mergeClassNames(
        'press-96 relative flex h-7 min-w-0 items-center gap-1.5 rounded-full ps-2.5 pe-2 font-bold text-[12px] after:absolute after:-inset-y-1.5 after:inset-x-0',
        label ? 'bg-raised text-mut inset-ring inset-ring-line' : 'bg-brand-quiet text-brand-text',
      )}
    >
      <Icon name="cap" size={14} className="shrink-0" />
      <span className="truncate">{label ?? 'پایه و رشته‌ات رو انتخاب کن'}</span>
      <Icon name="chev" size={12} strokeWidth={2.4} className="shrink-0 rotate-90 opacity-70" />
    </button>
  )
}

/** While the room is still bare, it asks to be furnished. */
function DecorateButton({ isFirst, onClick }: { isFirst: boolean; onClick: () => void }) {
  // isFirst changes only the halo and the words; the action stays the same. The halo is absolutely
  // positioned, so the icon needs its own relative position to be painted above it. With reduced
  // motion the halo stays but doesn't pulse.
  return (
    <button
      type="button"
      onClick={onClick}
      {...coachAttr('profile.room')}
      className="press-96 flex h-9 min-w-0 items-center gap-2 rounded-full bg-raised ps-1 pe-3.5 font-extrabold text-[12.5px] text-ink inset-ring inset-ring-line-strong"
    >
      <span className="relative grid size-7 shrink-0 place-items-center rounded-full bg-brand text-on-brand">
        {isFirst && (
          <span className="absolute inset-0 animate-[haloPulse_1.8s_ease-out_infinite] rounded-full bg-brand opacity-40 motion-reduce:animate-none" />
        )}
        <Icon name="palette" size={15} strokeWidth={2.4} className="relative" />
      </span>
      <span className="truncate">{isFirst ? 'اتاقت رو بچین' : 'آواتار و اتاق'}</span>
    </button>
  )
}
