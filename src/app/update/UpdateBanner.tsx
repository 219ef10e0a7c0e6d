import { clsx } from 'clsx'
import { toPersianDigits } from '@/core/format/persian'
import { startUpdate } from '@/core/updates/controller/startUpdate'
import { dismissUpdate } from '@/core/updates/controller/updateStore'
import type { UpdateTarget } from '@/core/updates/controller/updateTarget'
import { useStrayTap } from '@/ui/activity/strayTaps'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import css from './update.module.css'

const offers = {
  native: {
    icon: 'phone',
    title: 'نسخه تازه برنامه',
    body: 'بهبودهای کامل برنامه آماده نصب است',
    button: 'نصب',
  },
  pwa: {
    icon: 'refresh',
    title: 'نسخه تازه وب آماده است',
    body: 'پس از دریافت، برنامه یک‌بار تازه می‌شود',
    button: 'دریافت',
  },
  ota: {
    icon: 'bolt',
    title: 'تازه‌سازی سریع آماده است',
    body: 'سریع، امن و بدون نصب دوباره',
    button: 'دریافت',
  },
} as const

/** Offers an update above the tab bar. */
export function UpdateBanner({ kind, version }: UpdateTarget) {
  const { icon, title, body, button } = offers[kind]
  // The banner comes by itself, over what the student may be about to tap, and a download that has begun keeps her from
  // the app until it ends.
  const isStrayTap = useStrayTap()
  return (
    <aside
      dir="rtl"
      aria-label={title}
      data-update-kind={kind}
      className={clsx(
        css.banner,
        'fixed inset-x-3 bottom-[calc(5.75rem+var(--study-safe-area-bottom))] z-60 mx-auto flex max-w-104 items-center gap-2.5 rounded-vm-xl bg-raised p-3 pe-1.5 text-ink shadow-vm-float',
      )}
    >
      <span className="grid size-11 shrink-0 place-items-center rounded-vm-lg bg-(--update-accent-soft) text-(--update-accent)">
        <Icon name={icon} size={21} />
      </span>
      <div className="min-w-0 flex-1">
        <p className="font-extrabold text-[14px] leading-6">
          {title}{' '}
          <span dir="ltr" className="inline-block rounded-full bg-ink/7 px-2 font-bold text-[11px] leading-5">
            v{toPersianDigits(version)}
          </span>
        </p>
        <p className="truncate text-[12.5px] text-mut">{body}</p>
      </div>
      <Button size="sm" pill onClick={event => isStrayTap(event, 'sudden') || void startUpdate()}>
        {button}
      </Button>
      <button
        type="button"
        aria-label="بعداً"
        onClick={dismissUpdate}
        className="h-11 w-9 shrink-0 text-[20px] text-mut"
      >
        ×
      </button>
    </aside>
  )
}
