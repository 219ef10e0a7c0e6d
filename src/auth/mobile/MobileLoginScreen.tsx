import { type FormEvent, useRef, useState } from 'react'
import { openInApp } from '@/core/history/openInApp'
import { openStep } from '@/core/history/router'
import { lateComponent } from '@/core/launch/lateComponent'
import { trackEvent, trackImportantEvent } from '@/core/telemetry/telemetry'
import { BurningMark } from '@/ui/brand/BurningMark'
import { burningMarkVideo } from '@/ui/brand/brandVideo'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { StepFrame } from '@/ui/steps/StepFrame'
import { describeAuthError, getLoginPlatform, startLogin } from '../authApi'
import type { LoginFlow } from '../authRecords'
import { restartOtpAutofill } from '../code/otpAutofill'
import { readPendingCampaign } from '../gifts/campaignCode'
import { GiftCodeEntry, type TypedGiftCode } from '../gifts/GiftCodeEntry'
import { deliveryFields, useLoginFlowStore } from '../loginFlow'
import { AuthPreviewSlider } from '../preview/AuthPreviewSlider'
import { RequireGuest } from '../session/guards'
import { useSafeReturnTo, withReturnTo } from '../session/returnTo'
import { MobileNumberField } from './MobileNumberField'
import { isValidMobile, mobileLength } from './mobileNumber'

const PendingOccasionGiftCard = lateComponent<object>(
  () => import('@/economy/occasions/guest/PendingOccasionGiftCard').then(file => file.PendingOccasionGiftCard),
  { when: 'start' },
)

const formId = 'mobile-sign-in'

/** Where signing in and signing up begin. */
export const MobileLoginScreen = () => (
  <RequireGuest>
    <MobileLogin />
  </RequireGuest>
)

function MobileLogin() {
  const returnTo = useSafeReturnTo()
  // Asked for at once, so that it is there when the student has typed the number.
  const [platform] = useState(() => getLoginPlatform().catch(() => undefined))
  // In the store, so that it is still there after a look at the terms or back from the code.
  const mobile = useLoginFlowStore(flow => flow.mobile) ?? ''
  const [error, setError] = useState<{ text: string; attempt: number }>()
  const [busy, setBusy] = useState(false)
  const typedGiftCode = useRef<TypedGiftCode>(null)

  const refuse = (text: string) => setError(last => ({ text, attempt: (last?.attempt ?? 0) + 1 }))

  const submit = async (event: FormEvent) => {
    event.preventDefault()
    if (busy) return
    if (!isValidMobile(mobile)) {
      trackEvent('login_mobile_invalid')
      refuse(mobile.length < mobileLength ? 'شماره باید ۱۱ رقم باشد و با ۰۹ شروع شود.' : 'شمارهٔ موبایل معتبر وارد کن.')
      return
    }
    setBusy(true)
    // The gift counts only if its code is known when the sign-up starts.
    if ((await typedGiftCode.current?.settle()) === false) return setBusy(false)
    restartOtpAutofill()
    try {
      const flow = await startLogin({ mobile, platform: await platform, campaign: readPendingCampaign() })
      trackEvent(eventOf(flow))
      const { setFlow, setReturnTo } = useLoginFlowStore.getState()
      setReturnTo(returnTo)
      setFlow({
        flowId: flow.flow_id,
        mobile,
        nextStep: flow.next_step,
        ...deliveryFields(flow),
      })
      openStep(withReturnTo(flow.next_step === 'password' ? '/auth/password' : '/auth/otp', returnTo))
    } catch (failure) {
      trackImportantEvent('login_start_failed')
      refuse(describeAuthError(failure))
      setBusy(false)
    }
  }

  return (
    <StepFrame
      hero={<BurningMark size={112} video={burningMarkVideo} />}
      title="ولمور رو روشن کن"
      description="با شمارهٔ موبایل وارد شو یا ثبت‌نام کن؛ کمتر از یک دقیقه."
      footer={
        <>
          <Button
            type="submit"
            form={formId}
            size="xl"
            block
            loading={busy}
            trailing={<Icon name="fwd" size={20} strokeWidth={2.6} />}
          >
            {busy ? 'در حال بررسی…' : 'ادامه'}
          </Button>
          <LegalLine />
        </>
      }
    >
      <form id={formId} noValidate onSubmit={submit}>
        <MobileNumberField
          value={mobile}
          onChange={digits => {
            useLoginFlowStore.getState().setMobile(digits)
            setError(undefined)
          }}
          error={error?.text}
          errorKey={error?.attempt}
          disabled={busy}
          autoFocus
        />
      </form>
      <div className="flex flex-col gap-3.5 pt-1">
        <GiftCodeEntry disabled={busy} typed={typedGiftCode} />
        <PendingOccasionGiftCard />
        <AuthPreviewSlider />
      </div>
    </StepFrame>
  )
}

function eventOf({ next_step, otp_sent }: LoginFlow) {
  if (next_step === 'password') return 'login_password_asked'
  return otp_sent ? 'login_otp_sent' : 'login_otp_link_required'
}

const LegalLine = () => (
  <p className="text-center text-[12px] leading-6 text-faint">
    با زدن «ادامه»، <LegalLink path="/legal/terms">قوانین</LegalLink> و{' '}
    <LegalLink path="/legal/privacy">حریم خصوصی</LegalLink> ولمور رو می‌پذیری.
  </p>
)

const LegalLink = ({ path, children }: { path: string; children: string }) => (
  <a href={path} className="font-bold text-mut underline decoration-line-strong underline-offset-4" onClick={openInApp}>
    {children}
  </a>
)
