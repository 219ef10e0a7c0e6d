import { useEffect, useState } from 'react'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import css from './planWriting.module.css'

const lines = [
  'دارم درس‌خوندن این هفته‌ات رو می‌خونم…',
  'کارهای «برنامه»ات رو کنارش می‌ذارم…',
  'روزها رو با وقت خودت می‌چینم…',
  'دقیقهٔ هر کار رو حساب می‌کنم…',
  'یه بار دیگه چکش می‌کنم…',
]
const lineMs = 2200

/** Stands in for a plan while it is being written. */
export function PlanWritingCard() {
  const [at, setAt] = useState(0)
  const isLast = at === lines.length - 1
  useEffect(() => {
    if (isLast) return
    const timer = setInterval(() => setAt(line => Math.min(line + 1, lines.length - 1)), lineMs)
    return () => clearInterval(timer)
  }, [isLast])

  return (
    <section
      role="status"
      aria-busy
      aria-label="مشاور داره برنامه رو می‌چینه"
      className="flex flex-col gap-3.5 rounded-vm-xl bg-surf p-4 inset-ring inset-ring-ember/25"
    >
      <header className="flex items-center gap-3">
        <span className="grid size-10 shrink-0 place-items-center rounded-vm-md bg-ember-quiet text-ember-text">
          <SparkIcon size={22} className={css.spark} />
        </span>
        <div className="min-w-0">
          <p className="font-extrabold text-[11.5px] text-ember-text">برنامهٔ dazo برات</p>
          <h3 className="font-black text-[15px] text-ink leading-6">دارم برات می‌چینمش</h3>
        </div>
      </header>
      <p key={at} className={`${css.line} text-[12.5px] text-mut`}>
        {lines[at]}
      </p>
      <div className="flex flex-col gap-2">
        {[0, 1, 2].map(row => (
          <div key={row} className={`${css.row} flex items-center gap-3`} style={{ animationDelay: `${160 * row}ms` }}>
            <Skeleton className="size-11" />
            <span className="flex flex-1 flex-col gap-1.5">
              <Skeleton rounded="sm" className="h-3.5 w-2/3" />
              <Skeleton rounded="sm" className="h-3 w-1/3" />
            </span>
          </div>
        ))}
      </div>
    </section>
  )
}
