import { useEffect, useState } from 'react'
import { trackImportantEvent } from '@/core/telemetry/telemetry'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { LoadOverlay, StatusCard } from './StatusCard'

interface ReaderLoadFailedProps {
  message?: string
  /** The file is not on the device, so that it can't open without a network. */
  isRemote?: boolean
  /** It is absent where another try would fail as well. */
  onRetry?: () => void
  onBack: () => void
}

export function ReaderLoadFailed({ message, isRemote, onRetry, onBack }: ReaderLoadFailedProps) {
  const [isOutOfReach] = useState(() => isRemote && navigator.onLine === false)
  useEffect(() => trackImportantEvent('reader_load_failed'), [])
  return (
    <LoadOverlay onBack={onBack}>
      <StatusCard
        tone="danger"
        icon={<Icon name="x" size={24} strokeWidth={2.4} />}
        title="کتاب باز نشد"
        description={
          message ||
          (isOutOfReach ? 'این کتاب روی دستگاهت نیست و اینترنت وصل نیست.' : 'فایل PDF در دسترس نیست یا سالم نیست.')
        }
        action={
          onRetry && (
            <Button icon={<Icon name="refresh" size={18} />} onClick={() => onRetry()}>
              تلاش دوباره
            </Button>
          )
        }
      />
    </LoadOverlay>
  )
}
