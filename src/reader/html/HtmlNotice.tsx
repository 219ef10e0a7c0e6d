import { openInAppBrowser } from '@/core/android/inAppBrowser'
import { isNativePlatform } from '@/core/android/platform'
import { Button } from '@/ui/controls/Button'
import type { Notice } from './useHtmlViewer'

/** The address comes from the page, so nothing but a web address is ever opened. */
const isWebAddress = (href: string) => /^https?:\/\//i.test(href)

/** The region is always mounted, because a screen reader announces only changes inside one that it already knows. */
export function HtmlNotice({ notice, onClose }: { notice: Notice | null; onClose: () => void }) {
  const href = notice?.href

  function openOutside(address: string) {
    if (isNativePlatform()) openInAppBrowser(address).catch(() => {})
    else window.open(address, '_blank', 'noopener,noreferrer')
    onClose()
  }

  return (
    <div role="status" className="pointer-events-none absolute inset-x-3 bottom-3 flex justify-center">
      {notice && (
        <div className="pointer-events-auto flex min-w-0 max-w-110 animate-[fadeUp_0.2s_ease-out] items-center gap-3 rounded-vm-lg bg-black px-4 py-2.5 text-[12.5px] text-white ring ring-white/15">
          <div className="min-w-0">
            <p className="font-bold">{notice.text}</p>
            {href && (
              <p dir="ltr" className="truncate text-end text-[11.5px] text-white/70">
                {href}
              </p>
            )}
          </div>
          {href && isWebAddress(href) && (
            <Button size="sm" onClick={() => openOutside(href)}>
              باز کن در مرورگر
            </Button>
          )}
        </div>
      )}
    </div>
  )
}
