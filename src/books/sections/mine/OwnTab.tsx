/*
 * Lists the files a student uploaded for a book, below a button that asks the parent to open the
 * upload sheet. Rows are the same ones the shelves use, with a delete control added through their
 * extra slot. Seen marks and the chapter a file was filed under come from the local marks, while
 * the files and the actions on them come from the resources.
 */
import { useState } from 'react'
import { describeError } from '@/core/api/apiError'
import { countLabel, joinParts } from '@/core/format/lines'
import type { BookRecord } from '@/core/nav/bookRecord'
import { Button } from '@/ui/controls/Button'
import { FieldError } from '@/ui/controls/FieldError'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { EmptyState } from '@/ui/surfaces/EmptyState'
import { showToast } from '@/ui/toast/toast'
import { ToneIcon } from '../../controls/ToneIcon'
import type { BookChapter } from '../../progress/bookChapters'
import { chapterPlaceLabel } from '../../progress/pageNumbering'
import { useResourceMarks } from '../../store/resourceMarks'
import type { BookResources, ShelfResource } from '../bookResources'
import { ResourceRow } from '../materials/ResourceRow'
import { StaggeredColumn } from '../StaggeredColumn'
import { DashedButton } from './DashedButton'

interface OwnTabProps {
  book: BookRecord
  chapters: readonly BookChapter[]
  /**
   * May be null; the button and the closing note are drawn even then.
   */
  resources: BookResources | null
  onUpload: () => void
  onAsk?: (item: ShelfResource) => void
}

export function OwnTab({ book, chapters, resources, onUpload, onAsk }: OwnTabProps) {
  const marks = useResourceMarks(book.id)

  // Builds the line under the title from the chapter and the extent, leaving kindLabel for when
  // the two join to an empty text. HTML files get a fixed description instead of a page count.
  function metaOf({ id, format, pages, kindLabel }: ShelfResource) {
    // The marks map a file's id to a chapter id. A file never filed, or filed under a chapter not
    // in the list, finds nothing and simply shows no chapter.
    const chapter = chapters.find(filed => filed.id === marks.chapter[id])
    const extent = format === 'html' ? 'صفحهٔ وب (HTML)' : countLabel(pages ?? 0, 'صفحه')
    return joinParts([chapter && chapterPlaceLabel(book, chapter), extent]) || kindLabel
  }

  // The empty text is held back while the resources are loading, so it does not flash up before
  // the first files arrive.
  return (
    <StaggeredColumn>
      <DashedButton
        icon="upload"
        title="آپلود جزوهٔ خودت"
        line={resources?.uploading ? 'در حال آپلود…' : 'PDF، عکس از دفترت یا فایل HTML'}
        onClick={onUpload}
      />
      {resources?.error && <FieldError>{resources.error}</FieldError>}
      {resources?.own.map(item => (
        <ResourceRow
          key={item.id}
          item={item}
          art={<ToneIcon icon="doc" tone="ember" size={44} />}
          meta={metaOf(item)}
          seen={item.id in marks.seen}
          resources={resources}
          onView={() => resources.open(item.id)}
          onAsk={onAsk && (() => onAsk(item))}
          extra={<OwnUploadDeleteControl onDelete={() => resources.deleteOwn(item.id)} />}
        />
      ))}
      {!resources?.own.length && !resources?.loading && (
        <EmptyState
          visual={<ToneIcon icon="doc" tone="ember" size={56} />}
          title="هنوز جزوه‌ای نگذاشته‌ای"
          body="جزوهٔ کلاس یا عکس دفترت را بگذار تا کنار کتاب باشد."
        />
      )}
      <p className="px-4 pt-1 text-center text-[11px] text-faint leading-6">
        جزوه‌های تو فقط برای خودت است؛ dazo هم فقط برای تو یادشان می‌گیرد.
      </p>
    </StaggeredColumn>
  )
}

/**
 * Asks for confirmation in place, moving from idle to asking to deleting. Each row has its own
 * control, so several can be asking at the same time.
 */
function OwnUploadDeleteControl({ onDelete }: { onDelete: () => Promise<void> }) {
  const [step, setStep] = useState<'idle' | 'asking' | 'deleting'>('idle')
  if (step === 'idle') {
    return (
      <IconButton round size={36} label="حذف جزوه" className="text-mut" onClick={() => setStep('asking')}>
        <Icon name="trash" size={16} />
      </IconButton>
    )
  }
  // Success sets no further step, so the control stays in its deleting look for as long as the row
  // is mounted. A failure goes back to asking, not to idle, so the next try takes one press.
  function confirm() {
    setStep('deleting')
    // After a failure the row and both buttons stay, ready for another try.
    onDelete().catch(error => {
      setStep('asking')
      showToast.error('حذف نشد', { id: 'own-delete', description: describeError(error) })
    })
  }
  // While deleting, the first button shows its loading state and the second is disabled, so the
  // student cannot back out of a request already under way.
  return (
    <span className="flex gap-1.5">
      <Button variant="danger" size="sm" pill loading={step === 'deleting'} onClick={confirm}>
        حذف شود
      </Button>
      <Button variant="secondary" size="sm" pill disabled={step === 'deleting'} onClick={() => setStep('idle')}>
        نه
      </Button>
    </span>
  )
}
