/*
 * Lists the rows of one grade. The lead row, if there is one, stands on top as a grid; beneath it
 * come the filter chips and the rows that pass the filter. The component holds no state: taps on
 * chips go up through onTrack and onToggleKind, and the new rows come back as props. The same two
 * predicates decide whether the chip area exists and which chips are in it.
 */
import { toPersianDigits } from '@/core/format/persian'
import { ChipRow, FilterChip } from '@/ui/controls/FilterChip'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Badge } from '@/ui/surfaces/Badge'
import { ListNote } from '@/ui/surfaces/ListNote'
import { HandoutExplainer, HandoutsLoadState } from '../handouts/HandoutLists'
import { ExploreRowSection, type RowTileProps } from './ExploreRowSection'
import { type ExploreTrack, exploreRowTitle } from './exploreRows'
import type { GradeRows } from './exploreView'
import { type GradeInfo, gradeKeyLabel } from './grades'

/**
 * GradeRowList hands all its props on to Chips and to the predicates, which need only this part of
 * them.
 */
interface ChipProps {
  rows: GradeRows
  info: GradeInfo | undefined
  handoutsOnly: boolean
  onTrack: (track: string | null) => void
  onToggleKind: () => void
}

interface GradeRowListProps extends ChipProps, RowTileProps {
  cols: number
  /** True while the list of handouts hasn't arrived. */
  handoutsPending: boolean
}

/**
 * A single other row leaves nothing to choose between, so the track chips need at least two.
 */
const hasTrackChips = ({ rows }: ChipProps) => rows.others.length > 1
/**
 * While only handouts are shown the chip stays even at a count of 0, because it is also the way
 * back to all books. Otherwise it needs at least one handout.
 */
const hasHandoutsChip = ({ info, handoutsOnly }: ChipProps) => handoutsOnly || Boolean(info?.handouts)

/** The rows of the grade in view: the student's own, and beneath it the others with the chips that filter them. */
export function GradeRowList(props: GradeRowListProps) {
  const { rows, info, handoutsOnly, handoutsPending, cols, coverW, onShelf, bookOf, onPreview, onToggle } = props
  // Here shown holds the rows to draw, while the chips are made from rows.others.
  const { lead, shown } = rows
  const tiles = { coverW, onShelf, bookOf, onPreview, onToggle }
  const hasChips = hasTrackChips(props) || hasHandoutsChip(props)
  // Waiting matters only when handouts alone are wanted; in the mixed view the books show at once.
  // It also holds back the note about an empty list, which would be wrong before the handouts
  // arrive.
  const isWaiting = handoutsOnly && handoutsPending
  // Without a lead, three shown rows make three rails, and a filter that leaves one turns it into
  // a grid. Beneath a lead they stay rails at any count. The empty note sits inside the chip area,
  // so it needs at least one chip, no lead and no shown row.
  return (
    <>
      {lead && (
        <ExploreRowSection
          key={lead.key}
          {...tiles}
          row={lead}
          cols={cols}
          title={lead.track.kind === 'major' ? 'کتاب‌های تو' : exploreRowTitle(lead)}
        />
      )}
      {(hasChips || shown.length > 0) && (
        <div className={mergeClassNames('flex flex-col gap-4', lead && 'mt-2 border-line border-t pt-5')}>
          {lead && info && shown.length > 0 && (
            <h2 className="font-black text-[17px] text-ink">
              {`بقیهٔ ${info.key === 'other' ? 'کتاب‌ها' : gradeKeyLabel(info.key)}`}
            </h2>
          )}
          {hasChips && <Chips {...props} />}
          {handoutsOnly && <HandoutExplainer />}
          {isWaiting && <HandoutsLoadState coverW={coverW} />}
          {shown.map(row => (
            <ExploreRowSection
              key={row.key}
              {...tiles}
              row={row}
              cols={!lead && shown.length === 1 ? cols : undefined}
              title={exploreRowTitle(row)}
              tag={row.track.mine && <Badge tone="brand">رشتهٔ تو</Badge>}
            />
          ))}
          {!isWaiting && !lead && !shown.length && (
            <ListNote>
              {handoutsOnly ? 'برای این پایه هنوز جزوه‌ای نیست؛ به‌زودی می‌آید.' : 'فعلاً کتابی اینجا نیست.'}
            </ListNote>
          )}
        </div>
      )}
    </>
  )
}

/**
 * The student's own track is tested first, so it gets its own wording whatever its kind; the
 * general label is for a row of kind all that isn't marked as theirs.
 */
function chipLabel({ mine, kind, short }: ExploreTrack) {
  if (mine) return `رشتهٔ من (${short})`
  return kind === 'all' ? 'دروس عمومی' : short
}

/**
 * The chips come from rows.others rather than rows.shown, so the other tracks stay on offer while
 * one is selected. A null track selects the first chip, whose label depends on whether a lead row
 * stands above.
 */
function Chips(props: ChipProps) {
  const { rows, info, handoutsOnly, onTrack, onToggleKind } = props
  // The thin divider sits inside the track group and appears only when the handouts chip follows
  // it. That chip gives a count only in the mixed view, where its own condition has already made
  // sure that info has handouts.
  return (
    <ChipRow className="items-center overscroll-x-contain">
      {hasTrackChips(props) && (
        <>
          <FilterChip selected={rows.track === null} onClick={() => onTrack(null)}>
            {rows.lead ? 'همه' : 'همهٔ رشته‌ها'}
          </FilterChip>
          {rows.others.map(({ track }) => (
            <FilterChip
              key={track.key}
              selected={track.key === rows.track}
              icon={track.mine && <Icon name="cap" size={15} />}
              onClick={() => onTrack(track.key)}
            >
              {chipLabel(track)}
            </FilterChip>
          ))}
          {hasHandoutsChip(props) && <span className="h-5 w-px shrink-0 bg-line-strong" />}
        </>
      )}
      {hasHandoutsChip(props) && (
        <FilterChip
          tone="brand"
          selected={handoutsOnly}
          icon={<Icon name="handout" size={15} />}
          onClick={onToggleKind}
        >
          {handoutsOnly ? 'فقط جزوه‌ها' : `جزوه‌ها ${toPersianDigits(info?.handouts)}`}
        </FilterChip>
      )}
    </ChipRow>
  )
}
