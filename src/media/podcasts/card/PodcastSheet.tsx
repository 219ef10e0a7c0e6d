/*
 * Shows a podcast in a drawer whenever the watch store holds an id in its open field. Closing the
 * drawer passes null to openPodcastSheet, so the store decides whether it is open and no copy is
 * kept here. The card is keyed by id, so another podcast starts with fresh state.
 */
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { openPodcastSheet, usePodcastWatchStore } from '../data/watchStore'
import { PodcastCard } from './PodcastCard'

/** The podcast that a toast has announced, above whatever screen the student is on. */
export function PodcastSheet() {
  const open = usePodcastWatchStore(state => state.open)
  const id = useLastShown(open)
  return (
    <StudyDrawer
      open={open !== null}
      onOpenChange={next => !next && openPodcastSheet(null)}
      title="پادکست"
      layer={220}
      maxHeight="80%"
    >
      <ScrollColumn className="gap-4 px-4.5">
        <header>
          <p className="font-black text-[16px] text-ink">پادکست dazo</p>
          <p className="mt-1 text-[12px] text-faint leading-relaxed">
            هر وقت خواستی تو صفحهٔ کتاب › «مال من» › «پادکست» هم هست.
          </p>
        </header>
        {id && <PodcastCard key={id} id={id} flat />}
      </ScrollColumn>
    </StudyDrawer>
  )
}
