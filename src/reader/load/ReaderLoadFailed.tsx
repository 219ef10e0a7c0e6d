import { useEffect } from 'react'
import { trackImportantEvent } from '@/core/telemetry/telemetry'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { LoadOverlay, StatusCard } from './StatusCard'

interface ReaderLoadFailedProps {
  message?: string
  onRetry: () => void
  onBack: () => void
}

export function ReaderLoadFailed({ message, onRetry, onBack }: ReaderLoadFailedProps) {
  useEffect(() => trackImportantEvent('reader_load_failed'), [])
  return (
    <LoadOverlay onBack={onBack}>
      <StatusCard
        tone="danger"
        icon={<Icon name="x" size={24} strokeWidth={2.4} />}
        title="کتاب باز نشد"
        description={message || 'فایل PDF در دسترس نیست یا سالم نیست.'}
        action={
          <Button icon={<Icon name="refresh" size={18} />} onClick={() => onRetry()}>
            تلاش دوباره
          </Button>
        }
      />
    </LoadOverlay>
  )
}
