import { Icon } from '@/ui/icons/Icon'
import css from './FocusModeEntry.module.css'

/** Appears under the controls while a focus round runs. */
export function FocusModeEntry({ shown, onOpen }: { shown: boolean; onOpen: () => void }) {
  return (
    <div className={css.row} data-shown={shown || undefined} inert={!shown} aria-hidden={!shown || undefined}>
      <div className="min-h-0">
        <div className="flex justify-center pt-4">
          <button
            type="button"
            aria-label="حالت تمرکز: فقط تو و تایمر"
            onClick={onOpen}
            className={`${css.button} press-96 flex items-center gap-2 rounded-full bg-surf py-1.5 ps-1.5 pe-3.5 text-ink shadow-vm-card`}
          >
            <span className="grid size-8 place-items-center rounded-full bg-brand-quiet text-brand-text">
              <Icon name="leaf" size={17} />
            </span>
            <span className="label-middle font-extrabold text-[13px]">برو تو حالت تمرکز</span>
            <Icon name="fwd" size={15} strokeWidth={2.4} className="text-faint" />
          </button>
        </div>
      </div>
    </div>
  )
}
