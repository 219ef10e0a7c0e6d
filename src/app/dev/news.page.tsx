/*
 * Offers a button for each prepared news item and each live notice, to try their layouts with
 * short, long and absent texts. A news button picks a case by name and opens the one NewsSheet,
 * which gets the parsed item and as many sample books as the case asks for. A notice button keeps
 * no state and passes its notice straight to showLiveNotice.
 */
import { useState } from 'react'
import type { BookRecord } from '@/core/nav/bookRecord'
import { showLiveNotice } from '@/notices/live/liveNotices'
import { announcementSchema } from '@/notices/news/announcement'
import { NewsSheet } from '@/notices/news/NewsSheet'
import { Button } from '@/ui/controls/Button'
import { SheetHost } from '@/ui/sheet/SheetHost'

/**
 * Matched to the book titles by index, so there must be at least as many palettes as titles; a
 * sixth title would get undefined, which the cast to BookRecord hides from the type check.
 */
const palettes: BookRecord['palette'][] = [
  ['#166534', '#15803d', '#052e16'],
  ['#1e3a8a', '#2563eb', '#172554'],
  ['#7c2d12', '#c2410c', '#431407'],
  ['#4c1d95', '#7c3aed', '#2e1065'],
  ['#134e4a', '#0d9488', '#042f2e'],
]
/**
 * Ids follow the position, b0 to b4. The cast stands in for the BookRecord fields that are not
 * filled in here.
 */
const books = [
  'زیست یازدهم',
  'فیزیک یازدهم',
  'شیمی یازدهم، همراه با حل همهٔ تمرین‌های پایان فصل',
  'ریاضی',
  'جغرافیا',
].map((title, index) => ({ id: `b${index}`, title, palette: palettes[index], sigil: '📘', pages: 200 }) as BookRecord)

const base = { id: 1, key: 'k', title: 'آزمونک رایگان هر روز', starts_at: '' }
const action = { kind: 'app', label: 'دیدن کتابخونه', target: '#/library' }
/**
 * Nine repeats of one sentence; the long case joins two of these with a blank line, which makes
 * eighteen sentences in two paragraphs.
 */
const long = 'متن بلند این خبر چند خط می‌شه و باید آروم و خوانا بمونه. '.repeat(9)
/**
 * Each case is a pair: how many sample books to show, then the raw item. With two, books.slice(0,
 * 2) yields b0 and b1; with 0 the list is empty. Fields placed after the spread replace those of
 * base, as the titles do.
 */
const cases = {
  icon: [0, { ...base, kind: 'feature', body: 'هر روز یه آزمونک کوتاه، بدون خرج ولمور.', action }],
  plain: [0, { ...base, kind: 'update' }],
  long: [
    0,
    { ...base, title: 'یک عنوان خیلی بلند که در یک خط جا نمی‌شود و می‌شکند', body: `${long}\n\n${long}`, action },
  ],
  image: [0, { ...base, media: 'image', image_url: '/images/none.png', body: 'با عکس', action }],
  one: [1, { ...base, kind: 'book', media: 'book', title: 'زیست یازدهم رسید', action }],
  two: [2, { ...base, kind: 'book', media: 'book', title: 'دو کتاب تازه', action }],
  five: [
    5,
    { ...base, kind: 'book', media: 'book', title: 'پنج کتاب تازه', body: 'از همین حالا توی کتابخونه.', action },
  ],
} as const
type Name = keyof typeof cases

/**
 * Covers an ordinary notice, one with an empty body, and one with a long title and body whose
 * title starts with a joined emoji.
 */
const notices = {
  turn: { kind: 'duel_turn', title: '⚔️ نوبت توئه', body: 'نگار جواب داد؛ حالا تو.' },
  cheer: { kind: 'cheer', title: '👏 آرش تشویقت کرد', body: '' },
  longNotice: {
    kind: 'duel_invite',
    title: '👨‍👩‍👧 پارسا احمدی‌نژاد تو رو به یه دوئل زیست دعوت کرد',
    body: 'پنج سؤال از فصل سه و چهار زیست یازدهم؛ تا فردا شب وقت داری که جواب بدی و امتیازش رو بگیری.',
  },
}

/** The news sheet and the live notices, with short and long texts. */
export default function NewsPage() {
  const [name, setName] = useState<Name>('icon')
  const [open, setOpen] = useState(false)
  const [count, item] = cases[name]
  // Leaves the chosen name alone, so the sheet keeps its item and books while it closes.
  const close = () => setOpen(false)
  return (
    <SheetHost>
      <main className="flex flex-wrap gap-2 p-5 pt-32">
        {(Object.keys(cases) as Name[]).map(name => (
          <Button
            key={name}
            size="sm"
            onClick={() => {
              // React batches both updates into one render, so the sheet opens with the new item
              // and not with the previous one.
              setName(name)
              setOpen(true)
            }}
          >
            {name}
          </Button>
        ))}
        {Object.entries(notices).map(([name, notice]) => (
          <Button
            key={name}
            size="sm"
            variant="secondary"
            onClick={() => showLiveNotice({ url: '', tag: null, ...notice, kind: notice.kind })}
          >
            {name}
          </Button>
        ))}
      </main>
      <NewsSheet
        item={announcementSchema.parse(item)}
        open={open}
        books={books.slice(0, count)}
        onAction={close}
        onOpenBook={close}
        onClose={close}
        onClosed={() => {}}
      />
    </SheetHost>
  )
}
