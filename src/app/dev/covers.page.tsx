/*
 * Draws book covers, handout covers and their status marks from a handful of made-up records. The
 * records are built by spreading one plain book and overriding fields, and two of them are copied
 * again with a status. The page mounts a Shelf for each theme and keeps the two sheets outside
 * both, so that they are shared. With the many parameter it draws a plain grid of repeated covers
 * instead.
 */
import { useState } from 'react'
import { BookCover } from '@/books/covers/BookCover'
import { EmptyBookSlot } from '@/books/covers/EmptyBookSlot'
import { HandoutCover } from '@/books/covers/HandoutCover'
import { StudyIcon } from '@/books/covers/icons/StudyIcon'
import { type StudyIconName, studyIcons } from '@/books/covers/icons/studyIcons'
import { ShelfAddMark } from '@/books/covers/ShelfAddMark'
import { ShelfBump } from '@/books/covers/ShelfBump'
import { ShelfToggleIcon } from '@/books/covers/ShelfToggleIcon'
import { ReadCountStrip } from '@/books/progress/ReadCountStrip'
import { BookStatusBadge } from '@/books/status/BookStatusBadge'
import { BookStatusSheet } from '@/books/status/BookStatusSheet'
import { showBookLockNotice } from '@/books/status/bookStatus'
import { ReaderCrashSheet } from '@/books/status/ReaderCrashSheet'
import { useReaderLightStore } from '@/books/status/readerCrash'
import type { BookRecord } from '@/core/nav/bookRecord'
import { Button } from '@/ui/controls/Button'

/**
 * Read from the store once at load. Shelf can then call the action without subscribing, so changes
 * in the store do not render it again through this.
 */
const { showNotice: showCrash } = useReaderLightStore.getState()

/**
 * Base of the other records, which spread it and replace what they need. A change here reaches
 * each field that a record does not override, such as the category of the picture book.
 */
const plain: BookRecord = {
  id: 'plain',
  title: 'زیست‌شناسی (۲) پایهٔ یازدهم',
  titleLatin: '',
  author: '',
  category: 'زیست‌شناسی',
  progress: 0,
  palette: ['#166534', '#15803d', '#052e16'],
  sigil: '🌿',
  pages: 180,
  chapters: 9,
  rating: 0,
  resources: { notes: 0, audio: 0, video: 0, pdf: 1 },
  streak: 0,
}

