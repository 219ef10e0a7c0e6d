/*
 * Shows a drawer in which a student uploads notes of their own for a book, as one PDF or HTML file
 * or as photos that are joined into a PDF. The picker hands an `UploadPick` to the form, which
 * suggests a name from it. Submitting turns photos into a file, uploads it and then stores the
 * chosen chapter under the resource id that the upload returns. The phase locks the picker and the
 * fields while this runs. The outcome goes to the form if it is still shown, and otherwise a
 * failure becomes a toast.
 */
import { useEffect, useRef, useState } from 'react'
import { describeError } from '@/core/api/apiError'
import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { holdPageDuring } from '@/core/pageHold'
import { Button } from '@/ui/controls/Button'
import { FieldError } from '@/ui/controls/FieldError'
import { ChipRow, FilterChip } from '@/ui/controls/FilterChip'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useOpeningKey } from '@/ui/sheet/useOpeningKey'
import { Card } from '@/ui/surfaces/Card'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { showToast } from '@/ui/toast/toast'
import { formatMegabytes } from '../../files/fileTexts'
import type { BookChapter } from '../../progress/bookChapters'
import { chapterPlaceLabel } from '../../progress/pageNumbering'
import { setResourceChapter } from '../../store/resourceMarks'
import type { BookResources } from '../bookResources'
import { UploadSources } from './UploadSources'
import { describePick, photosToFile, suggestedName, type UploadPick } from './uploadPick'

interface OwnUploadSheetProps {
  open: boolean
  onClose: () => void
  book: BookRecord
  chapters: readonly BookChapter[]
  resources: Pick<BookResources, 'upload' | 'quota'>
}

/**
 * Photos go from idle through converting to uploading, while a ready file skips converting. Each
 * phase but idle disables the inputs and replaces the remove button with the progress bar.
 */
type UploadPhase = 'idle' | 'converting' | 'uploading'

const title = 'آپلود جزوهٔ خودت'
const phaseTexts = { idle: '', converting: 'در حال ساختن PDF', uploading: 'در حال آپلود' }
const labelClass = 'mb-1.5 block font-bold text-[12px] text-mut'

export function OwnUploadSheet(props: OwnUploadSheetProps) {
  const { open, onClose } = props
  // The form is keyed by this value, so a new key remounts it with an empty pick, name, chapter,
  // phase and error. State that should outlive one opening can't be kept inside the form.
  const opening = useOpeningKey(open)
  return (
    <StudyDrawer open={open} onOpenChange={next => !next && onClose()} title={title} virtualKeyboardAware>
      <SheetHeader title={title} subtitle="فقط خودت می‌بینی" onClose={onClose} />
      <OwnUploadForm key={opening} {...props} />
    </StudyDrawer>
  )
}

