/*
 * Tries out StudyDrawer in its different shapes, and toasts beside it. One array of names decides
 * which drawers are open: the buttons set it, and the drawers report back through onOpenChange.
 * When the address carries the root parameter, the page shows StackTrial instead, at the path it
 * expects.
 */
import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { showToast, toastPresets } from '@/ui/toast/toast'
import { StackTrial } from './sheets/StackTrial'

/**
 * Twenty-four chapter names overfill the tall sheet so that its list scrolls; the form sheet takes
 * the first six as labels and placeholders of its inputs.
 */
const lines = Array.from({ length: 24 }, (_, index) => `فصل ${toPersianDigits(index + 1)}`)

type Name = 'small' | 'tall' | 'form' | 'stubborn' | 'second' | 'full' | 'free'

/**
 * The second sheet has no button here because it is opened from inside the small one. The Record
 * type makes a missing label for one of the other names a type error.
 */
const buttons: Record<Exclude<Name, 'second'>, string> = {
  small: 'برگهٔ کوتاه',
  tall: 'برگهٔ بلند',
  form: 'برگه با نوشته',
  stubborn: 'برگه‌ای که نمی‌بندد',
  full: 'تمام صفحه',
  free: 'بی‌پرده',
}

/**
 * Read once at load and before the next line removes the query. The parameter needs no value; its
 * presence is enough.
 */
const standsInForRoot = new URLSearchParams(location.search).has('root')
// StackTrial shows its screens at the path / alone, so the address is moved there before the first
// render. The hash stays, since it chooses the starting stack.
if (standsInForRoot) history.replaceState(null, '', `/${location.hash}`)

/** Sheets and toasts to try by hand; with ?root the page stack too. */
export default function SheetsPage() {
  // The flag is a constant of the module, so the choice cannot change between renders and the
  // component shown keeps its state.
  return standsInForRoot ? <StackTrial /> : <Sheets />
}

/**
 * The in-progress and finished buttons both use the toast id "work", so the second call refers to
 * the toast of the first instead of a separate one.
 */
