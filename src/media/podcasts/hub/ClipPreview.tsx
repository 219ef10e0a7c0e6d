import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { clipSeconds, type useClipPreview } from './useClipPreview'

export function ClipPreview({ playing, busy, share, toggle }: ReturnType<typeof useClipPreview>) {
  return (
    <button
      type="button"
      onClick={toggle}
      className="press-98 flex items-center gap-3 rounded-vm-xl bg-surf p-3 text-start shadow-vm-card"
    >
      <span className="relative grid size-11 shrink-0 place-items-center rounded-full bg-violet-quiet text-violet">
        <Icon name={playing ? 'pause' : 'play'} size={18} className={playing ? undefined : 'translate-x-px'} />
        {busy && (
          <span
            aria-hidden
            className="absolute inset-0 animate-spin rounded-full border-2 border-violet border-t-transparent"
          />
        )}
      </span>
      <span className="min-w-0 flex-1">
        <span className="block font-extrabold text-[13.5px] text-ink">
          {playing ? 'داری اولش رو می‌شنوی…' : `${toPersianDigits(clipSeconds)} ثانیه از اولش رو گوش بده`}
        </span>
        <span className="mt-2 block h-1 overflow-hidden rounded-full bg-hover">
          <span
            className="block size-full rounded-full bg-violet transition-[translate] duration-250 ease-linear"
            style={{ translate: `${(1 - share) * 100}%` }}
          />
        </span>
      </span>
    </button>
  )
}