/** A picture as the catalogue might have one. */
const picture = (ground: string, shapes: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="360" height="504"><rect width="360" height="504" fill="${ground}"/>${shapes}<rect x="18" y="18" width="324" height="468" fill="none" stroke="#fff" stroke-opacity=".5" stroke-width="3"/></svg>`,
  )}`
/**
 * Five rings round one centre, growing and thinning: ring 0 has radius 40 and stroke 12, ring 4
 * radius 192 and stroke 4, so the last runs past the sides of the 360-wide picture. The strings
 * are joined without a separator because picture() puts them straight into SVG markup, which it
 * then encodes, as a bare # would end the data URL.
 */
const waves = [0, 1, 2, 3, 4]
  .map(n => `<circle cx="180" cy="300" r="${40 + n * 38}" fill="none" stroke="#ffd9a0" stroke-width="${12 - n * 2}"/>`)
  .join('')

/**
 * The order is relied on: the samples below take positions 1, 2 and 3 by index, so add new books
 * at the end. The ids serve as React keys, and the crash buttons refer to the id picture. Only the
 * picture and light books have a cover image; the others leave the field unset.
 */
const books: BookRecord[] = [
  plain,
  {
    ...plain,
    id: 'picture',
    title: 'فیزیک دوازدهم',
    palette: ['#1e3a8a', '#2563eb', '#172554'],
    pages: 320,
    coverImage: picture('#21408f', waves),
  },
  {
    ...plain,
    id: 'chemistry',
    title: 'شیمی دهم',
    category: 'شیمی',
    palette: ['#7c2d12', '#c2410c', '#431407'],
    sigil: '\u2697\uFE0F',
    pages: 60,
  },
  {
    ...plain,
    id: 'other',
    title: 'حسابداری',
    category: 'حسابداری',
    palette: ['#3f6212', '#3f6212', '#1a2e05'],
    sigil: '📘',
    pages: 120,
  },
  {
    ...plain,
    id: 'light',
    title: 'ادبیات فارسی',
    palette: ['#e9d8a6', '#ee9b00', '#9b2226'],
    pages: 0,
    coverImage: picture('#f4ead2', '<path d="M60 420 180 120 300 420Z" fill="#c8553d"/>'),
  },
  {
    ...plain,
    id: 'maths',
    title: 'حسابان و هندسهٔ تحلیلی برای دانش‌آموزان رشتهٔ ریاضی و فیزیک',
    category: 'ریاضی',
    palette: ['#4c1d95', '#7c3aed', '#2e1065'],
    sigil: '📐',
    pages: 240,
  },
]

/**
 * Copies a book under its own id, so that it has an identity apart from the original. It is kept
 * out of the books list, which the crash sheet receives. The exclamation mark states that the
 * index exists.
 */
const preparing: BookRecord = { ...books[2]!, id: 'preparing', status: 'preparing' }
/**
 * Same approach as the preparing copy, with a status note added so that a book with its own
 * message can be compared with one that has none.
 */
const updating: BookRecord = {
  ...books[1]!,
  id: 'updating',
  status: 'updating',
  statusNote: 'نسخهٔ تازه تا فردا عصر می‌رسد.',
}

/** Books in the sizes and tilts in which screens draw them, in both themes; with ?many a page full of them. */
export default function CoversPage() {
  // Only the presence of the parameter counts, not its value. The 60 covers repeat the six books
  // ten times each, so the index has to be the key. This branch returns before the sheets are
  // mounted, and its covers are not interactive.
  if (new URLSearchParams(location.search).has('many')) {
    return (
      <div className="grid grid-cols-3 gap-6 bg-bg p-4">
        {Array.from({ length: 60 }, (_, index) => (
          <BookCover key={index} book={books[index % books.length]!} w={96} h={134} interactive={false} />
        ))}
      </div>
    )
  }
  // Both themes scroll in one container, while the sheets stay outside it and outside the theme
  // wrappers. The crash sheet gets the books list along with a retry handler that does nothing
  // here.
  return (
    <>
      <div className="h-dvh overflow-y-auto">
        <Shelf theme="dark" />
        <Shelf theme="light" />
      </div>
      <BookStatusSheet layer={100} />
      <ReaderCrashSheet books={books} onRetry={() => {}} layer={100} />
    </>
  )
}

/**
 * One theme's set of rows: small list sizes, default shelf sizes, status marks, and large page
 * covers. Its state is local, so the dark and light copies tilt and toggle independently.
 */
function Shelf({ theme }: { theme: 'dark' | 'light' }) {
  // Turn of the first large cover. Each press switches between 26 and 8, which shows how the cover
  // moves when its tiltY changes while mounted.
  const [tilt, setTilt] = useState(26)
  // One switch for the bump, the toggle icon and the separate add mark, so that a press on the
  // book changes the three together.
  const [on, setOn] = useState(false)
  // The light value given to showCrash is a field of that call and has nothing to do with the
  // theme. The booleans in the small lists are turned into strings because React's key type does
  // not accept a boolean. The two ReadCountStrips get the same chapters and differ only in cells,
  // so both forms can be compared on equal data.
  return (
    <div className={`${theme} flex flex-col gap-10 bg-bg p-8 text-ink`} dir="rtl" data-theme-part={theme}>
      <div className="flex flex-wrap gap-8" data-row="list">
        {books.map(book => (
          <BookCover key={book.id} book={book} w={60} h={84} />
        ))}
        <EmptyBookSlot w={44} h={62} />
        <BookCover book={books[1]!} w={34} h={48} interactive={false} />
        <BookCover book={plain} w={34} h={46} interactive={false} />
        <BookCover book={plain} w={30} h={42} tiltY={0} tiltX={0} interactive={false} />
        {[preparing, updating].map(book => (
          <BookStatusBadge key={book.id} book={book}>
            <BookCover book={book} w={60} h={84} />
          </BookStatusBadge>
        ))}
        <HandoutCover book={books[1]} w={44} h={62} tiltY={18} tiltX={6} title="جزوهٔ نوسان" />
      </div>
      <div className="flex flex-wrap gap-12" data-row="shelf">
        {books.map(book => (
          <BookCover key={book.id} book={book} />
        ))}
        <EmptyBookSlot label="افزودن کتاب" />
        <HandoutCover
          book={books[1]}
          w={120}
          h={168}
          title="جمع‌بندی نوسان و موج"
          chapterNumber="۳"
          section="گفتار ۲"
          state="locked"
        />
        <HandoutCover w={104} h={146} title="نکته‌های شب امتحان" bookLabel="شیمی دهم" />
      </div>
      <div className="flex flex-wrap items-center gap-8" data-row="shelf marks">
        {[preparing, updating].map(book => (
          <button key={book.id} type="button" data-book={book.id} onClick={() => showBookLockNotice(book)}>
            <BookStatusBadge book={book}>
              <BookCover book={book} w={92} h={129} />
            </BookStatusBadge>
          </button>
        ))}
        <button type="button" data-toggle onClick={() => setOn(!on)} className="relative">
          <ShelfBump on={on}>
            <BookCover book={plain} w={92} h={129} interactive={false} />
            <span className="absolute -end-2 -top-2">
              <ShelfToggleIcon on={on} />
            </span>
          </ShelfBump>
        </button>
        <ShelfAddMark on={on} size={24} />
        {[true, false].map(light => (
          <Button key={String(light)} size="sm" onClick={() => showCrash({ bookId: 'picture', light })}>
            {light ? 'دوباره بسته شد' : 'بسته شد'}
          </Button>
        ))}
        <span className="flex w-full flex-col gap-3">
          {[false, true].map(cells => (
            <ReadCountStrip
              key={String(cells)}
              cells={cells}
              chapters={[
                { id: 'a', pages: 30, levels: [3, 3, 2, 2, 1, 1] },
                { id: 'b', pages: 60, levels: [1, 1, 0, 0, 0, 0, 0, 0] },
                { id: 'c', pages: 40, levels: [0, 2, 0, 0, 1] },
              ]}
            />
          ))}
        </span>
        <span className="flex flex-wrap gap-3">
          {(Object.keys(studyIcons) as StudyIconName[]).map(name => (
            <StudyIcon key={name} name={name} />
          ))}
        </span>
      </div>
      <div className="flex flex-wrap gap-20" data-row="page">
        <button type="button" onClick={() => setTilt(tilt === 26 ? 8 : 26)}>
          <BookCover book={books[1]!} w={260} h={364} tiltY={tilt} />
        </button>
        <BookCover book={plain} w={260} h={364} tiltY={18} tiltX={5} />
        <BookCover book={books[3]!} w={260} h={364} tiltY={-26} />
      </div>
    </div>
  )
}