function OwnUploadForm({ open, onClose, book, chapters, resources: { upload, quota } }: OwnUploadSheetProps) {
  const [pick, setPick] = useState<UploadPick | null>(null)
  const [name, setName] = useState('')
  // Null stands for the whole book and selects the first chip. Tapping the selected chapter again
  // also returns to null.
  const [chapterId, setChapterId] = useState<string | null>(null)
  const [phase, setPhase] = useState<UploadPhase>('idle')
  const [error, setError] = useState<string | null>(null)

  // An upload goes on after its form has gone. It must then neither close a newer form nor fail unnoticed.
  const isShown = useRef(false)
  // The assignment covers a form that stays mounted while `open` turns false, and the cleanup
  // covers unmounting. It has to be a ref, because a running `submit` would see only the `open` of
  // the render that started it.
  useEffect(() => {
    isShown.current = open
    return () => {
      isShown.current = false
    }
  }, [open])

  function changePick(next: UploadPick | null) {
    // A name that came from the last pick goes with it. One that the student typed stays.
    const isTyped = name !== '' && !(pick && name === suggestedName(pick))
    // Picking bio.pdf fills in "bio", a switch to chem.pdf makes it "chem", and removing that
    // empties the field. With "My notes" typed, each of these steps leaves the name alone. A field
    // that was cleared by hand counts as not typed, so the next pick fills it again.
    if (!isTyped) setName(next ? suggestedName(next) : '')
    setPick(next)
    setError(null)
  }

  // Going back to idle unlocks the form, and the pick, name and chapter are kept, so the student
  // can try again without entering them anew.
  function fail(message: string) {
    setPhase('idle')
    if (isShown.current) setError(message)
    else showToast.error('آپلود نشد. دوباره امتحان کن.', { description: message })
  }

  async function submit() {
    if (!pick) return
    setError(null)
    if (pick.kind === 'photos') setPhase('converting')
    // A picture that can't be read makes `photosToFile` reject. The catch turns that into null,
    // which the next line reports, so nothing is uploaded from a partly converted set.
    const file = pick.kind === 'file' ? pick.files[0] : await photosToFile(pick.files, name).catch(() => null)
    if (!file) return fail('این عکس‌ها خوانده نشد. یک عکس دیگر امتحان کن.')
    setPhase('uploading')
    // The second argument handles a rejected upload only; an error thrown in the success callback
    // would not reach it. A name made only of spaces is trimmed to nothing and gets the default
    // title.
    await upload({ title: name.trim() || 'جزوهٔ من', file }).then(
      resourceId => {
        // The chapter is stored even if the form has gone, since only closing depends on
        // `isShown`. It needs the id of the new resource, so it can't happen before the upload
        // resolves.
        setResourceChapter(book.id, resourceId, chapterId)
        if (isShown.current) onClose()
      },
      failure => fail(describeError(failure, 'آپلود انجام نشد؛ دوباره امتحان کن.')),
    )
  }

  return (
    <ScrollColumn>
      <UploadSources disabled={phase !== 'idle'} onPick={changePick} />
      {pick && <PickedCard pick={pick} phase={phase} onRemove={() => changePick(null)} />}
      <fieldset disabled={phase !== 'idle'} className="flex min-w-0 flex-col gap-3.5">
        <label>
          <span className={labelClass}>نام</span>
          <input
            value={name}
            onChange={event => setName(event.target.value)}
            placeholder="جزوهٔ کلاس، فصل ۲"
            className="h-12 w-full rounded-vm-lg bg-field px-3.5 text-[14px] text-ink inset-ring inset-ring-line-strong outline-none placeholder:text-faint focus:inset-ring-2 focus:inset-ring-brand-mark"
          />
        </label>
        <div>
          <p className={labelClass}>مال کدام فصل است؟</p>
          <ChipRow className="-mt-1.5 pt-1.5">
            <FilterChip selected={chapterId === null} onClick={() => setChapterId(null)}>
              همه
            </FilterChip>
            {chapters.map(chapter => (
              <FilterChip
                key={chapter.id}
                selected={chapter.id === chapterId}
                onClick={() => setChapterId(chapter.id === chapterId ? null : chapter.id)}
              >
                {chapterPlaceLabel(book, chapter)}
              </FilterChip>
            ))}
          </ChipRow>
        </div>
      </fieldset>
      {quota && (
        <p className="text-[11.5px] text-faint">
          {toPersianDigits(
            `${quota.used_count} از ${quota.max_count} جزوه، حداکثر ${quota.max_pages} صفحه برای هر فایل`,
          )}
        </p>
      )}
      <FieldError>{error}</FieldError>
      <Button
        isFinal
        block
        size="lg"
        disabled={!pick}
        loading={phase !== 'idle'}
        onClick={() => void holdPageDuring(submit())}
      >
        افزودن
      </Button>
    </ScrollColumn>
  )
}

function PickedCard({ pick, phase, onRemove }: { pick: UploadPick; phase: UploadPhase; onRemove: () => void }) {
  // This adds up the picked files, not the PDF made from them: photos of 2, 3 and 1 MB count as 6
  // MB, whatever size the joined file gets.
  const bytes = pick.files.reduce((sum, file) => sum + file.size, 0)
  return (
    <Card tone="sunk" pad="sm" className="relative flex min-h-16 items-center gap-3 overflow-clip rounded-vm-lg">
      <Icon name={pick.kind === 'file' ? 'doc' : 'image'} className="shrink-0 text-brand-text" />
      <div className="min-w-0 flex-1">
        <p className="wrap-anywhere line-clamp-2 font-bold text-[13px] text-ink">{describePick(pick)}</p>
        <p className="text-[11.5px] text-faint">{joinParts([formatMegabytes(bytes), phaseTexts[phase]])}</p>
      </div>
      {phase === 'idle' ? (
        <IconButton size={36} tone="plain" label="برداشتن فایل" onClick={onRemove}>
          <Icon name="x" size={16} />
        </IconButton>
      ) : (
        <span
          role="progressbar"
          aria-label={phaseTexts[phase]}
          className="absolute inset-x-0 bottom-0 h-[3px] animate-[vm-shimmer_1.4s_linear_infinite] bg-linear-to-r from-transparent via-brand-mark to-transparent"
        />
      )}
    </Card>
  )
}
