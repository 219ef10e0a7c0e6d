import { useEffect, useState } from 'react'
import { Button } from '@/ui/controls/Button'
import { useScreenActive } from '@/ui/env/screenActive'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { IconTile } from '@/ui/marks/IconTile'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { FeatureCard } from '@/ui/surfaces/FeatureCard'
import { loadDuelChallengeSheet } from '../create/DuelChallengeSheet'
import { challengeCodeOwner, challengeToDuel, useDuelChallenge } from '../create/duelChallenge'
import { duelPriceLabel } from '../create/duelPrice'
import { useDuelsList } from '../data/duelQueries'
import type { DuelCodeOwner, DuelList } from '../data/duelRecords'
import { duelErrorText } from '../data/duelTexts'
import { useMinuteClock } from '../data/useMinuteClock'
import { DuelPageFrame } from '../shared/DuelPageFrame'
import { DuelPageHeader } from '../shared/DuelPageHeader'
import { DuelBlocksList } from './DuelBlocksList'
import { DuelFriendsSection } from './DuelFriendsSection'
import { DuelInviteCard } from './DuelInviteCard'
import { DuelListSection } from './DuelListSection'
import { startsLeftLine, startsLeftOf } from './duelsToday'
import { usePendingDuelCode } from './usePendingDuelCode'

const brandTone = '#B8F03C'

/** Where the student starts duels, and finds those that are running or over. */
export function DuelsHubPage({ onBack }: { onBack: () => void }) {
  const isActive = useScreenActive()
  const { data: list, isLoading, error, refetch } = useDuelsList(isActive)
  const [areBlocksShown, setAreBlocksShown] = useState(false)

  const [codeOwner, setCodeOwner] = useState<DuelCodeOwner | null>(null)
  const linkFailure = usePendingDuelCode(setCodeOwner)
  const isChallenging = useDuelChallenge() !== null
  useEffect(() => {
    // On a slow network the owner is found when the student is already on another page, or arranges another duel.
    if (!codeOwner || !isActive || isChallenging) return
    setCodeOwner(null)
    challengeCodeOwner(codeOwner)
  }, [codeOwner, isActive, isChallenging])
  useEffect(() => void loadDuelChallengeSheet(), [])

  const startsLeft = startsLeftOf(list)
  const canStart = startsLeft !== 0 && list?.enabled !== false
  return (
    <DuelPageFrame>
      <DuelPageHeader title="دوئل‌ها" subtitle={startsLeftLine(startsLeft)} onBack={onBack} />
      <DuelInviteCard avatar={list?.myAvatar ?? null} onFound={setCodeOwner} />
      {linkFailure && <Failure {...linkFailure} className="font-bold text-danger" />}
      <FeatureCard
        tone={brandTone}
        tile={
          <IconTile color={brandTone} size={44}>
            <Icon name="shuffle" size={22} className="text-brand-text" />
          </IconTile>
        }
        label="دوئل با یه نفر تصادفی"
        title="یه هم‌پایهٔ تصادفی"
        subtitle={startsLeft === 0 ? 'دوئل‌های امروزت تموم شد؛ فردا دوباره!' : 'dazo برات یه حریف هم‌پایه پیدا می‌کنه'}
        cta={list && startsLeft !== 0 && duelPriceLabel(list.price)}
        disabled={!canStart}
        onClick={() => challengeToDuel({ opponent: null })}
      />
      <DuelFriendsSection
        canStart={canStart}
        onDuel={({ ref, firstName, avatar }) => challengeToDuel({ opponent: { friend: ref, firstName, avatar } })}
      />
      {isLoading && <Skeleton rounded="lg" className="h-20" />}
      {error && !list && <Failure text={duelErrorText(error)} retry={refetch} className="text-mut" />}
      {list && <DuelLists {...list} />}
      <div className="flex flex-col gap-2">
        <button
          type="button"
          aria-expanded={areBlocksShown}
          onClick={() => setAreBlocksShown(!areBlocksShown)}
          className="self-center p-2 font-bold text-[12px] text-faint"
        >
          {areBlocksShown ? 'بستن فهرست' : 'کسایی که دعوتشون رو بستی'}
        </button>
        {areBlocksShown && <DuelBlocksList />}
      </div>
    </DuelPageFrame>
  )
}

interface FailureProps {
  text: string
  isRetrying?: boolean
  retry: () => unknown
  className: string
}

const Failure = ({ text, isRetrying, retry, className }: FailureProps) => (
  <div className="flex flex-col items-center gap-2">
    <p role="alert" className={mergeClassNames('text-center text-[13px] leading-6', className)}>
      {text}
    </p>
    <Button size="sm" variant="secondary" loading={isRetrying} onClick={() => retry()}>
      دوباره
    </Button>
  </div>
)

function DuelLists({ yourTurn, waiting, finished }: Pick<DuelList, 'yourTurn' | 'waiting' | 'finished'>) {
  const now = useMinuteClock()
  if (!yourTurn.length && !waiting.length && !finished.length) {
    return (
      <p className="text-balance px-4 text-center text-[13px] text-mut leading-6">
        هنوز دوئلی نداری. لینکت رو برای یه دوست بفرست، یا یه نفر از اتاق رو دعوت کن!
      </p>
    )
  }
  return (
    <>
      <DuelListSection title="نوبت توئه" duels={yourTurn} now={now} />
      <DuelListSection title="منتظر حریف" duels={waiting} now={now} />
      <DuelListSection title="تموم‌شده" duels={finished} now={now} />
    </>
  )
}
