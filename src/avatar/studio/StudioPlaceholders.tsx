/*
 * Two fixed pieces without props or state: a card that tells how items are earned and bought, and
 * grey shapes that hold the place of the choices while they load.
 */
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { Skeleton } from '@/ui/indicators/Skeleton'

/** For a student who owns nothing yet. */
export function StudioIntroCard() {
  return (
    <div className="flex gap-3 rounded-vm-xl bg-gold-quiet p-4">
      <span className="shrink-0">
        <AfarinCoin size={28} />
      </span>
      <div>
        <p className="font-black text-[14px] text-ink">اتاقت فعلاً ساده‌ست</p>
        <p className="mt-1 text-[12.5px] text-mut leading-6">
          هرچی دوست داری رو امتحان کن و همین بالا ببین. با آفرینی که از خوندن و تمرکز جمع می‌کنی بخرش؛ هرچی بخری برای
          همیشه مال توئه.
        </p>
      </div>
    </div>
  )
}

/**
 * The numbers serve just as stable React keys. Two groups of four tiles give eight squares, and a
 * row too narrow for its four cuts them off instead of scrolling.
 */
const groups = [0, 1]
const tiles = [0, 1, 2, 3]

/**
 * Returns a bare array without a wrapper, so the groups become direct children of the parent and
 * take their spacing from it.
 */
export function StudioSkeleton() {
  return groups.map(group => (
    <div key={group} aria-busy className="flex flex-col gap-2.5">
      <Skeleton className="h-4 w-16" />
      <div className="flex gap-2 overflow-hidden">
        {tiles.map(tile => (
          <Skeleton key={tile} className="size-21 shrink-0 rounded-[20px]" />
        ))}
      </div>
    </div>
  ))
}
