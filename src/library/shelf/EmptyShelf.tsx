/*
 * Fills the shelf tab while there is nothing on it: an empty slot, a heading, three numbered steps
 * and a button. The slot and the button both call `onExplore`, so the component needs no state and
 * leaves it to the caller where that leads.
 */
import { EmptyBookSlot } from '@/books/covers/EmptyBookSlot'
import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'

/**
 * The order here is the order of the instructions, since each number is the index plus one: index
 * 0 is shown as ۱. The icon also serves as the React key, so two steps can't share one. `as const`
 * keeps the icons as literal types rather than `string`, which lets them be checked against the
 * names that `Icon` takes.
 */
const steps = [
  { icon: 'search', title: 'در «کاوش» بگرد', text: 'اول کتاب‌ها و جزوه‌های پایهٔ خودت، بعد بقیه.' },
  { icon: 'plus', title: 'روی «افزودن» بزن', text: 'یا کتاب را باز کن و اول ببین داخلش چیست.' },
  { icon: 'book', title: 'همینجا بخوان', text: 'پیشرفتت ذخیره می‌شود؛ آفلاین هم.' },
] as const

export function EmptyShelf({ onExplore }: { onExplore: () => void }) {
  return (
    <div className="mx-auto flex max-w-110 flex-col items-center pt-2">
      <button type="button" aria-label="افزودن کتاب" onClick={onExplore} className="press-97 flex">
        <EmptyBookSlot w={104} h={146} label="افزودن کتاب" />
      </button>
      <h2 className="mt-5 font-black text-[17px] text-ink">قفسه‌ات هنوز خالیه</h2>
      <p className="mt-1 text-center text-[12.5px] text-mut leading-[1.9]">
        کتاب‌ها و جزوه‌ها را از «کاوش» برمی‌داری و اینجا می‌خوانیشان.
      </p>
      <ol className="my-4 w-full divide-y divide-line rounded-vm-xl bg-surf px-3.5 shadow-vm-card">
        {steps.map(({ icon, title, text }, index) => (
          <li key={icon} className="flex items-center gap-3 py-3">
            <span className="grid size-7 shrink-0 place-items-center rounded-full bg-brand-quiet font-black text-[12.5px] text-brand-text">
              <span className="label-middle">{toPersianDigits(index + 1)}</span>
            </span>
            <div className="flex-1">
              <p className="font-extrabold text-[13px] text-ink">{title}</p>
              <p className="text-[11.5px] text-faint">{text}</p>
            </div>
            <Icon name={icon} size={18} className="shrink-0 text-faint" />
          </li>
        ))}
      </ol>
      <Button size="lg" block icon={<Icon name="plus" strokeWidth={2.6} />} onClick={onExplore}>
        افزودن کتاب
      </Button>
    </div>
  )
}
