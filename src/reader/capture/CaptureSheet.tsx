import { useEffect, useState } from 'react'
import { isNativePlatform } from '@/core/android/platform'
import { toPersianDigits } from '@/core/format/persian'
import { coachAttr } from '@/ui/activity/coachTarget'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import type { PageCapture } from '../pageCapture'
import { usePrintedPages } from '../state/printedPages'
import { copyCapture } from './copyCapture'

interface CaptureSheetProps {
  /** The sheet is open while there is one. */
  image: PageCapture | null
  pageNumber: number
  onClose: () => void
  onRetake: () => void
  onAskAI?: () => void
}

export function CaptureSheet({ image, pageNumber, onClose, onRetake, onAskAI }: CaptureSheetProps) {
  // The sheet goes on showing its last capture while it slides away.
  const [shown, setShown] = useState({ image, pageNumber, count: 0 })
  if (image && image !== shown.image) setShown({ image, pageNumber, count: shown.count + 1 })
  const printed = usePrintedPages().printed(shown.pageNumber)
  const title = printed === null ? 'برش صفحه' : `برش صفحهٔ ${toPersianDigits(printed)}`
  return (
    <StudyDrawer
      open={image !== null}
      onOpenChange={next => !next && onClose()}
      title={title}
      layer={200}
      maxHeight="90%"
    >
      <SheetHeader title={title} subtitle="تصویر آماده است" onClose={onClose} />
      {shown.image && (
        <CaptureActions
          key={shown.count}
          image={shown.image}
          fileName={`velmor-page-${printed ?? shown.pageNumber}-capture.${shown.image.extension}`}
          onRetake={onRetake}
          onAskAI={onAskAI}
        />
      )}
    </StudyDrawer>
  )
}

interface CaptureActionsProps extends Pick<CaptureSheetProps, 'onRetake' | 'onAskAI'> {
  image: PageCapture
  fileName: string
}

function CaptureActions({ image, fileName, onRetake, onAskAI }: CaptureActionsProps) {
  const [{ isCopied, message }, setOutcome] = useState({ isCopied: false, message: '' })
  const [url, setUrl] = useState<string>()
  useEffect(() => {
    const address = URL.createObjectURL(image.blob)
    setUrl(address)
    return () => URL.revokeObjectURL(address)
  }, [image])

  function download() {
    Object.assign(document.createElement('a'), { href: url, download: fileName }).click()
    setOutcome({ isCopied, message: 'تصویر دانلود شد.' })
  }

  return (
    <ScrollColumn className="gap-2.5 px-4.5">
      <div className="grid min-h-24 place-items-center overflow-hidden rounded-vm-lg bg-white p-2 inset-ring inset-ring-line-strong">
        <img src={url} alt="پیش‌نمایش ناحیهٔ انتخاب‌شده از کتاب" className="max-h-[38dvh] max-w-full object-contain" />
      </div>
      {onAskAI && (
        <Button size="lg" block icon={<SparkIcon />} {...coachAttr('reader.capture.ask')} onClick={onAskAI}>
          این تصویر رو از dazo بپرس
        </Button>
      )}
      <div className="flex gap-2.5 *:flex-1">
        <Button
          variant="secondary"
          icon={<Icon name={isCopied ? 'check' : 'copy'} size={18} />}
          onClick={() => copyCapture(image).then(setOutcome)}
        >
          {isCopied ? 'کپی شد' : 'کپی تصویر'}
        </Button>
        {/* A web view saves no downloads. */}
        {!isNativePlatform() && (
          <Button variant="secondary" icon={<Icon name="download" size={18} />} onClick={download}>
            دانلود
          </Button>
        )}
      </div>
      <Button
        size="sm"
        variant="ghost"
        className="self-center"
        icon={<Icon name="crop" size={16} />}
        onClick={onRetake}
      >
        انتخاب دوباره
      </Button>
      <p role="status" className="flex items-center justify-center gap-1.5 text-center text-[11.5px] text-mut">
        {!message && <Icon name="lock" size={13} className="shrink-0" />}
        {message || 'تصویر فقط روی دستگاه تو ساخته شده و جایی آپلود نشده.'}
      </p>
    </ScrollColumn>
  )
}
