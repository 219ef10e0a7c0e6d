import { useRef, useState } from 'react'
import { goBack, replacePath } from '@/core/history/router'
import { trackEvent } from '@/core/telemetry/telemetry'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { StepFrame } from '@/ui/steps/StepFrame'
import { showToast } from '@/ui/toast/toast'
import { describeAuthError } from '../authApi'
import { ResendCountdown } from '../controls/ResendCountdown'
import { SignInHeroArt } from '../controls/SignInHeroArt'
import { FlowNumber } from '../FlowNumber'
import { useLoginFlowStore } from '../loginFlow'
import { RequireLoginFlow } from '../RequireLoginFlow'
import { useSafeReturnTo, withReturnTo } from '../session/returnTo'
import { BaleDeliveryNotice } from './BaleDeliveryNotice'
import { CodeEntryForm } from './CodeEntryForm'
import { restartOtpAutofill } from './otpAutofill'
import { extractOtpCode, otpLength } from './otpCode'
import { requestCodeAgain } from './requestCodeAgain'
import { useCodeSignIn } from './useCodeSignIn'
import { resendWaitSeconds, useResendTimer } from './useResendTimer'

const formId = 'code-sign-in'

/** The wait after which a student may want another way to the code. */
const patienceSeconds = 30

/** Signing in with the code that was sent to the number. */
export const OtpLoginScreen = () => (
  <RequireLoginFlow>
    <OtpLogin />
  </RequireLoginFlow>
)

function OtpLogin() {
  const returnTo = useSafeReturnTo()
  const flow = useLoginFlowStore()
  const signIn = useCodeSignIn(flow.flowId!, returnTo)
  const timer = useResendTimer()
  const [resending, setResending] = useState(false)
  const boxes = useRef<HTMLInputElement>(null)

  const resend = async () => {
    if (timer.left > 0 || resending) return
    setResending(true)
    try {
      const sent = await requestCodeAgain(flow.flowId!, flow.mobile!)
      restartOtpAutofill()
      trackEvent('login_otp_resend')
      flow.setFlow({ mobile: flow.mobile!, nextStep: 'otp', ...sent })
      timer.restart()
      signIn.reset()
      boxes.current?.focus()
      if (sent.otpSent) showToast.success('کد تازه فرستاده شد')
    } catch (failure) {
      showToast.error(describeAuthError(failure))
    }
    setResending(false)
  }

  const paste = async () => {
    let text: string
    try {
      text = await navigator.clipboard.readText()
    } catch {
      boxes.current?.focus()
      return
    }
    const code = extractOtpCode(text)
    if (code) signIn.enter(code)
    else showToast.error('کد ۶ رقمی پیدا نشد')
  }

  const welcome = signIn.state === 'ok'
  return (
    <StepFrame
      onBack={goBack}
      hero={<SignInHeroArt kind="otp" />}
      title="کد تأیید"
      description={
        <>
          <p>
            کد ۶ رقمی شمارهٔ <FlowNumber /> را وارد کن
          </p>
          <Button
            variant="ghost"
            size="sm"
            className="mt-1 text-brand-text"
            icon={<Icon name="edit" size={15} />}
            onClick={() => replacePath(withReturnTo('/auth/mobile', returnTo))}
          >
            ویرایش شماره
          </Button>
        </>
      }
      footer={
        <Button
          size="xl"
          block
          type="submit"
          form={formId}
          loading={signIn.state === 'checking'}
          disabled={signIn.code.length < otpLength || welcome}
          className={welcome ? 'opacity-100 after:opacity-0' : undefined}
        >
          {welcome ? 'خوش اومدی!' : 'ورود'}
        </Button>
      }
    >
      <div className="flex flex-col items-center gap-2.5">
        <CodeEntryForm id={formId} entry={signIn} boxes={boxes} />
        {(flow.baleDelivery === 'sent' || !flow.otpSent || resendWaitSeconds - timer.left >= patienceSeconds) && (
          <BaleDeliveryNotice delivery={flow.baleDelivery} loginUrl={flow.baleLoginUrl} />
        )}
        <ResendCountdown left={timer.left} total={resendWaitSeconds} busy={resending} onResend={resend} />
        {'clipboard' in navigator && 'readText' in navigator.clipboard && (
          <Button variant="secondary" size="lg" block icon={<Icon name="copy" size={18} />} onClick={paste}>
            چسباندن کد از پیامک
          </Button>
        )}
      </div>
    </StepFrame>
  )
}