function Sheets() {
  // The buttons at the top replace the whole list, so opening one sheet drops the others. The
  // nested sheet is appended instead, giving small and second together, and the button inside it
  // empties the list to close both in one update.
  const [open, setOpen] = useState<Name[]>([])
  // While true, the stubborn sheet's onOpenChange adds a refusal instead of changing the list, so
  // open stays true and the drawer has to remain. Dismissing it twice during work gives 2 refusals
  // and an open sheet; after the work is ended, the next attempt closes it. The header's close
  // button does nothing meanwhile and adds no refusal.
  const [isBusy, setIsBusy] = useState(false)
  // Shown in the subtitle and exposed as data-refusals. Closing the sheet does not reset it.
  const [refusals, setRefusals] = useState(0)
  // Raised by the action inside the toast, not by the button that shows the toast; the figure on
  // that button proves that the action ran.
  const [count, setCount] = useState(0)

  // Builds the pair of props that makes a drawer controlled, ready to be spread. The stubborn
  // sheet writes out its own pair to come between, and calls this one once closing is permitted.
  const sheet = (name: Name) => ({
    open: open.includes(name),
    // The updater form works from the latest list, so several calls in one event add up. Closing
    // filters out every copy of the name, so a name appended twice still goes in one step.
    onOpenChange: (next: boolean) =>
      setOpen(names => (next ? [...names, name] : names.filter(other => other !== name))),
  })
  // Takes the same path as the drawer's own closing, so header buttons and dismissal leave the
  // same state.
  const close = (name: Name) => sheet(name).onOpenChange(false)

  return (
    <main className="flex h-dvh flex-col gap-3 overflow-y-auto p-5">
      <h1 className="font-black text-[20px]">برگه‌ها و اعلان‌ها</h1>
      <div className="flex flex-wrap gap-2">
        {Object.entries(buttons).map(([name, label]) => (
          <Button key={name} variant="secondary" data-open={name} onClick={() => setOpen([name as Name])}>
            {label}
          </Button>
        ))}
      </div>
      <div className="flex flex-wrap gap-2">
        <Button variant="tonal" onClick={() => showToast.success('ذخیره شد')}>
          ذخیره شد
        </Button>
        <Button variant="tonal" onClick={() => showToast.error('نشد که نشد', { description: 'دوباره امتحان کن' })}>
          خطا
        </Button>
        <Button variant="tonal" onClick={() => showToast.warning('حواست باشه', { duration: 8000 })}>
          هشدار
        </Button>
        <Button variant="tonal" onClick={() => showToast.info('خبر تازه')}>
          خبر
        </Button>
        <Button
          variant="tonal"
          onClick={() =>
            showToast('برنامه حذف شد', { action: { label: 'برگردون', onClick: () => setCount(count + 1) } })
          }
        >
          با دکمه ({toPersianDigits(count)})
        </Button>
        <Button variant="tonal" onClick={() => showToast('۲۰ آفرین گرفتی', toastPresets.afarin)}>
          آفرین
        </Button>
        <Button variant="tonal" onClick={() => showToast.loading('در حال ساخت', { id: 'work' })}>
          در حال کار
        </Button>
        <Button variant="tonal" onClick={() => showToast.success('ساخته شد', { id: 'work' })}>
          پایان کار
        </Button>
      </div>

      <StudyDrawer {...sheet('small')} title="برگهٔ کوتاه">
        <SheetHeader title="برگهٔ کوتاه" onClose={() => close('small')} />
        <div className="flex flex-col gap-3 px-4.5 pb-5">
          <p>این برگه به اندازهٔ نوشته‌اش است.</p>
          <Button data-open="second" onClick={() => sheet('second').onOpenChange(true)}>
            یکی روی این
          </Button>
        </div>
        <StudyDrawer {...sheet('second')} title="برگهٔ دوم">
          <SheetHeader title="برگهٔ دوم" onClose={() => close('second')} />
          <div className="flex flex-col gap-3 px-4.5 pb-5">
            <p>زیر این یکی دیگر هم هست.</p>
            <Button data-close-both onClick={() => setOpen([])}>
              هر دو را ببند
            </Button>
          </div>
        </StudyDrawer>
      </StudyDrawer>

      <StudyDrawer {...sheet('tall')} title="برگهٔ بلند" topOffset={48}>
        <SheetHeader title="برگهٔ بلند" onClose={() => close('tall')} />
        <ul className="min-h-0 flex-1 overflow-y-auto px-4.5 pb-5">
          {lines.map(line => (
            <li key={line} className="border-line border-b py-4">
              {line}
            </li>
          ))}
        </ul>
      </StudyDrawer>

      <StudyDrawer {...sheet('form')} title="برگه با نوشته" virtualKeyboardAware>
        <SheetHeader title="برگه با نوشته" onClose={() => close('form')} />
        <div className="flex flex-col gap-3 overflow-y-auto px-4.5 pb-5">
          {lines.slice(0, 6).map(line => (
            <input key={line} aria-label={line} placeholder={line} className="rounded-vm-md bg-field p-3" />
          ))}
        </div>
      </StudyDrawer>

      <StudyDrawer
        open={open.includes('stubborn')}
        onOpenChange={next => (isBusy ? setRefusals(refusals + 1) : sheet('stubborn').onOpenChange(next))}
        title="برگه‌ای که نمی‌بندد"
      >
        <SheetHeader
          title={isBusy ? 'هنوز نه' : 'حالا می‌شه بست'}
          subtitle={`${toPersianDigits(refusals)} بار گفته نه`}
          onClose={() => !isBusy && close('stubborn')}
        />
        <div className="px-4.5 pb-5">
          <Button data-refusals={refusals} onClick={() => setIsBusy(!isBusy)}>
            {isBusy ? 'کار تموم شد' : 'شروع کار'}
          </Button>
        </div>
      </StudyDrawer>

      <StudyDrawer {...sheet('full')} title="تمام صفحه" fullScreen topOffset={0}>
        <SheetHeader title="تمام صفحه" onClose={() => close('full')} />
      </StudyDrawer>

      <StudyDrawer {...sheet('free')} title="بی‌پرده" modal={false}>
        <SheetHeader title="بی‌پرده" onClose={() => close('free')} />
        <p className="px-4.5 pb-5">پشت این برگه هنوز کار می‌کند.</p>
      </StudyDrawer>
    </main>
  )
}
