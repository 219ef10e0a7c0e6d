/*
 * Lets a student create, change or switch off the fixed password on one form. Saving checks the
 * new password locally first, and both actions then go through usePasswordChange as a request with
 * its own failure handler. While that hook holds a change that waits for an SMS code,
 * ReauthCodeStep takes the form's place, and the typed values survive because their state lives
 * here. A finished change empties the form, and a refused one is explained under a field or in a
 * toast.
 */
import { type ComponentProps, type FormEvent, useState } from 'react'
import { disablePassword, setPassword } from '@/auth/accountApi'
import { describeAuthError, readErrorCode } from '@/auth/authApi'
import type { PasswordStatus } from '@/auth/authRecords'
import { AuthField } from '@/auth/controls/AuthField'
import { PasswordVisibilityToggle } from '@/auth/controls/PasswordVisibilityToggle'
import { ApiError } from '@/core/api/apiError'
import { goBack } from '@/core/history/router'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { StepFrame } from '@/ui/steps/StepFrame'
import { Badge } from '@/ui/surfaces/Badge'
import { Card } from '@/ui/surfaces/Card'
import { showToast } from '@/ui/toast/toast'
import { checkNewPassword } from './checkNewPassword'
import { HeroTile } from './HeroTile'
import { ReauthCodeStep } from './ReauthCodeStep'
import { usePasswordChange } from './usePasswordChange'

/**
 * The submit button sits in the footer and not among the form's children, so this id ties the two
 * together.
 */
const formId = 'fixed-password'
const nothing = { current: '', password: '', repeated: '' }

type Fields = typeof nothing

