/*
 * Draws a centred alert in place of a part of the app that failed, with icon and words chosen by
 * the kind of trouble. The retry button stays in its loading state while the caller's retry runs,
 * and a back button joins it when the caller passes a way back.
 */
import { useTransition } from 'react'
import type { FailureProps } from '@/core/launch/lateComponent'
import { Button } from '../controls/Button'
import { Icon } from '../icons/Icon'
import { EmptyState } from './EmptyState'

/**
 * The lookup by trouble has no fallback, so a new kind of trouble needs an entry here.
 */
const looks = {
  stalled: { icon: 'cloudoff', title: 'این بخش هنوز نرسیده', body: 'اینترنتت رو چک کن؛ کارهایت روی دستگاه ذخیره است.' },
  broken: { icon: 'warn', title: 'این بخش درست باز نشد', body: 'دوباره امتحان کن؛ کارهایت روی دستگاه ذخیره است.' },
} as const

/** Fills a tab, page or panel that could not be fetched or drawn. */
export function ScreenFailure({ trouble, onRetry, onBack }: FailureProps & { onBack?: () => void }) {
  // The transition awaits onRetry, so isRetrying holds until that promise settles, not just until
  // the click is handled.
  const [isRetrying, startRetry] = useTransition()
  const { icon, title, body } = looks[trouble]
  return (
    <div role="alert" className="flex h-full flex-col justify-center pb-20">
      <EmptyState
        visual={
          <span className="grid size-18 place-items-center rounded-vm-xl bg-raised text-mut">
            <Icon name={icon} size={32} />
          </span>
        }
        title={title}
        body={body}
        action={
          <div className="flex gap-2">
            <Button pill loading={isRetrying} onClick={() => startRetry(async () => void (await onRetry()))}>
              دوباره امتحان کن
            </Button>
            {onBack && (
              <Button pill variant="secondary" onClick={onBack}>
                بازگشت
              </Button>
            )}
          </div>
        }
      />
    </div>
  )
}
