/*
 * Lists the majors that fit the path so far and, when they are many, lets the student filter them
 * by name. The query is local state, and a press reports the major id.
 */
import { useState } from 'react'
import { matchesQuery } from '@/books/store/bookLookup'
import { SearchField } from '@/ui/controls/SearchField'
import { choosableMajors } from '../educationPath'
import { ChoiceList } from './ChoiceList'
import type { PathChoicesProps } from './pathChoices'

/** A list of up to this length is read faster than it is searched. */
const shortList = 6

export function MajorChoices({ catalog, draft, onChoose }: PathChoicesProps) {
  const [query, setQuery] = useState('')
  // The length of this full list decides on the search field: 6 majors show none, 7 do. Counting
  // the found ones instead would remove the field while the student types.
  const majors = choosableMajors(catalog, draft)
  const found = majors.filter(major => matchesQuery(major.display_name, query))
  return (
    <div className="flex flex-col gap-3">
      {majors.length > shortList && (
        <SearchField
          value={query}
          onChange={setQuery}
          placeholder="اسم رشته‌ات رو بنویس…"
          className="h-13 rounded-vm-lg"
        />
      )}
      <ChoiceList
        items={found}
        getKey={major => major.id}
        getLabel={major => major.display_name}
        selected={draft.majorId}
        onSelect={major => onChoose({ majorId: major.id })}
      />
      {!found.length && (
        <p role="status" className="py-8 text-center text-[14px] text-mut">
          رشته‌ای با این اسم پیدا نشد.
        </p>
      )}
    </div>
  )
}
