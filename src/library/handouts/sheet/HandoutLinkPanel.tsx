/*
 * Fills the sheet while a handout link has not led to a handout. A loading link shows a skeleton,
 * and the two other outcomes share one layout with a message and a single button. After a failure
 * that button asks for the same link again; for a missing handout it closes the sheet and points
 * the library at its handouts.
 */
import { useQueryClient } from '@tanstack/react-query'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { EmptyState } from '@/ui/surfaces/EmptyState'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { setLibraryTab } from '../../libraryTab'
import { type HandoutLinkState, openHandoutLink } from '../handoutSheet'

/**
 * The keys are the link statuses other than "loading", and the panel looks its texts up by status.
 * A new status needs its own entry here or an earlier return in the panel.
 */
const deadEnds = {
  missing: {
    icon: 'book',
    title: 'این جزوه الان در دسترس نیست',
    body: 'شاید لینکش عوض شده یا هنوز منتشر نشده. جزوه‌های دیگه رو ببین.',
    action: 'دیدن جزوه‌ها',
  },
  failed: {
    icon: 'cloudoff',
    title: 'جزوه بالا نیومد',
    body: 'اینترنتت رو چک کن و دوباره امتحان کن.',
    action: 'دوباره امتحان کن',
  },
} as const

export function HandoutLinkPanel({ link, onClose }: { link: HandoutLinkState; onClose: () => void }) {
  const cache = useQueryClient()
  if (link.status === 'loading') return <DetailSkeleton />

  const { icon, title, body, action } = deadEnds[link.status]
  // The code is passed along again, so that a code carried by the link is not lost by retrying.
  const retry = () => openHandoutLink(cache, link.resourceId, link.code)
  const browse = () => {
    onClose()
    setLibraryTab('explore', 'handouts')
  }
  return (
    <ScrollColumn className="px-4.5">
      <EmptyState visual={<Icon name={icon} size={36} className="text-faint" />} title={title} body={body} />
      <Button block onClick={link.status === 'failed' ? retry : browse}>
        {action}
      </Button>
    </ScrollColumn>
  )
}

/**
 * The placeholders follow the layout of HandoutDetail, so little moves when the content arrives.
 * At Tailwind's usual 4 px step, `h-26.5` and `w-19` make 106 by 76, the size of the cover there.
 */
const DetailSkeleton = () => (
  <div aria-busy className="flex flex-col gap-3.5 px-4.5 pt-1 pb-5">
    <div className="flex items-center gap-4">
      <Skeleton rounded="sm" className="h-26.5 w-19" />
      <div className="flex flex-1 flex-col gap-2.5">
        <Skeleton className="h-3 w-2/5" />
        <Skeleton className="h-5 w-4/5" />
        <Skeleton className="h-3 w-1/2" />
      </div>
    </div>
    <div className="grid grid-cols-3 gap-2 *:h-15.5">
      <Skeleton />
      <Skeleton />
      <Skeleton />
    </div>
    <Skeleton className="h-33" />
    <Skeleton className="h-12" />
  </div>
)
