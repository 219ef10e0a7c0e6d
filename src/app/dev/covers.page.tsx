import { useState } from 'react'
import { BookCover } from '@/books/covers/BookCover'
import { EmptyBookSlot } from '@/books/covers/EmptyBookSlot'
import { HandoutCover } from '@/books/covers/HandoutCover'
import type { BookRecord } from '@/core/nav/bookRecord'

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
const waves = [0, 1, 2, 3, 4]
  .map(n => `<circle cx="180" cy="300" r="${40 + n * 38}" fill="none" stroke="#ffd9a0" stroke-width="${12 - n * 2}"/>`)
  .join('')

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

/** Books in the sizes and tilts in which screens draw them, in both themes; with ?many a page full of them. */
export default function CoversPage() {
  if (new URLSearchParams(location.search).has('many')) {
    return (
      <div className="grid grid-cols-3 gap-6 bg-bg p-4">
        {Array.from({ length: 60 }, (_, index) => (
          <BookCover key={index} book={books[index % books.length]!} w={96} h={134} interactive={false} />
        ))}
      </div>
    )
  }
  return (
    <>
      <Shelf theme="dark" />
      <Shelf theme="light" />
    </>
  )
}

function Shelf({ theme }: { theme: 'dark' | 'light' }) {
  const [tilt, setTilt] = useState(26)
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
