import { DuelPageFrame } from '@/duel/shared/DuelPageFrame'
import { DuelPageHeader } from '@/duel/shared/DuelPageHeader'
import { Skeleton } from '@/ui/indicators/Skeleton'
import type { PageProps } from './pageProps'

/** Stands for a page of the duels while its code loads. A link may open one right at the start. */
export const DuelStandIn = ({ entry, actions }: Pick<PageProps, 'entry' | 'actions'>) => (
  <DuelPageFrame>
    <DuelPageHeader title={entry.kind === 'duels' ? 'دوئل‌ها' : 'دوئل'} onBack={actions.onBack} />
    <Skeleton rounded="lg" className="h-80" />
    <Skeleton rounded="lg" className="h-40" />
  </DuelPageFrame>
)
