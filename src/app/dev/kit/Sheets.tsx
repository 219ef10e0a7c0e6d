/*
 * Opens StudyDrawer in four setups, and a second drawer from within the first. Pressing a button
 * stores its sheet's name, and the drawer whose name matches is open; closing stores null. The
 * timer sheet holds Minutes, which asks for confirmation in a nested drawer with state of its own,
 * and the others hold the list from Books.
 */
import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { SearchField } from '@/ui/controls/SearchField'
import { Slider } from '@/ui/controls/Slider'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer, type StudyDrawerProps } from '@/ui/sheet/StudyDrawer'
import { Badge } from '@/ui/surfaces/Badge'
import { ListRow } from '@/ui/surfaces/ListRow'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { Sample } from './Sample'

/**
 * Long enough to give the scroll column something to scroll, and free of repeats because the title
 * is the row's key.
 */
const books = [
  'زیست‌شناسی ۲',
  'فیزیک ۲',
  'ریاضی ۲',
  'شیمی ۲',
  'فارسی ۲',
  'نگارش ۲',
  'عربی ۲',
  'دین و زندگی ۲',
  'زبان انگلیسی ۲',
  'زمین‌شناسی',
  'انسان و محیط زیست',
  'تاریخ معاصر',
]

/**
 * A key is at once the button's text, the drawer's title and the value kept in state, and two of
 * them are compared by their text below, so a renamed key must be changed there too. 'satisfies'
 * checks the props yet keeps the exact keys, from which SheetName is made.
 */
const sheets = {
  'زمان تمرکز': {},
  کتاب‌ها: { topOffset: 48 },
  جست‌وجو: { virtualKeyboardAware: true },
  تمام‌صفحه: { fullScreen: true, topOffset: 0 },
} satisfies Record<string, Partial<StudyDrawerProps>>

type SheetName = keyof typeof sheets

export function Sheets() {
  // A single name instead of a flag for each sheet, so two of the four can never be open together.
  const [open, setOpen] = useState<SheetName | null>(null)
  // The props from sheets are spread last, so an entry there would win over the common props
  // before it.
  return (
    <Sample name="StudyDrawer content height, topOffset, virtualKeyboardAware, fullScreen">
      {(Object.keys(sheets) as SheetName[]).map(name => (
        <span key={name}>
          <Button size="sm" variant="secondary" onClick={() => setOpen(name)}>
            {name}
          </Button>
          <StudyDrawer title={name} open={open === name} onOpenChange={() => setOpen(null)} {...sheets[name]}>
            <SheetHeader title={name} subtitle="یازدهم تجربی" onClose={() => setOpen(null)} />
            {name === 'زمان تمرکز' ? <Minutes onDone={() => setOpen(null)} /> : <Books search={name === 'جست‌وجو'} />}
          </StudyDrawer>
        </span>
      ))}
    </Sample>
  )
}

function Minutes({ onDone }: { onDone: () => void }) {
  const [minutes, setMinutes] = useState(25)
  // Kept apart from the outer sheet's state, so either answer closes just the question and returns
  // to the timer sheet with its minutes unchanged.
  const [sure, setSure] = useState(false)
  return (
    <div className="grid gap-4 px-4.5 pb-5">
      <p className="text-center font-black text-[40px]">{toPersianDigits(minutes)}</p>
      <Slider label="زمان تمرکز" min={5} max={120} value={minutes} onChange={setMinutes} />
      <Button block size="lg" onClick={onDone}>
        شروع
      </Button>
      <Button block variant="danger" onClick={() => setSure(true)}>
        پاک کردن این دور
      </Button>
      <StudyDrawer title="پاک کردن" open={sure} onOpenChange={setSure}>
        <SheetHeader title="این دور پاک بشه؟" subtitle="دوازده دقیقه خونده بودی" onClose={() => setSure(false)} />
        <div className="grid grid-cols-2 gap-2.5 px-4.5 pb-5">
          <Button variant="secondary" onClick={() => setSure(false)}>
            نه، بمونه
          </Button>
          <Button variant="danger" onClick={() => setSure(false)}>
            پاک کن
          </Button>
        </div>
      </StudyDrawer>
    </div>
  )
}

function Books({ search }: { search: boolean }) {
  const [query, setQuery] = useState('')
  // An empty query matches every title, so sheets without the search field show the full list.
  // Spaces around the query are ignored: ' فیزیک ' still finds 'فیزیک ۲'.
  const found = books.filter(book => book.includes(query.trim()))
  return (
    <>
      {search && <SearchField value={query} onChange={setQuery} placeholder="نام کتاب" className="mx-4.5 mb-2" />}
      <ScrollColumn className="px-4.5">
        {found.map((book, index) => (
          <ListRow
            key={book}
            leading={<Icon name="book" className="text-brand-text" />}
            title={book}
            subtitle="پایهٔ یازدهم"
            trailing={index === 0 && <Badge tone="brand">باز</Badge>}
          />
        ))}
      </ScrollColumn>
    </>
  )
}
