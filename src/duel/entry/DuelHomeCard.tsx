import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { CompetitionBadge } from '@/ui/marks/CompetitionBadge'
import { FeatureCard } from '@/ui/surfaces/FeatureCard'
import { useDuelsList } from '../data/duelQueries'
import { openDuelsHub } from '../data/openDuels'
import { duelHomeLine } from './duelHomeLine'

/** Leads from the study room's games to the duels. */
export function DuelHomeCard() {
  const isOn = useFeatureFlag('duels')
  return isOn && <DuelCard />
}

function DuelCard() {
  const { data: list } = useDuelsList()
  if (list?.enabled === false) return null
  return (
    <FeatureCard
      tone="#B8F03C"
      tile={<CompetitionBadge name="duel" size={44} />}
      title="دوئل"
      label="دوئل‌ها"
      subtitle={duelHomeLine(list)}
      cta={list?.yourTurn.length ? 'نوبت توئه' : 'بازی کن'}
      onClick={openDuelsHub}
    />
  )
}
