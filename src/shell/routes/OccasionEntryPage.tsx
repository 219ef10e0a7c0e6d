import { OccasionPage } from '@/economy/occasions/page/OccasionPage'
import { useChangeCount } from '@/ui/motion/useChangeCount'
import type { PageProps } from '../pages/pageProps'

export function OccasionEntryPage({ entry, actions }: PageProps<'occasion'>) {
  // A closed page stays mounted for a while, but a second visit must not play the opening again.
  const visit = useChangeCount(entry)
  return <OccasionPage key={visit} signedIn onBack={actions.onBack} />
}