export function PasswordForm({ status, mobile }: { status: PasswordStatus; mobile: string | null }) {
  const { enabled } = status
  const [fields, setFields] = useState(nothing)
  // A missing or undefined entry means that the field has no complaint.
  const [errors, setErrors] = useState<Partial<Fields>>({})
  // Grows with each refusal, so errorKey changes even when the same message comes twice in a row.
  const [refusals, setRefusals] = useState(0)
  const [isVisible, setIsVisible] = useState(false)
  const [isArmed, setIsArmed] = useState(false)

  // Replaces the whole set of errors, so a complaint from an earlier attempt doesn't linger under
  // another field. The count uses an updater because a failure handler may run several renders
  // after it was created.
  const refuse = (found: Partial<Fields>) => {
    setErrors(found)
    setRefusals(count => count + 1)
  }
  // Runs once the change has gone through and the status was asked for again. Nothing else disarms
  // the off button, so after a refusal a single press sends the request again.
  const change = usePasswordChange(() => {
    setFields(nothing)
    setErrors({})
    setIsArmed(false)
  })
  const { running, waiting } = change

  // This has to stay below the hooks, which React needs in the same order on each render.
  if (waiting) return <ReauthCodeStep mobile={mobile} onVerified={change.repeat} onBack={change.cancel} />

  const save = (event: FormEvent) => {
    event.preventDefault()
    if (running) return
    const { current, password, repeated } = fields
    const found = checkNewPassword(password, repeated)
    // Seven characters give an error for the password and nothing is sent; an empty result lets
    // the request go out.
    if (found.password || found.repeated) return refuse(found)
    void change.run({
      kind: 'save',
      // The closure keeps the values of this submit, so a repeat after the SMS code sends exactly
      // these.
      send: () => setPassword({ new_password: password, current_password: current }),
      doneText: enabled ? 'رمزت عوض شد' : 'رمز ساخته شد',
      // Any failure other than a wrong current password is explained under the new password's
      // field.
      onFailure: error => refuse(isWrongPassword(error) ? wrongPassword : { password: describeAuthError(error) }),
    })
  }

  const switchOff = () => {
    // The first press only arms the button and changes its label; the next one sends the request.
    if (!isArmed) return setIsArmed(true)
    void change.run({
      kind: 'off',
      send: () => disablePassword(fields.current),
      doneText: 'رمز خاموش شد',
      // Other failures go to a toast, because the new password's field plays no part in switching
      // off.
      onFailure: error => (isWrongPassword(error) ? refuse(wrongPassword) : showToast.error(describeAuthError(error))),
    })
  }

  // Builds what the three fields share and leaves the label to the caller. They read one
  // visibility flag, so a single toggle shows or hides them all.
  const field = (name: keyof Fields): Omit<ComponentProps<typeof AuthField>, 'label'> => ({
    icon: 'lock',
    type: isVisible ? 'text' : 'password',
    dir: 'ltr',
    autoComplete: name === 'current' ? 'current-password' : 'new-password',
    value: fields[name],
    // Typing clears the complaint of this field alone.
    onChange: event => {
      setFields({ ...fields, [name]: event.target.value })
      setErrors({ ...errors, [name]: undefined })
    },
    error: errors[name],
    errorKey: refusals,
    trailing: <PasswordVisibilityToggle visible={isVisible} onToggle={() => setIsVisible(!isVisible)} />,
  })

  return (
    <StepFrame
      onBack={goBack}
      hero={<HeroTile tone="info" icon="shield" />}
      title="رمز ثابت"
      description={
        enabled
          ? 'با شماره و همین رمز، بدون منتظر پیامک ماندن وارد می‌شی.'
          : 'یه رمز بساز تا دفعه‌های بعد بدون منتظر پیامک ماندن وارد شی. ورود با پیامک هم همیشه هست.'
      }
      footer={
        <>
          <Button type="submit" form={formId} size="xl" block loading={running === 'save'} disabled={running !== null}>
            {enabled ? 'عوض کردن رمز' : 'ساختن رمز ثابت'}
          </Button>
          {enabled && (
            <Button
              variant={isArmed ? 'danger' : 'ghost'}
              size="lg"
              block
              icon={<Icon name="lock" size={18} />}
              loading={running === 'off'}
              disabled={running !== null}
              onClick={switchOff}
            >
              {isArmed ? 'مطمئنی؟ دوباره بزن تا خاموش شه' : 'خاموش کردن رمز ثابت'}
            </Button>
          )}
        </>
      }
    >
      <form id={formId} noValidate onSubmit={save} className="flex flex-col gap-3">
        <StatusCard {...status} />
        {enabled && (
          <>
            <AuthField {...field('current')} label="رمز فعلی" />
            <Hint>یادت نیست؟ خالی بذار؛ با یه کد پیامکی تأییدت می‌کنیم.</Hint>
          </>
        )}
        <AuthField {...field('password')} label={enabled ? 'رمز جدید' : 'رمز ثابت'} />
        <AuthField {...field('repeated')} label="تکرار رمز" />
        <Hint>حداقل ۸ حرف؛ نه شماره‌ات، نه چیزی مثل ۱۲۳۴۵۶۷۸.</Hint>
      </form>
    </StepFrame>
  )
}

const wrongPassword = { current: 'رمز درست نیست.' }

/** The server found nothing wrong with the new password, but the current one is not the account's. */
const isWrongPassword = (error: unknown) =>
  error instanceof ApiError && readErrorCode(error.body) === 'INVALID_CREDENTIALS'

const Hint = ({ children }: { children: string }) => (
  <p className="text-pretty px-1 text-[12px] text-faint leading-[1.8]">{children}</p>
)

const changeDate = new Intl.DateTimeFormat('fa-IR', { dateStyle: 'medium' })

function StatusCard({ enabled, changed_at }: PasswordStatus) {
  // A date that can't be parsed gives NaN, which is falsy, so the card then says only that the
  // password is on.
  const changedAt = Date.parse(changed_at ?? '')
  const changed = changedAt ? `آخرین تغییر: ${changeDate.format(changedAt)}` : 'روشنه'
  return (
    <Card className="flex items-center justify-between gap-3">
      <span className="min-w-0">
        <span className="block font-extrabold text-[14px] text-ink">ورود با رمز</span>
        <span className="block truncate text-[12px] text-faint">{enabled ? changed : 'هنوز رمزی نساختی'}</span>
      </span>
      <Badge tone={enabled ? 'brand' : 'neutral'}>{enabled ? 'روشن' : 'خاموش'}</Badge>
    </Card>
  )
}
