/*
 * Shows the state of a book's files in a drawer: what is saved on the device, what a newer version
 * replaces, and what can be fetched or removed. The sheet handles opening, closing and the case
 * without a summary, and hands the rest to the body. The body draws from two inputs, the summary
 * for what is stored and the hero state for a download in progress. Nothing is kept here, so the
 * callbacks must lead to new props before the drawer changes.
 */
import { countLabel, joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import type { BookDownloadSummary } from '@/library/data/downloads/bookDownloadSummary'
import { Button } from '@/ui/controls/Button'
import { FieldError } from '@/ui/controls/FieldError'
import { Icon } from '@/ui/icons/Icon'
import { Spinner } from '@/ui/indicators/Spinner'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { Badge } from '@/ui/surfaces/Badge'
import { Card } from '@/ui/surfaces/Card'
import { ListRow } from '@/ui/surfaces/ListRow'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { ToneIcon } from '../controls/ToneIcon'
import type { HeroState } from '../page/heroState'
import { downloadButtonText, formatMegabytes } from './fileTexts'

interface BookFilesProps {
  bookTitle: string
  download: HeroState
  /**
   * Without this callback the download button is not drawn at all, even for a book that isn't
   * saved.
   */
  onDownload?: () => void
  onCancelDownload: () => void
  /**
   * Without it there is no remove button. With it, the summary must also be removable and no
   * download may be running.
   */
  onRemoveDownload?: () => void
}

interface BookFilesSheetProps extends BookFilesProps {
  open: boolean
  onClose: () => void
  /**
   * Null makes the sheet show a notice that the file isn't ready, in place of the body and its
   * buttons.
   */
  resource: BookDownloadSummary | null
}

export function BookFilesSheet({ open, onClose, resource, ...files }: BookFilesSheetProps) {
  // The plural title needs at least two volumes; a missing summary gets the singular one.
  const title = resource && resource.volumes.length > 1 ? 'فایل‌های کتاب' : 'فایل کتاب'
  // The drawer reports opening as well as closing, and only a change to closed is passed on to
  // onClose.
  return (
    <StudyDrawer open={open} onOpenChange={next => !next && onClose()} title={title}>
      <SheetHeader title={title} onClose={onClose} />
      <ScrollColumn className="gap-3 px-4.5">
        {resource ? (
          <BookFiles resource={resource} {...files} />
        ) : (
          <p className="py-6 text-center text-[13px] text-mut">فایل این کتاب هنوز آماده نیست.</p>
        )}
      </ScrollColumn>
    </StudyDrawer>
  )
}

function BookFiles(props: BookFilesProps & { resource: BookDownloadSummary }) {
  const { resource, bookTitle, download, onDownload, onCancelDownload, onRemoveDownload } = props
  const { volumes, downloaded, stale } = resource
  // With two or more volumes the card carries the book's title and a list of volumes follows. With
  // one, the card shows the file's own title and no list is needed.
  const isMulti = volumes.length > 1
  // The download button stays during a download even if the book counts as downloaded, because it
  // shows the progress. The cancel button then takes the place of the remove button, so a copy
  // can't be removed from here while it is being fetched.
  const isDownloading = download.phase === 'downloading'
  return (
    <>
      <Card tone="raised">
        <div className="flex items-center gap-3">
          <ToneIcon icon="doc" tone="brand" size={44} />
          <div className="min-w-0">
            <p className="truncate font-black text-[14.5px] text-ink">{isMulti ? bookTitle : resource.title}</p>
            <p className="text-[11.5px] text-faint">
              {joinParts([resource.kindLabel, isMulti && countLabel(volumes.length, 'جلد'), sizeLine(resource)])}
            </p>
          </div>
        </div>
        <OfflineBadges resource={resource} />
      </Card>
      {isMulti && (
        <div className="px-1">
          {volumes.map(volume => (
            <ListRow
              key={volume.id}
              title={volume.label}
              subtitle={sizeLine(volume)}
              trailing={
                <VolumeFileBadge volume={volume} fetching={isDownloading && download.resourceId === volume.id} />
              }
            />
          ))}
        </div>
      )}
      {onDownload && (!downloaded || stale || isDownloading) && (
        <Button
          block
          size="lg"
          isFinal
          loading={isDownloading}
          // The button is the only place that shows the progress, so it must stay readable.
          className="opacity-100"
          icon={<Icon name="download" size={18} />}
          onClick={onDownload}
        >
          {downloadButtonText(resource, download)}
        </Button>
      )}
      {isDownloading && (
        <Button block variant="ghost" isFinal onClick={onCancelDownload}>
          لغو دانلود
        </Button>
      )}
      {!isDownloading && onRemoveDownload && resource.removable && (
        <Button block variant="ghost" isFinal icon={<Icon name="trash" size={17} />} onClick={onRemoveDownload}>
          حذف نسخهٔ آفلاین
        </Button>
      )}
      <FieldError>{download.error}</FieldError>
    </>
  )
}

type VolumeFile = BookDownloadSummary['volumes'][number]

/**
 * Serves both the whole book and a single volume, since both have these two fields. An unknown
 * page count is passed on as zero, and an unknown size gives null instead of a text.
 */
const sizeLine = ({ pageCount, byteSize }: Pick<VolumeFile, 'pageCount' | 'byteSize'>) =>
  joinParts([countLabel(pageCount ?? 0, 'صفحه'), formatMegabytes(byteSize)])

const onCard = 'bg-hover'

function OfflineBadges({ resource: { volumes, downloaded, stale, indexed } }: { resource: BookDownloadSummary }) {
  // Used for a partly saved book: one volume of three on the device reads as 1 of 3, while none
  // gives the plain text that nothing is downloaded.
  const saved = volumes.filter(volume => volume.downloaded).length
  return (
    <div className="mt-3 flex flex-wrap gap-1.5">
      {downloaded && !stale && <Badge tone="brand">روی این دستگاه ذخیره است</Badge>}
      {stale && <Badge tone="gold">نسخهٔ تازه‌تری روی سرور هست</Badge>}
      {!downloaded && (
        <Badge className={onCard}>
          {saved > 0
            ? `${toPersianDigits(saved)} از ${toPersianDigits(volumes.length)} جلد روی این دستگاه`
            : 'برای خواندن آفلاین دانلود نشده'}
        </Badge>
      )}
      {!indexed && <Badge className={onCard}>dazo هنوز این کتاب را نخوانده</Badge>}
    </div>
  )
}

function VolumeFileBadge({ volume, fetching }: { volume: VolumeFile; fetching: boolean }) {
  // Fetching is tested first, because a volume being updated may still be marked stale or
  // downloaded. Stale comes next, so an old copy shows the newer version's badge and not the one
  // for a saved file.
  if (fetching) {
    return (
      <Badge tone="info" icon={<Spinner size={12} />}>
        در حال دریافت
      </Badge>
    )
  }
  if (volume.stale) return <Badge tone="gold">نسخهٔ تازه</Badge>
  return volume.downloaded ? <Badge tone="brand">روی دستگاه</Badge> : <Badge className={onCard}>دانلود نشده</Badge>
}
