import { useNavStack } from '@/core/nav/navStack'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'

/** Shown while a page's code loads. On a slow connection that takes a while, so it has a button that leads back. */
export function PageSkeleton() {
  const back = useNavStack(nav => nav.back)
  return (
    <div
      dir="rtl"
      className="mx-auto flex w-full max-w-[560px] flex-col gap-4 px-4.5 pt-[calc(var(--study-safe-area-top)+6px)]"
    >
      <IconButton label="برگشت" onClick={() => back()}>
        <Icon name="back" />
      </IconButton>
      <Skeleton rounded="lg" className="h-40" />
      <Skeleton rounded="lg" className="h-24" />
      <Skeleton rounded="lg" className="h-24" />
    </div>
  )
}
