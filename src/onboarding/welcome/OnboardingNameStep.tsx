import { type FormEvent, type KeyboardEvent, useEffect, useState } from 'react'
import { AuthField } from '@/auth/controls/AuthField'
import { maskMobile } from '@/auth/mobile/mobileNumber'
import { useSafeReturnTo } from '@/auth/session/returnTo'
import { useSession } from '@/auth/session/sessionQuery'
import { openStep } from '@/core/history/router'
import { logoutToSignIn } from '@/core/session/logout'
import { trackEvent } from '@/core/telemetry/telemetry'
import { Button } from '@/ui/controls/Button'
import { useOnboardingDraft } from '../draft'
import { stepAddress } from '../flow/stepAddress'
import { NextButton } from '../NextButton'
import { OnboardingFrame } from '../OnboardingFrame'
import { captureStepGhost } from '../stepGhost'
import { checkNames } from './nameRules'
import { WalletExplainer } from './WalletExplainer'
import { WelcomeGift } from './WelcomeGift'

const formId = 'welcome-name'

export function OnboardingNameStep() {
  const returnTo = useSafeReturnTo()
  const session = useSession().data
  const gift = session?.signup_gift ?? null
  const mobile = maskMobile(session?.user.mobile)
  const draft = useOnboardingDraft()
  const [names, setNames] = useState({ firstName: draft.firstName, lastName: draft.lastName })
  const [refusals, setRefusals] = useState(0)
  const [leaving, setLeaving] = useState(false)
  const errors = refusals ? checkNames(names) : {}

  useEffect(() => {
    if (gift) trackEvent('campaign_gift_welcomed')
  }, [gift])

  const submit = (event: FormEvent<HTMLFormElement>) => {
    event.preventDefault()
    const found = checkNames(names)
    if (found.firstName || found.lastName) {
      setRefusals(refusals + 1)
      event.currentTarget.querySelectorAll('input')[found.firstName ? 0 : 1]?.focus()
      return
    }
    draft.set({ firstName: names.firstName.trim(), lastName: names.lastName.trim(), returnTo })
    trackEvent('onboarding_name')
    captureStepGhost(1)
    openStep(stepAddress('avatar', returnTo))
  }

  // The key that ends the first name leads on to the second.
  const goToEmptyField = (event: KeyboardEvent<HTMLFormElement>) => {
    const [first, last] = event.currentTarget.querySelectorAll('input')
    if (event.key !== 'Enter' || event.target !== first || !first?.value.trim() || last?.value) return
    event.preventDefault()
    last?.focus()
  }

  const signInAnew = async () => {
    if (leaving) return
    setLeaving(true)
    await logoutToSignIn(returnTo)
    draft.reset()
  }

  return (
    <OnboardingFrame
      onBack={signInAnew}
      hero={<WelcomeGift campaign={gift} />}
      title="خوش اومدی به ولمور!"
      description={
        gift
          ? 'هدیه‌هات آماده‌ست. اسمت رو بگو تا مسیرت رو بسازیم.'
          : 'هدیهٔ شروعت آماده‌ست. اسمت رو بگو تا مسیرت رو بسازیم.'
      }
      footer={
        <>
          <NextButton type="submit" form={formId}>
            بریم مسیرم رو بسازیم
          </NextButton>
          <Button variant="ghost" size="sm" block isFinal loading={leaving} onClick={signInAnew}>
            {mobile ? (
              <>
                <span dir="ltr" className="text-faint">
                  {mobile}
                </span>
                {' نیستی؟ با شمارهٔ دیگه بیا'}
              </>
            ) : (
              'ورود با شمارهٔ دیگه'
            )}
          </Button>
        </>
      }
    >
      <form
        id={formId}
        noValidate
        onSubmit={submit}
        onKeyDown={goToEmptyField}
        className="grid grid-cols-2 items-start gap-2.5"
      >
        <AuthField
          label="اسمت چیه؟"
          icon="user"
          autoComplete="given-name"
          placeholder="مثلاً رها"
          enterKeyHint="next"
          value={names.firstName}
          onChange={event => setNames({ ...names, firstName: event.target.value })}
          error={errors.firstName}
          errorKey={refusals}
        />
        <AuthField
          label="فامیلی"
          autoComplete="family-name"
          enterKeyHint="go"
          value={names.lastName}
          onChange={event => setNames({ ...names, lastName: event.target.value })}
          error={errors.lastName}
          errorKey={refusals}
        />
      </form>
      <WalletExplainer />
    </OnboardingFrame>
  )
}
