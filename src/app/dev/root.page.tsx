/*
 * Runs the real RootPage with trial screens swapped into the shared tabs, pages and tutor objects.
 * The work happens while the module loads: it reads the query, cleans the address, then overwrites
 * the entries in place, so they are ready before RootPage first renders. The trial screen is a
 * long scrolling page with a pulsing dot, whose buttons push and pop pages through the navigation
 * store.
 */
import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { loadLateParts } from '@/core/launch/latePart'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useNavStack } from '@/core/nav/navStack'
import { pages, tabs, tutor } from '@/shell/mounts'
import type { PageProps } from '@/shell/pages/pageProps'
import { RootPage } from '@/shell/RootScreen'
import { Button } from '@/ui/controls/Button'
import { SearchField } from '@/ui/controls/SearchField'
import { Card } from '@/ui/surfaces/Card'
import { PageBody } from '@/ui/surfaces/PageBody'
import type { ZerivuProps } from '@/zerivu/entry/tutorProps'

// The root screen as it is, with stand-ins for the screens of the areas: long, and with something that moves. Without a
// splash that ends, no tour and no sheet comes in between. `?keep=home` keeps the home screen, whose cards then have
// somewhere to lead; `?keep=study` the study page.

const kept = new URLSearchParams(location.search).get('keep')
// Not awaited, so the replacements below are made without waiting for it.
void loadLateParts()
// Drops the path and the query and keeps the hash, so ?keep=home#/x becomes /#/x. The keep
// parameter has to be read before this, since it is gone from the address afterwards.
history.replaceState(null, '', `/${location.hash}`)

for (const tab of ['home', 'study', 'library', 'profile'] as const) {
  // Object.assign changes the existing object, so the other modules that import tabs see the trial
  // screen as well. The skeleton draws nothing.
  if (tab !== kept) Object.assign(tabs, { [tab]: { Screen: () => <Trial name={tab} />, Skeleton: () => null } })
}
for (const kind of ['book', 'bookSection', 'studyCrowd', 'occasion'] as const) {
  // The heading names the book as well when there is one, for example "book b1", which tells two
  // pages of the same kind apart.
  Object.assign(pages, { [kind]: ({ book }: PageProps) => <Trial name={book ? `${kind} ${book.id}` : kind} /> })
}
for (const kind of ['reader', 'focus'] as const) {
  // These scroll on their own.
  const Page = () => (
    <div className="h-full overflow-y-auto">
      <Trial name={kind} />
    </div>
  )
  // The wrapper is as high as its parent and scrolls inside itself, in contrast to the pages
  // above, which get a bare Trial.
  Object.assign(pages, { [kind]: Page })
}

// Tests for a value and not for a known tab: a name outside the four replaces the tutor although
// no tab is kept.
if (kept) {
  tutor.load = async () => TrialTutor
}

export default RootPage

/**
 * A single snapshot taken outside React. It serves for calling actions and does not make Trial
 * render again when the stack changes, so read no changing data from it.
 */
const nav = useNavStack.getState()
/**
 * Fills in just id and title; the cast hides that the other fields are undefined.
 */
const book = (id: string) => ({ id, title: id }) as BookRecord

function Trial({ name }: { name: string }) {
  // Local to this instance, so a count that falls back to zero shows that the screen was mounted
  // anew, and one that survives shows that it stayed mounted.
  const [presses, setPresses] = useState(0)
  // Numbers 1 to 60 make the page long enough to scroll; the first twelve also fill the sideways
  // strip.
  const rows = Array.from({ length: 60 }, (_, index) => index + 1)
  return (
    <PageBody className="px-4.5 pt-[calc(8px+var(--study-safe-area-top))]">
      <h1 className="flex items-center gap-2 font-black text-[22px]">
        {name}
        <span className="vm-live size-2.5 rounded-full bg-brand" />
      </h1>
      <div className="my-4 flex flex-wrap gap-2">
        <Button size="sm" data-open="book" onClick={() => nav.openBook(book('b1'))}>
          کتاب
        </Button>
        <Button size="sm" onClick={() => nav.openBook(book('b2'))}>
          کتاب دیگر
        </Button>
        <Button size="sm" onClick={() => nav.openStudyCrowd()}>
          اتاق
        </Button>
        <Button size="sm" onClick={() => nav.openFocus()}>
          تمرکز
        </Button>
        <Button size="sm" data-open="back" onClick={() => nav.back()}>
          برگشت
        </Button>
        <Button size="sm" variant="secondary" onClick={() => setPresses(presses + 1)}>
          شمارش {toPersianDigits(presses)}
        </Button>
      </div>
      <SearchField value="" onChange={() => {}} placeholder="جست‌وجو" />
      <div data-strip className="no-scrollbar my-4 flex gap-3 overflow-x-auto">
        {rows.slice(0, 12).map(row => (
          <Card key={row} className="h-24 w-32 flex-none p-4">
            {toPersianDigits(row)}
          </Card>
        ))}
      </div>
      <div className="grid gap-3">
        {rows.map(row => (
          <Card key={row} className="flex items-center gap-3 p-4">
            <span className="size-10 rounded-vm-md bg-grad-brand" />
            ردیف {toPersianDigits(row)}
          </Card>
        ))}
      </div>
    </PageBody>
  )
}

/** Shows what the tutor is given. */
function TrialTutor({ open, layer, studentName, draft, ask, topics }: ZerivuProps) {
  // While closed this yields false, which React draws as nothing. When open it covers its
  // positioned parent at the given layer and prints the props as JSON, with the topics reduced to
  // their number.
  return (
    open && (
      <output aria-label="tutor" className="absolute inset-0 bg-bg p-6" style={{ zIndex: layer }}>
        {JSON.stringify({ studentName, draft, ask, topics: topics.length })}
      </output>
    )
  )
}
