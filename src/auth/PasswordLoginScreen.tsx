import { type FormEvent, useState } from 'react'
import { ApiError } from '@/core/api/apiError'
import { goBack, openStep } from '@/core/history/router'
import { trackEvent } from '@/core/telemetry/telemetry'
import { storePendingInviteCode } from '@/economy/pendingCodes'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { StepFrame } from '@/ui/steps/StepFrame'
import { showToast } from '@/ui/toast/toast'
import { describeAuthError, loginWithPassword, readErrorCode, requestLoginCode } from './authApi'
import { AuthField } from './controls/AuthField'
import { PasswordVisibilityToggle } from './controls/PasswordVisibilityToggle'
import { SignInHeroArt } from './controls/SignInHeroArt'
import { FlowNumber } from './FlowNumber'
import { storePendingCampaign } from './gifts/campaignCode'
import { deliveryFields, useLoginFlowStore } from './loginFlow'
import { RequireLoginFlow } from './RequireLoginFlow'
import { leaveSignIn, useSafeReturnTo, withReturnTo } from './session/returnTo'
import { useSessionCache } from './session/sessionQuery'

const formId = 'password-sign-in'

/** The sign-in with the account's fixed password, which also leads to the sign-in with a code. */
export const PasswordLoginScreen = () => (
  <RequireLoginFlow>
    <PasswordLogin />
  </RequireLoginFlow>
)

function PasswordLogin() {
  const returnTo = useSafeReturnTo()
  const session = useSessionCache()
  const flow = useLoginFlowStore()
  const [password, setPassword] = useState('')
  const [shown, setShown] = useState(false)
  const [error, setError] = useState<{ text: string; attempt: number }>()
  const [busy, setBusy] = useState<'password' | 'code'>()

  const refuse = (text: string) => setError(last => ({ text, attempt: (last?.attempt ?? 0) + 1 }))

  const submit = async (event: FormEvent) => {
    event.preventDefault()
    if (busy) return
    if (!password) return refuse('رمز را وارد کن.')
    setBusy('password')
    try {
      const answer = await loginWithPassword(flow.flowId!, password)
      trackEvent('login_success_password')
      storePendingCampaign(null)
      storePendingInviteCode(null)
      session.set(answer)
      await leaveSignIn(returnTo)
    } catch (failure) {
      trackEvent('login_password_wrong')
      refuse(isWrongPassword(failure) ? 'رمز درست نیست.' : describeAuthError(failure))
      setBusy(undefined)
    }
  }

  const switchToCode = async () => {
    setBusy('code')
    try {
      const answer = await requestLoginCode(flow.flowId!)
      trackEvent('login_password_to_otp')
      flow.setFlow({
        flowId: flow.flowId!,
        mobile: flow.mobile!,
        nextStep: 'otp',
        ...deliveryFields(answer),
      })
      openStep(withReturnTo('/auth/otp', returnTo))
    } catch (failure) {
      showToast.error(describeAuthError(failure))
      setBusy(undefined)
    }
  }

  return (
    <StepFrame
      onBack={goBack}
      hero={<SignInHeroArt kind="password" />}
      title="رمز ورود"
      description={
        <p>
          رمز ثابت حساب <FlowNumber /> را بنویس
        </p>
      }
      footer={
        <>
          <Button type="submit" form={formId} size="xl" block loading={busy === 'password'} disabled={busy === 'code'}>
            ورود
          </Button>
          <Button
            variant="ghost"
            size="lg"
            block
            icon={<Icon name="chat" size={18} />}
            loading={busy === 'code'}
            disabled={busy === 'password'}
            onClick={switchToCode}
          >
            ورود با کد پیامکی
          </Button>
        </>
      }
    >
      <form id={formId} noValidate onSubmit={submit}>
        <AuthField
          label="رمز ثابت"
          icon="lock"
          type={shown ? 'text' : 'password'}
          autoComplete="current-password"
          dir="ltr"
          autoFocus
          value={password}
          onChange={event => {
            setPassword(event.target.value)
            setError(undefined)
          }}
          error={error?.text}
          errorKey={error?.attempt}
          trailing={<PasswordVisibilityToggle visible={shown} onToggle={() => setShown(!shown)} />}
        />
      </form>
    </StepFrame>
  )
}

/** An expired sign-in is refused with the same status, and no password would help it. */
const isWrongPassword = (failure: unknown) =>
  failure instanceof ApiError && failure.status === 401 && readErrorCode(failure.body) !== 'INVALID_LOGIN_FLOW'
