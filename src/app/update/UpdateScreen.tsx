import { clsx } from 'clsx'
import { startUpdate } from '@/core/updates/controller/startUpdate'
import { dismissUpdate, type UpdatePhase, useUpdateStore } from '@/core/updates/controller/updateStore'
import { isFromStore, type UpdateTarget } from '@/core/updates/controller/updateTarget'
import { Logo } from '@/ui/brand/Logo'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { UpdateHero } from './UpdateHero'
import { StoreHandoffSteps, UpdateSteps } from './UpdateSteps'
import css from './update.module.css'
import { stepIcons } from './updateSteps'
import { formatUpdateBytes, updateCopy } from './updateTexts'

const busyPhases: UpdatePhase[] = ['downloading', 'verifying', 'applying', 'installing', 'store-handoff']

/** Takes the place of the pages while an update must be made, or is being made. */
export function UpdateScreen({ target }: { target: UpdateTarget }) {
  const { phase, progress, bytesDownloaded, totalBytes, error } = useUpdateStore()
  const { eyebrow, title, description } = updateCopy(target, phase)
  const isBusy = busyPhases.includes(phase)
  const store = isFromStore(target)
  const arrived = phase === 'downloading' ? formatUpdateBytes(bytesDownloaded) : ''
  return (
    <div
      dir="rtl"
      aria-live="polite"
      data-update-kind={target.kind}
      className={clsx(css.screen, 'fixed inset-0 z-190 overflow-y-auto bg-bg text-ink')}
    >
      <div className="mx-auto flex min-h-full max-w-md flex-col items-center gap-4 px-5 pt-[calc(var(--study-safe-area-top)+20px)]">
        <header className="flex w-full items-center justify-between">
          <Logo size={36} />
          <span className="flex items-center gap-2 rounded-full bg-(--update-accent-soft) px-3 py-1.5 font-bold text-[12.5px]">
            <span className="size-1.5 rounded-full bg-(--update-accent)" />
            {pillOf(target)}
          </span>
        </header>
        <UpdateHero version={target.version} phase={phase} progress={progress} />
        <div className="text-center">
          <p className="font-bold text-(--update-accent) text-[13px]">{eyebrow}</p>
          <h1 className="mt-1.5 text-balance font-black text-[23px] leading-9">{title}</h1>
          <p className="mx-auto mt-2 max-w-80 text-balance text-[14px] text-mut leading-7">{description}</p>
        </div>
        <section className="flex w-full flex-col gap-4 rounded-vm-xl bg-surf p-4.5 shadow-vm-card">
          {target.changelog && (
            <div>
              <h2 className="flex items-center gap-2 font-extrabold text-[14px]">
                <Icon name={stepIcons.prepare} size={16} className="text-(--update-accent)" />
                تازه‌های این نسخه
              </h2>
              <p className="mt-1.5 line-clamp-3 whitespace-pre-line text-[13.5px] text-mut leading-6.5">
                {target.changelog}
              </p>
            </div>
          )}
          {store ? (
            <StoreHandoffSteps store={target.channel === 'bazaar' ? 'bazaar' : 'myket'} />
          ) : (
            <UpdateSteps kind={target.kind} phase={phase} />
          )}
          {arrived && (
            // Each new figure would be read aloud.
            <p dir="ltr" aria-live="off" className="text-center text-[12.5px] text-mut tabular-nums">
              <bdi>{arrived}</bdi>
              {totalBytes !== null && (
                <>
                  {' / '}
                  <bdi>{formatUpdateBytes(totalBytes)}</bdi>
                </>
              )}
            </p>
          )}
        </section>
        {/* On a low screen the button and an error stay in sight, and the rest scrolls under them. */}
        <footer
          className={clsx(
            css.footer,
            'sticky bottom-0 mt-auto flex w-full flex-col items-center gap-2 pt-4 pb-[calc(var(--study-safe-area-bottom)+16px)]',
          )}
        >
          {error && (
            <p
              role="alert"
              className="w-full rounded-vm-lg bg-danger-quiet px-4 py-3 text-center text-[13.5px] text-danger"
            >
              {error}
            </p>
          )}
          {isBusy ? (
            <p role="status" className="flex items-center gap-2.5 py-2 text-[14px] text-mut">
              <span className={clsx(css.dot, 'size-2 rounded-full bg-(--update-accent)')} />
              این صفحه را باز نگه دار
            </p>
          ) : (
            <Button
              size="lg"
              block
              trailing={store && <Icon name="upload" size={18} />}
              onClick={() => void startUpdate()}
            >
              {buttonOf(target, phase)}
            </Button>
          )}
          {target.forced || isBusy ? (
            <p className="flex min-h-8 items-center gap-1.5 text-[12.5px] text-mut">
              <Icon name="shield" size={15} />
              اطلاعات و پیشرفتت سر جایش می‌ماند
            </p>
          ) : (
            <button type="button" onClick={dismissUpdate} className="min-h-11 px-4 font-bold text-[14px] text-mut">
              فعلاً نه
            </button>
          )}
        </footer>
      </div>
    </div>
  )
}

function pillOf(target: UpdateTarget) {
  if (isFromStore(target)) return 'نسخهٔ جدید ولمور'
  if (target.kind === 'ota') return 'تازه‌سازی محتوا'
  if (target.forced) return 'به‌روزرسانی ضروری'
  return target.kind === 'native' ? 'نسخه جدید' : 'نسخه جدید وب'
}

function buttonOf({ kind, channel }: UpdateTarget, phase: UpdatePhase) {
  if (kind === 'native' && channel === 'bazaar') return 'رفتن به بازار'
  if (kind === 'native' && channel === 'myket') return 'رفتن به مایکت'
  if (kind === 'native' && phase === 'awaiting-install') return 'باز کردن دوباره نصب'
  if (phase === 'error') return 'تلاش دوباره'
  if (kind === 'native') return 'دانلود و نصب نسخه جدید'
  return kind === 'pwa' ? 'تازه‌سازی نسخه وب' : 'دریافت نسخهٔ تازه'
}
