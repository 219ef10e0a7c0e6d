/*
 * Stand in for the race while it has no data: grey shapes during the first load, and a card with a
 * retry button after a failure.
 */
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { Card } from '@/ui/surfaces/Card'

/**
 * The middle column is wider, and as the shapes keep their proportions it is also taller, which
 * gives the outline of a podium.
 */
export const RaceBoardSkeleton = () => (
  <Card aria-hidden className="flex flex-col gap-3.5 opacity-60">
    <Skeleton rounded="full" className="h-6 w-1/2" />
    <div className="grid grid-cols-[1fr_1.22fr_1fr] items-end gap-2">
      {[1, 0, 2].map(place => (
        <Skeleton key={place} rounded="lg" className="aspect-6/5" />
      ))}
    </div>
    <Skeleton rounded="lg" className="h-30" />
  </Card>
)

/**
 * While isTrying is true the button is disabled, so a tap can't ask for another attempt during
 * one.
 */
export const RaceBoardFailure = ({ isTrying, onRetry }: { isTrying: boolean; onRetry: () => void }) => (
  <Card className="flex flex-col items-center gap-1.5 py-6 text-center">
    <Icon name="cloudoff" size={26} className="text-faint" />
    <p className="font-extrabold text-[14.5px] text-ink">به اتاق وصل نشدیم</p>
    <p className="text-[12px] text-mut">خودش چند ثانیه دیگه دوباره امتحان می‌کنه.</p>
    <Button variant="secondary" size="sm" disabled={isTrying} onClick={onRetry} className="mt-2">
      {isTrying ? 'در حال وصل شدن…' : 'الان امتحان کن'}
    </Button>
  </Card>
)
