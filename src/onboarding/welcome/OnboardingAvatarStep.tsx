import { useEffect } from 'react'
import { PageSpinner } from '@/auth/session/PageSpinner'
import { useSafeReturnTo } from '@/auth/session/returnTo'
import { avatarForGender } from '@/avatar/data/avatar'
import { openStep, replacePath } from '@/core/history/router'
import { trackEvent } from '@/core/telemetry/telemetry'
import { Icon } from '@/ui/icons/Icon'
import { IconTile } from '@/ui/marks/IconTile'
import { palettes } from '@/ui/theme/tokens'
import { useOnboardingDraft } from '../draft'
import { stepAddress } from '../flow/stepAddress'
import { NextButton } from '../NextButton'
import { OnboardingFrame } from '../OnboardingFrame'
import { captureStepGhost } from '../stepGhost'
import { AvatarChoiceCard } from './AvatarChoiceCard'

const choices = [
  { gender: 'girl', label: 'دختر', look: avatarForGender('girl') },
  { gender: 'boy', label: 'پسر', look: avatarForGender('boy') },
] as const

export function OnboardingAvatarStep() {
  const returnTo = useSafeReturnTo()
  const { firstName, lastName, gender, set } = useOnboardingDraft()
  const hasName = Boolean(firstName && lastName)

  useEffect(() => {
    if (!hasName) replacePath(stepAddress('name', returnTo))
  }, [hasName, returnTo])
  if (!hasName) return <PageSpinner />

  const goOn = () => {
    trackEvent('onboarding_avatar')
    captureStepGhost(1)
    openStep(stepAddress('level', returnTo))
  }

  return (
    <OnboardingFrame
      title={`${firstName}، آواتارت رو انتخاب کن`}
      description="آواتارت توی اتاق مطالعه، کنار اسمت پشت میزش می‌شینه."
      footer={
        gender ? (
          <NextButton onClick={goOn}>همینه، ادامه بدیم</NextButton>
        ) : (
          <NextButton disabled trailing={null}>
            یکی رو انتخاب کن
          </NextButton>
        )
      }
    >
      <div role="group" aria-label="آواتار دختر یا پسر" className="grid grid-cols-2 gap-3">
        {choices.map(choice => (
          <AvatarChoiceCard
            key={choice.gender}
            label={choice.label}
            config={choice.look}
            active={gender === choice.gender}
            dimmed={gender !== null && gender !== choice.gender}
            onSelect={() => set({ gender: choice.gender })}
          />
        ))}
      </div>
      <div className="flex items-center gap-3 pt-5">
        <IconTile color={palettes.dark.brand}>
          <Icon name="palette" size={20} className="text-brand-text" />
        </IconTile>
        <p className="flex min-w-0 flex-col">
          <b className="text-[14px] leading-6 font-extrabold">هر وقت خواستی، عوضش کن</b>
          <span className="text-[12.5px] leading-5 text-mut">
            مو، لباس و اتاقش رو توی «آواتار و اتاق من» تغییر بده؛ دختر یا پسر بودنش هم رایگان عوض می‌شه.
          </span>
        </p>
      </div>
    </OnboardingFrame>
  )
}
