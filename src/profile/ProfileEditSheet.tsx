/*
 * Lets the student change their name in a drawer and reach the avatar studio from it. The sheet
 * itself holds only whether the studio is shown; the form holds the typed text, the count of
 * refused submits and the saving flag. A submit is checked by the same name rules as in
 * onboarding, then sent through the profile save, and the sheet closes only if that form is still
 * mounted. A failed save leaves the text in place for another try.
 */
import { type FormEvent, useState } from 'react'
import { describeAuthError } from '@/auth/authApi'
import { AuthField } from '@/auth/controls/AuthField'
import { maskMobile } from '@/auth/mobile/mobileNumber'
import { AvatarPortrait } from '@/avatar/scene/AvatarPortrait'
import { LateAvatarStudio } from '@/avatar/studio/LateAvatarStudio'
import type { User } from '@/core/session/records'
import { checkNames } from '@/onboarding/welcome/nameRules'
import { useStudyAvatar } from '@/study/shared/studyPageState'
import { useMounted } from '@/ui/activity/useMounted'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useOpeningKey } from '@/ui/sheet/useOpeningKey'
import { Card } from '@/ui/surfaces/Card'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { showToast } from '@/ui/toast/toast'
import { ToneTile } from './rows/ToneTile'
import { useProfileSave } from './useProfileSave'

/**
 * Without a profile the form still renders, with empty names and a dash for the mobile number.
 */
interface ProfileEditSheetProps {
  open: boolean
  onClose: () => void
  profile?: User
}

/** The name by which the app and the tutor call the student, and the way to their looks. */
export function ProfileEditSheet({ open, onClose, profile }: ProfileEditSheetProps) {
  // This value is the key of NameForm, so whenever it changes React mounts a new form, without the
  // old typed text, error count or saving flag.
  const opening = useOpeningKey(open)
  // The studio is rendered beside the drawer and not inside it, and exists only while this is
  // true. Closing it leaves the drawer as it was.
  const [isDressing, setIsDressing] = useState(false)
  return (
    <>
      <StudyDrawer
        open={open}
        onOpenChange={isOpen => isOpen || onClose()}
        title="ویرایش پروفایل"
        maxHeight="92%"
        virtualKeyboardAware
      >
        <SheetHeader title="ویرایش پروفایل" subtitle="آواتارت و اسمی که ولمور و dazo صدات می‌زنن" onClose={onClose} />
        <ScrollColumn>
          <AvatarCard onEdit={() => setIsDressing(true)} />
          <NameForm key={opening} profile={profile} onSaved={onClose} />
        </ScrollColumn>
      </StudyDrawer>
      {isDressing && <LateAvatarStudio view="room" onClose={() => setIsDressing(false)} />}
    </>
  )
}

/**
 * The portrait and the button next to it share one onEdit, so both lead to the same place.
 */
function AvatarCard({ onEdit }: { onEdit: () => void }) {
  const avatar = useStudyAvatar()
  return (
    <Card tone="raised" className="flex items-center gap-3">
      <button type="button" aria-label="ویرایش آواتار" onClick={onEdit} className="press-96 shrink-0 rounded-[18px]">
        <AvatarPortrait config={avatar} size={60} className="rounded-[18px]" />
      </button>
      <span className="min-w-0 flex-1">
        <span className="block font-extrabold text-[14px] text-ink">آواتار و اتاق</span>
        <span className="block text-pretty text-[11.5px] text-faint leading-relaxed">
          چهره، میز، اتاق و ویجت‌ها؛ همین عکس پروفایلته
        </span>
      </span>
      <Button variant="tonal" size="sm" icon={<Icon name="edit" size={15} />} onClick={onEdit}>
        ویرایش
      </Button>
    </Card>
  )
}

function NameForm({ profile, onSaved }: { profile: User | undefined; onSaved: () => void }) {
  const save = useProfileSave()
  // Missing names become empty strings, which keeps both inputs controlled from the first render.
  const kept = { firstName: profile?.first_name ?? '', lastName: profile?.last_name ?? '' }
  // Only what was typed is held here. A name that changes on another device shows up in a field that is untouched.
  const [typed, setTyped] = useState<Partial<typeof kept>>({})
  // Zero means that no submit has been refused yet, and no error is shown while the student is
  // still typing. It also goes to the fields as errorKey, so a repeated refusal differs from the
  // last one even if its text is the same.
  const [refusals, setRefusals] = useState(0)
  const [isSaving, setIsSaving] = useState(false)
  const mounted = useMounted()
  // Typed values win, even empty ones: with kept "رها" and typed { firstName: '' } the field stays
  // empty and doesn't jump back to the kept name.
  const names = { ...kept, ...typed }
  // After the first refusal the check runs on each render, so a message goes away as soon as its
  // name is valid.
  const errors = refusals ? checkNames(names) : {}
  // Compares the raw text: a space added at the end counts as a change, while typing the old name
  // back disables the button again.
  const isUnchanged = names.firstName === kept.firstName && names.lastName === kept.lastName
  const mobile = maskMobile(profile?.mobile)

  const submit = async (event: FormEvent) => {
    event.preventDefault()
    if (isSaving || isUnchanged) return
    // The names are checked afresh, because errors is still empty before the first refusal. The
    // check measures trimmed text, and the save sends it trimmed too, so 64 letters with spaces
    // around them pass.
    const found = checkNames(names)
    if (found.firstName || found.lastName) return setRefusals(refusals + 1)
    setIsSaving(true)
    try {
      // The other name may have been changed on another device, of which this one hasn't heard yet.
      await save({ first_name: typed.firstName?.trim(), last_name: typed.lastName?.trim() })
      showToast.success('اسمت ذخیره شد')
      // The sheet may have been closed and opened again, for the next change.
      if (mounted.current) onSaved()
    } catch (failure) {
      showToast.error(describeAuthError(failure))
    }
    // Reached after success and failure alike, since the catch block doesn't return; without it a
    // failed save would leave the fields read-only.
    setIsSaving(false)
  }

  return (
    <form noValidate onSubmit={submit} className="flex flex-col gap-3.5">
      <div className="grid grid-cols-2 items-start gap-2.5">
        <AuthField
          label="اسم"
          icon="user"
          autoComplete="given-name"
          readOnly={isSaving}
          value={names.firstName}
          onChange={event => setTyped({ ...typed, firstName: event.target.value })}
          error={errors.firstName}
          errorKey={refusals}
        />
        <AuthField
          label="فامیلی"
          autoComplete="family-name"
          readOnly={isSaving}
          value={names.lastName}
          onChange={event => setTyped({ ...typed, lastName: event.target.value })}
          error={errors.lastName}
          errorKey={refusals}
        />
      </div>
      <div className="flex items-center gap-3 rounded-vm-lg bg-sunk p-3 inset-ring inset-ring-line">
        <ToneTile tone="neutral" icon="phone" />
        <span className="shrink-0 grow">
          <span className="block font-bold text-[11.5px] text-faint">شمارهٔ موبایل</span>
          <bdi dir="ltr" className="block text-end font-bold text-[14px] text-ink tabular-nums">
            {mobile || '—'}
          </bdi>
        </span>
        <span className="flex min-w-0 items-center gap-1 text-[11px] text-faint">
          <Icon name="lock" size={13} className="shrink-0" />
          حساب با همین شماره‌ست
        </span>
      </div>
      <Button
        type="submit"
        size="lg"
        block
        icon={<Icon name="check" size={18} strokeWidth={2.6} />}
        loading={isSaving}
        disabled={isUnchanged}
      >
        ذخیرهٔ اسم
      </Button>
    </form>
  )
}
