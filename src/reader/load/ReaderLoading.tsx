import { useEffect, useState } from 'react'
import { reloadApp } from '@/core/owner/reloadApp'
import { setTelemetryTag, trackImportantEvent } from '@/core/telemetry/telemetry'
import { Spinner } from '@/ui/indicators/Spinner'
import { ReaderLoadFailed } from './ReaderLoadFailed'
import { LoadOverlay, StatusCard } from './StatusCard'

const stuckAfterMs = 20_000

interface ReaderLoadingProps {
  stage: 'file' | 'engine' | 'document'
  onBack: () => void
}

export function ReaderLoading({ stage, onBack }: ReaderLoadingProps) {
  const [stuckStage, setStuckStage] = useState<string | null>(null)
  useEffect(() => {
    // A large file may rightly download for minutes, and a retry would start it from the beginning.
    if (stage === 'file') return
    const timer = setTimeout(() => {
      setTelemetryTag('reader_stuck', stage)
      trackImportantEvent('reader_load_stuck')
      setStuckStage(stage)
    }, stuckAfterMs)
    return () => clearTimeout(timer)
  }, [stage])

  if (stuckStage === stage) {
    return (
      <ReaderLoadFailed
        message="باز کردن کتاب بیش از حد طول کشید. دوباره امتحان کن."
        onRetry={reloadApp}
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
        description="صفحه‌ها روی دستگاه خودت پردازش می‌شوند و جایی ارسال نمی‌شوند."
      />
    </LoadOverlay>
  )
}
