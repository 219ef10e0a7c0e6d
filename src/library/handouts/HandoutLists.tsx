/*
 * Shows the handouts that match a search, along with the states around that list and a card that
 * explains what a handout is. `HandoutSearchList` filters the list from `useHandouts` on each
 * render and hands the hits to `HandoutCard`, whose presses go to `openHandout`. While there is no
 * list, `HandoutsLoadState` takes its place and reads the same query to tell loading from failure.
 */
import { matchesQuery } from '@/books/store/bookLookup'
import { joinParts } from '@/core/format/lines'
import { Icon } from '@/ui/icons/Icon'
import { Card } from '@/ui/surfaces/Card'
import { ListNote } from '@/ui/surfaces/ListNote'
import { useHandouts } from '../data/handoutQueries'
import type { HandoutEntry } from '../data/libraryRecords'
import { CoverPlaceholder } from '../LibraryPlaceholders'
import { Entering } from '../tiles/Entering'
import { HandoutCard } from './HandoutCard'
import { type BookOf, handoutChapterLine } from './handoutRules'
import { openHandout } from './handoutSheet'

interface HandoutSearchListProps {
  bookOf: BookOf
  query: string
  /** Shows nothing, instead of a note, while there are no results. */
  quietWhenEmpty: boolean
}

/**
 * The category of the listed book is preferred, and the handout's own subject serves when the book
 * isn't found or has no category.
 */
const searchTextOf = (entry: HandoutEntry, bookOf: BookOf) =>
  joinParts(
    [
      entry.resource.title,
      entry.book_label,
      entry.book_short_label,
      bookOf(entry.book_ref)?.category ?? entry.resource.handout?.subject,
      handoutChapterLine(entry),
    ],
    ' ',
  )

export function HandoutSearchList({ bookOf, query, quietWhenEmpty }: HandoutSearchListProps) {
  const { data } = useHandouts()
  // Stays undefined until there is data, which the checks below keep apart from an empty result.
  const found = data?.filter(entry => matchesQuery(searchTextOf(entry, bookOf), query))
  // Must come first: an undefined list passes this test too, so a quiet list also hides loading
  // and failure.
  if (!found?.length && quietWhenEmpty) return null
  if (!found) return <HandoutsLoadState coverW={92} />
  if (!found.length) return <ListNote>جزوه‌ای با این جست‌وجو پیدا نشد.</ListNote>
  return (
    <div className="grid @medium/app:grid-cols-2 grid-cols-1 gap-2.5">
      {found.map((entry, index) => (
        <Entering key={entry.resource.id} index={index} stepMs={30}>
          <HandoutCard entry={entry} book={bookOf(entry.book_ref)} onOpen={openHandout} />
        </Entering>
      ))}
    </div>
  )
}

/** Stands in for the handouts while their list is loading or has failed to load. */
export function HandoutsLoadState({ coverW }: { coverW: number }) {
  const { isError, data, refetch } = useHandouts()
  // An error with data still at hand doesn't count as a failure here.
  if (isError && !data) {
    // The button calls `refetch` through an arrow function, so the click event isn't taken for its
    // options.
    return (
      <ListNote>
        فهرست جزوه‌ها نیومد؛ اینترنت رو چک کن.{' '}
        <button type="button" onClick={() => refetch()} className="-m-2 p-2 font-extrabold text-brand-text">
          دوباره
        </button>
      </ListNote>
    )
  }
  return (
    <div aria-busy className="flex gap-3">
      {[1, 2, 3].map(place => (
        <CoverPlaceholder key={place} w={coverW} />
      ))}
    </div>
  )
}

/**
 * The icon also serves as the React key, so no two items may share one.
 */
const explainerItems = [
  { icon: 'book', text: ' متن و شکل خود کتاب' },
  { icon: 'quiz', text: ' تست با جواب فوری' },
  { icon: 'cloudoff', text: ' بی‌اینترنت' },
] as const

export function HandoutExplainer() {
  return (
    <Card tone="brand" className="flex items-center gap-3">
      <span className="grid size-10 shrink-0 place-items-center rounded-vm-md bg-brand text-on-brand">
        <Icon name="handout" />
      </span>
      <div>
        <p className="font-extrabold text-[13.5px] text-ink">جزوهٔ تعاملی چیه؟</p>
        <ul className="mt-1 flex flex-wrap gap-x-3 gap-y-1 text-[11.5px] text-mut">
          {explainerItems.map(({ icon, text }) => (
            <li key={icon} className="flex items-center gap-1">
              <Icon name={icon} size={13} />
              {text}
            </li>
          ))}
        </ul>
      </div>
    </Card>
  )
}
