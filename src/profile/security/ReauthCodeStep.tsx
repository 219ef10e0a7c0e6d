/*
 * Shows the step where the student types an SMS code to confirm who they are. usePasswordChange
 * has already requested the first code when this appears, so the step itself sends one only on a
 * resend. useCodeEntry holds the digits and checks them with verifyReauthCode; a right code leads
 * to onVerified, which in PasswordForm repeats the waiting change.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { requestReauthCode, verifyReauthCode } from '@/auth/accountApi'
import { describeAuthError } from '@/auth/authApi'
import { CodeEntryForm } from '@/auth/code/CodeEntryForm'
import { restartOtpAutofill } from '@/auth/code/otpAutofill'
import { otpLength } from '@/auth/code/otpCode'
import { useCodeEntry } from '@/auth/code/useCodeEntry'
import { resendWaitSeconds, useResendTimer } from '@/auth/code/useResendTimer'
import { ResendCountdown } from '@/auth/controls/ResendCountdown'
import { maskMobile } from '@/auth/mobile/mobileNumber'
import { registerDrawerHistory } from '@/core/history/drawerHistory'
import { useMounted } from '@/ui/activity/useMounted'
import { Button } from '@/ui/controls/Button'
import { StepFrame } from '@/ui/steps/StepFrame'
import { showToast } from '@/ui/toast/toast'
import { HeroTile } from './HeroTile'

const formId = 'reauth-code'

interface ReauthCodeStepProps {
  /**
   * When masking gives nothing to show, the text speaks of the student's number in general words.
   */
  mobile: string | null
  onVerified: () => void
  onBack: () => void
}

/** Asks for the code that was sent by SMS, before a change that only the account's owner may make. */
export function ReauthCodeStep({ mobile, onVerified, onBack }: ReauthCodeStepProps) {
  const mounted = useMounted()
  const entry = useCodeEntry(verifyReauthCode, () => {
    // A student who went back while the code was being checked no longer wants the change.
    if (mounted.current) onVerified()
  })
  const timer = useResendTimer()
  const [isResending, setIsResending] = useState(false)
  const boxes = useRef<HTMLInputElement>(null)
  const masked = maskMobile(mobile)
  // PasswordForm passes a new onBack on each render. Through the effect event, the handler that is
  // registered once at mount still calls the latest one.
  const leave = useEffectEvent(onBack)
  // The phone's back button returns to the form, as the arrow does, and what was typed there stays.
  useEffect(() => registerDrawerHistory(() => leave()), [])

  const resend = async () => {
    if (isResending) return
    setIsResending(true)
    try {
      // Comes before the request, so that an earlier code on the phone isn't filled in for the new
      // one.
      restartOtpAutofill()
      await requestReauthCode()
      // Reached only when the request went through; after a failure the countdown and the typed
      // digits stay as they were.
      timer.restart()
      entry.reset()
      boxes.current?.focus()
    } catch (failure) {
      showToast.error(describeAuthError(failure))
    }
    // Runs after success and failure alike, since the catch ends the error here. Without it the
    // guard at the top would block further resends.
    setIsResending(false)
  }

  return (
    <StepFrame
      onBack={onBack}
      hero={<HeroTile tone="brand" icon="chat" />}
      title="اول یه تأیید کوچیک"
      description={
        <p>
          برای امنیت حسابت، کدی که به{' '}
          {masked ? (
            <bdi dir="ltr" className="font-bold text-ink">
              {masked}
            </bdi>
          ) : (
            'شماره‌ات'
          )}{' '}
          پیامک شد رو بنویس
        </p>
      }
      footer={
        <Button
          type="submit"
          form={formId}
          size="xl"
          block
          loading={entry.state === 'checking'}
          disabled={entry.code.length < otpLength || entry.state === 'ok'}
        >
          تأیید
        </Button>
      }
    >
      <div className="flex flex-col items-center gap-2.5">
        <CodeEntryForm id={formId} entry={entry} boxes={boxes} />
        <ResendCountdown left={timer.left} total={resendWaitSeconds} busy={isResending} onResend={resend} />
      </div>
    </StepFrame>
  )
}
