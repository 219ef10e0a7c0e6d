/*
 * Draws one resource as a card, in one of two shapes. A locked handout becomes a single large
 * button with its price, and everything else becomes an article with separate controls for
 * viewing, for the offline copy and, for reader formats, for the tutor. Both shapes share the same
 * head, whose second line switches from the meta text to progress while this item is being opened
 * or downloaded.
 */
import type { ReactNode } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { VelmorIcon } from '@/ui/brand/VelmorIcon'
import { Button, buttonClasses } from '@/ui/controls/Button'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { CompletionMark } from '@/ui/indicators/CompletionMark'
import type { BookResources, ResourceActivity, ShelfResource } from '../bookResources'
import { isReaderFormat, resourceViewActions } from '../resourceFormats'
import { TutorKnowledgeChip } from './TutorKnowledgeChip'

interface ResourceRowProps {
  item: ShelfResource
  /** The icon or cover before the title. */
  art: ReactNode
  /**
   * Replaced by the progress text for as long as an activity concerns this item.
   */
  meta: string
  seen: boolean
  /**
   * Narrowed to the three members the row uses, so a caller needs no complete BookResources.
   */
  resources: Pick<BookResources, 'activity' | 'download' | 'removeDownload'>
  onView: () => void
  onAsk?: () => void
  /** A further control at the end of the action line. */
  extra?: ReactNode
}

const rowClass = 'flex w-full flex-col gap-3 rounded-vm-xl bg-surf p-3.5 text-start shadow-vm-card'

export function ResourceRow({ item, art, meta, seen, resources, onView, onAsk, extra }: ResourceRowProps) {
  // There is one activity for the whole set of resources, so each row compares the id and reacts
  // only to its own. Other rows keep their buttons enabled meanwhile.
  const activity = resources.activity?.resourceId === item.id ? resources.activity : null
  // A function because the two shapes differ only in what stands at the end: the price or the seen
  // mark.
  const head = (trailing: ReactNode) => (
    <div className="flex items-center gap-3">
      {art}
      <div className="min-w-0 flex-1">
        <p className="truncate font-extrabold text-[14px] text-ink">{item.title}</p>
        <p className="line-clamp-2 text-[11.5px] text-faint">{activity ? activityText(activity) : meta}</p>
      </div>
      {trailing}
    </div>
  )

  // The whole card is the button here, so its content must stay free of further buttons; the inner
  // one is a span that only borrows button classes. onAsk and extra are not used in this shape.
  if (item.handout?.locked) {
    return (
      <button
        type="button"
        aria-label={`${item.title}، ببین و باز کن`}
        onClick={onView}
        className={`press-98 ${rowClass}`}
      >
        {head(
          <span className="flex shrink-0 items-center gap-1 font-black text-[14px] text-ink">
            <VelmorIcon />
            {toPersianDigits(item.handout.price)}
          </span>,
        )}
        <span className="flex items-center gap-2.5">
          <span className={buttonClasses({ variant: 'tonal', size: 'sm', pill: true, className: 'text-[12.5px]' })}>
            <Icon name="lock" size={14} />
            ببین و باز کن
          </span>
          <span className="text-[11px] text-faint">جزوهٔ تعاملی، یک بار باز کنی همیشه مال توست</span>
        </span>
      </button>
    )
  }

  const view = resourceViewActions[item.format]
  // The look also decides the action: isSaved true makes the press remove the copy, and false
  // makes it download.
  const offline = offlineLook(item)
  return (
    <article aria-label={item.title} className={rowClass}>
      {head(<CompletionMark progress={seen ? 1 : 0} size={22} />)}
      <div className="flex flex-wrap items-center justify-end gap-1.5">
        {isReaderFormat(item.format) && <TutorKnowledgeChip state={item.indexed ? 'known' : 'soon'} onPress={onAsk} />}
        <div className="flex flex-wrap justify-end gap-1.5">
          <Button
            variant="secondary"
            size="sm"
            pill
            className="gap-1 px-3 text-[12.5px]"
            icon={<Icon name={view.icon} size={15} />}
            disabled={activity !== null}
            onClick={onView}
          >
            {view.label}
          </Button>
          <IconButton
            round
            size={36}
            label={offline.label}
            tone={offline.isSaved ? 'brand' : 'surface'}
            disabled={activity !== null}
            data-final
            onClick={() => (offline.isSaved ? resources.removeDownload(item.id) : resources.download(item.id))}
          >
            <Icon name={offline.icon} size={16} />
          </IconButton>
          {extra}
        </div>
      </div>
    </article>
  )
}

/**
 * The order of the checks matters. A copy that is both downloaded and stale must land in the first
 * case, with isSaved false, so that pressing it downloads again instead of deleting.
 */
function offlineLook({ downloaded, stale }: ShelfResource) {
  if (stale) return { icon: 'refresh', label: 'به‌روزرسانی نسخهٔ آفلاین', isSaved: false } as const
  if (downloaded) return { icon: 'check', label: 'حذف نسخهٔ آفلاین', isSaved: true } as const
  return { icon: 'download', label: 'دانلود برای آفلاین', isSaved: false } as const
}

/**
 * Compares with null and not for truth, so a download at 0 percent shows its number. An unknown
 * percent gives the bare text with an ellipsis; 40 gives the text followed by the number in
 * Persian digits.
 */
function activityText({ kind, percent }: ResourceActivity) {
  const doing = kind === 'opening' ? 'دارد باز می‌شود' : 'در حال دانلود'
  return percent === null ? `${doing}…` : `${doing}، ٪${toPersianDigits(percent)}`
}
