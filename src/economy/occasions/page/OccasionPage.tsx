import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { useInviteQuery } from '../../inviteQuery'
import { useLotExpiry } from '../../useLotExpiry'
import { pourAfterMs } from '../../widgets/usePresentPour'
import { vesselLongPourMs } from '../../widgets/vesselPour'
import { captureOccasionSource } from '../occasionSource'
import { countdownText } from '../occasionTexts'
import { readPendingOccasionGift } from '../pendingGift'
import { occasionTheme } from '../scene/occasionThemes'
import { announceGift } from '../settleClaim'
import { useOccasionState } from '../useOccasionState'
import { ClosedGiftText, OpenedGiftText } from './GiftTexts'
import { OccasionFrame } from './OccasionFrame'
import { OccasionGone, OccasionLoading } from './OccasionGone'
import { shareOccasion } from './shareOccasion'
import { useOccasionClaim } from './useOccasionClaim'

interface OccasionPageProps {
  signedIn: boolean
  onBack: () => void
  /** Leads a guest who has opened the gift on to the sign-in. */
  onSignIn?: () => void
}

/** The page of the current occasion, on which a student or a guest opens its gift. */
export function OccasionPage({ signedIn, onBack, onSignIn }: OccasionPageProps) {
  const [pending] = useState(readPendingOccasionGift)
  useEffect(() => void captureOccasionSource(), [])
  const { occasion, locked, claimed, known, trouble, retry, now } = useOccasionState(signedIn)
  const { phase, revealed, fresh, error, take } = useOccasionClaim(occasion, signedIn)
  const inviteLink = useInviteQuery(signedIn).data?.link
  const { keeps, until } = useLotExpiry('grant')
  useGainAnnouncement(signedIn && fresh ? revealed : null, occasion?.giftLabel ?? 'هدیه')

  // A guest keeps seeing the drawn gift after its occasion has ended, but not once another occasion has begun.
  const guestGift = !signedIn && (!occasion || pending?.slug === occasion.slug) ? pending : null
  const knownAmount = (signedIn ? claimed : guestGift?.amount) ?? null
  // The cache may learn of the claim while the chest still shakes. That must not flash the view of a repeat visit.
  const amount = phase === 'opening' ? null : (revealed ?? knownAmount)
  const opened = amount !== null
  const shown = occasion ?? guestGift

  if (!known && !guestGift) return <OccasionLoading />
  if (!shown && !opened && phase === 'closed') return <OccasionGone trouble={trouble} onRetry={retry} onBack={onBack} />
  return (
    <div className="flex min-h-[max(100%,560px)] flex-col">
      <OccasionFrame theme={occasionTheme(shown?.theme)} open={opened} shaking={phase === 'opening'} onBack={onBack} />
      <div className="mx-auto flex w-full max-w-140 flex-col items-center gap-4 px-5 pb-[calc(16px+var(--study-safe-area-bottom))] text-center">
        {/* Both texts get the same room where the screen has it, so that the chest stays in place as it opens. */}
        <div className="flex min-h-[min(212px,27dvh)] w-full flex-col items-center justify-center">
          {opened ? (
            <OpenedGiftText
              title={shown?.title ?? ''}
              amount={amount}
              counted={revealed !== null}
              holder={!signedIn ? 'guest' : fresh ? 'student' : 'returning'}
              until={until}
            />
          ) : (
            occasion && <ClosedGiftText occasion={occasion} locked={locked} now={now} keeps={keeps} />
          )}
          {error && !opened && (
            <p role="alert" className="mt-3 font-bold text-[13px] text-danger">
              {error}
            </p>
          )}
        </div>
        <div className="flex w-full max-w-100 flex-col gap-2.5">
          {opened ? (
            <ContinueButton signedIn={signedIn} onBack={onBack} onSignIn={onSignIn} />
          ) : (
            <Button
              size="xl"
              block
              disabled={locked}
              loading={phase === 'opening'}
              icon={<Icon name={locked ? 'clock' : 'gift'} size={21} strokeWidth={2.3} />}
              onClick={take}
            >
              {occasion && locked && countdownText(occasion, now, true)}
              {!locked && (phase === 'opening' ? 'داره باز می‌شه…' : 'دریافت هدیه')}
            </Button>
          )}
          {occasion && (
            <Button
              variant="secondary"
              size="lg"
              block
              // It keeps its room while the gift opens, or the whole page would jump under the student's finger.
              className={phase === 'opening' ? 'invisible' : undefined}
              icon={<Icon name="share" size={18} />}
              onClick={() => shareOccasion(occasion, inviteLink)}
            >
              به دوستت هدیه بده
            </Button>
          )}
        </div>
      </div>
    </div>
  )
}

function ContinueButton({ signedIn, onBack, onSignIn }: OccasionPageProps) {
  function signIn() {
    trackEvent('occasion_guest_sign_in')
    onSignIn?.()
  }
  return signedIn ? (
    <Button size="xl" block trailing={<Icon name="fwd" size={20} strokeWidth={2.6} />} onClick={onBack}>
      بریم درس بخونیم
    </Button>
  ) : (
    <Button size="xl" block icon={<Icon name="gift" size={21} strokeWidth={2.3} />} onClick={signIn}>
      ورود و گرفتن هدیه
    </Button>
  )
}

/** Plays the gain on the balance pills once the vessel has filled. Leaving the page earlier drops it. */
function useGainAnnouncement(gain: number | null, reason: string) {
  // The effect runs again whenever the page is uncovered, but the gain is played only once.
  const isAnnounced = useRef(false)
  const announce = useEffectEvent((amount: number) => {
    isAnnounced.current = true
    announceGift(amount, reason)
  })
  useEffect(() => {
    if (gain === null || isAnnounced.current) return
    const timer = setTimeout(() => announce(gain), pourAfterMs + vesselLongPourMs)
    return () => clearTimeout(timer)
  }, [gain])
}
