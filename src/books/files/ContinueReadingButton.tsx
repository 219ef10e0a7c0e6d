/*
 * Draws one wide button that changes with the hero state. At rest it shows the title and an
 * optional line; during a download it fills with the progress and gains a cancel button below;
 * while the reader opens it only shows a spinner and a text. An error from the state appears
 * underneath in any phase.
 */
import { Button } from '@/ui/controls/Button'
import { FieldError } from '@/ui/controls/FieldError'
import { Icon } from '@/ui/icons/Icon'
import { Spinner } from '@/ui/indicators/Spinner'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { HeroState } from '../page/heroState'
import { downloadPercent, preparingText } from './fileTexts'

interface ContinueReadingButtonProps {
  title: string
  /**
   * Shown only at rest, because the busy text takes the button's place for words.
   */
  line?: string | null
  action: HeroState
  onPress: () => void
  onCancel: () => void
}

/** Opens the reader, and shows how far the book's download is while the student waits for it. */
export function ContinueReadingButton({ title, line, action, onPress, onCancel }: ContinueReadingButtonProps) {
  const isDownloading = action.phase === 'downloading'
  // Both busy phases take the press handler away, so a second tap can't start the same action
  // again. Only the download can be cancelled.
  const isBusy = isDownloading || action.phase === 'opening'
  // While the total is unknown the bar stays empty. With 3 of 12 bytes received this is 25, and
  // the bar is scaled to 0.25 from the right edge.
  const percent = downloadPercent(action) ?? 0
  const busyTitle = isDownloading ? preparingText(action) : 'دارد باز می‌شود…'
  return (
    <div className="flex flex-col gap-2">
      <button
        type="button"
        aria-busy={isBusy}
        onClick={isBusy ? undefined : onPress}
        className={mergeClassNames(
          'relative isolate flex h-16 w-full items-center gap-3 overflow-clip rounded-[20px] bg-grad-brand ps-2.5 pe-4 text-start text-on-brand shadow-vm-brand',
          !isBusy && 'press-98',
        )}
      >
        {isDownloading && (
          <span
            className="absolute inset-0 -z-1 origin-right bg-on-brand/14 transition-transform duration-250"
            style={{ transform: `scaleX(${percent / 100})` }}
          />
        )}
        <span className="grid size-11 shrink-0 place-items-center rounded-[14px] bg-on-brand text-brand">
          {isBusy ? <Spinner size={18} /> : <Icon name="play2" />}
        </span>
        <span className="min-w-0 flex-1">
          <span className="block truncate font-black text-[16px]">{isBusy ? busyTitle : title}</span>
          {!isBusy && line && <span className="block truncate font-bold text-[11.5px] opacity-75">{line}</span>}
        </span>
        {!isBusy && <Icon name="fwd" size={18} strokeWidth={2.6} className="shrink-0" />}
      </button>
      {isDownloading && (
        <Button variant="ghost" size="sm" isFinal className="self-center" onClick={onCancel}>
          لغو دانلود
        </Button>
      )}
      <FieldError>{action.error}</FieldError>
    </div>
  )
}
