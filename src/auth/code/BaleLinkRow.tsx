import type { ReactNode } from 'react'
import { openInAppBrowser } from '@/core/android/inAppBrowser'
import { isNativePlatform } from '@/core/android/platform'
import { Icon } from '@/ui/icons/Icon'
import { BaleMark } from './BaleMark'

export const baleRow =
  'flex w-full items-center gap-3 rounded-vm-lg border border-[#0ACA9B]/35 bg-[#0ACA9B]/10 px-3.5 py-3 text-start'

/** Opens the messenger's own page, beside the app. */
export const BaleLinkRow = ({ url, children }: { url: string; children: ReactNode }) => (
  <a
    href={url}
    target="_blank"
    rel="noopener noreferrer"
    className={`press-98 ${baleRow}`}
    onClick={event => {
      if (!isNativePlatform()) return
      event.preventDefault()
      openInAppBrowser(url)
    }}
  >
    <BaleMark size={30} />
    {children}
    <span className="flex h-8 shrink-0 items-center gap-1 rounded-full bg-[#0ACA9B] px-3 text-[12px] font-extrabold text-[#03382B]">
      <span className="label-middle">باز کردن بله</span>
      <Icon name="fwd" size={14} strokeWidth={2.6} />
    </span>
  </a>
)
