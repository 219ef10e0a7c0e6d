import { useEffect, useState } from 'react'
import { megabytesText } from '@/core/format/sizes'
import { reloadIfServed } from '@/core/launch/reloadIfServed'
import { setTelemetryTag, trackImportantEvent } from '@/core/telemetry/telemetry'
import { Spinner } from '@/ui/indicators/Spinner'
import { ReaderLoadFailed } from './ReaderLoadFailed'
import { LoadOverlay, StatusCard } from './StatusCard'

const stuckAfterMs = 20_000

const downloads = { file: 'فایل کتاب', engine: 'موتور نمایش کتاب' }

interface ReaderLoadingProps {
  stage: 'file' | 'engine' | 'document'
  /** How many bytes of the file or the engine have come. */
  received?: number
  total?: number | null
  /** Nothing comes at the moment. */
  isSilent?: boolean
  onBack: () => void
}

export function ReaderLoading({ stage, received, total, isSilent, onBack }: ReaderLoadingProps) {
  const [isStuck, setIsStuck] = useState(false)
  useEffect(() => {
    // The file and the engine may rightly download for minutes. Whoever downloads them notices a dead network.
    if (stage !== 'document') return
    const timer = setTimeout(() => {
      setTelemetryTag('reader_stuck', stage)
      trackImportantEvent('reader_load_stuck')
      setIsStuck(true)
    }, stuckAfterMs)
    return () => clearTimeout(timer)
  }, [stage])

  if (isStuck) {
    return (
      <ReaderLoadFailed
        message="باز کردن کتاب بیش از حد طول کشید. دوباره امتحان کن."
        onRetry={reloadIfServed}
        onBack={onBack}
      />
    )
  }
  return (
    <LoadOverlay onBack={onBack}>
      <StatusCard
        tone="brand"
        icon={<Spinner size={22} />}
        title="در حال آماده‌کردن کتاب…"
        description={
          stage === 'document' ? (
            'صفحه‌ها روی دستگاه خودت پردازش می‌شوند و جایی ارسال نمی‌شوند.'
          ) : (
            <>
              {/* A screen reader would read out every step. */}
              <span aria-live="off">{progressText(downloads[stage], received, total)}</span>
              {isSilent && (
                <span className="mt-1 block">فعلاً چیزی نمی‌رسه؛ وصل که شدی، از همین‌جا ادامه پیدا می‌کنه.</span>
              )}
            </>
          )
        }
      />
    </LoadOverlay>
  )
}

function progressText(name: string, received?: number, total?: number | null) {
  if (!received) return `${name} در راهه…`
  // A server that compresses a file counts fewer bytes than come.
  const whole = total && received <= total ? ` از ${megabytesText(total)}` : ''
  return `${name}: ${megabytesText(received)}${whole} رسیده`
}
