import { Skeleton } from '@/ui/indicators/Skeleton'
import { BackdropClockMock } from './tileParts'

export function BackdropTileSkeleton({ titleWidth }: { titleWidth: string }) {
  return (
    <div aria-hidden="true" className="dark relative aspect-9/16 overflow-hidden rounded-vm-lg text-ink/30">
      <Skeleton rounded="none" className="absolute inset-0" />
      <BackdropClockMock />
      <span className="absolute end-2 top-2 size-8 rounded-full bg-white/8" />
      <span className="absolute inset-x-2.5 bottom-3 flex flex-col gap-1.5">
        <span className="h-2.5 rounded-full bg-white/12" style={{ width: titleWidth }} />
        <span className="h-2 w-2/5 rounded-full bg-white/8" />
      </span>
    </div>
  )
}
