import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { m } from '@/ui/motion/m'
import { useCardActions } from '../actions/CardActions'
import { type ChatMessage, messageText, photosOf } from '../chat/messages'
import { MathText } from '../math/MathText'
import { type ContextTarget, contextChips } from './contextChips'

const shownQuoteLength = 120

interface UserQuestionProps {
  message: ChatMessage
  /** Opens the book at a place that the question was about. */
  onOpenContext?: (target: ContextTarget) => void
  animateIn?: boolean
}

/** A question of the student, with what it was about. */
export function UserQuestion({ message, onOpenContext, animateIn = true }: UserQuestionProps) {
  const { metadata } = message
  const photos = photosOf(message)
  const isSeeking = useCardActions()?.soughtPhotos.includes(message.id)
  const droppedPhotos = photos.length || isSeeking ? 0 : (metadata?.droppedPhotos ?? 0)
  const chips = contextChips(metadata)
  const text = messageText(message)

  return (
    <m.div
      data-question={message.id}
      // The session replay leaves out what the student writes.
      data-clarity-mask="true"
      initial={animateIn && { opacity: 0, y: 14, scale: 0.97 }}
      animate={{ opacity: 1, y: 0, scale: 1 }}
      transition={{ type: 'spring', stiffness: 380, damping: 30 }}
      className="ms-auto flex w-fit max-w-[86%] origin-left flex-col items-end gap-2"
    >
      {photos.length > 0 && (
        <div className="flex flex-wrap justify-end gap-2">
          {photos.map(({ url }, index) => (
            <img
              key={index}
              src={url}
              alt=""
              className={`rounded-vm-lg object-cover outline outline-line -outline-offset-1 ${photos.length > 1 ? 'size-28' : 'max-h-64 max-w-full'}`}
            />
          ))}
        </div>
      )}
      {droppedPhotos > 0 && <DroppedPhotos count={droppedPhotos} />}
      {metadata?.quote && <Quote text={metadata.quote} page={metadata.quotePage ?? null} />}
      {chips.length > 0 && (
        <fieldset aria-label="پرسیده‌شده دربارهٔ" className="flex flex-wrap justify-end gap-1.5">
          {chips.map(({ key, label, target }) => (
            <button
              key={key}
              type="button"
              data-kind={key}
              aria-label={`باز کردن ${label} در کتاب`}
              disabled={!target || !onOpenContext}
              onClick={() => target && onOpenContext?.(target)}
              className="press-96 relative flex h-7 max-w-full items-center gap-1.5 rounded-full bg-ink/5 px-2.5 font-bold text-[12px] text-mut after:absolute after:inset-x-0 after:-inset-y-2 enabled:hover:bg-ink/9 enabled:hover:text-ink"
            >
              <Icon name={key === 'page' ? 'bookmarkfill' : 'book'} size={13} strokeWidth={2.2} className="shrink-0" />
              <span className="truncate">{label}</span>
            </button>
          ))}
        </fieldset>
      )}
      {text && (
        <p className="wrap-anywhere max-w-full whitespace-pre-wrap rounded-[20px] rounded-ee-[7px] bg-raised px-4 py-2.5 text-[15px] text-ink leading-7 inset-ring inset-ring-line">
          <MathText text={text} />
        </p>
      )}
    </m.div>
  )
}

function Quote({ text, page }: { text: string; page: number | null }) {
  const shown = text.length > shownQuoteLength ? `${text.slice(0, shownQuoteLength)}…` : text
  return (
    <p className="border-brand-mark border-s-2 ps-3 text-[13px] text-mut leading-6">
      «{shown}»{page !== null && ` • صفحهٔ ${toPersianDigits(page)}`}
    </p>
  )
}

/** Photos aren't kept once they are answered. Their question can't be asked again then, which this explains. */
function DroppedPhotos({ count }: { count: number }) {
  return (
    <p className="flex items-center gap-2 rounded-vm-md bg-ink/4 px-3 py-2 text-[12.5px] text-mut leading-5">
      <Icon name="image" size={16} className="shrink-0" />
      {count > 1 ? `${toPersianDigits(count)} عکس این سؤال نگه داشته نشده` : 'عکس این سؤال نگه داشته نشده'}؛ برای پرسیدن
      دوباره، عکس رو هم بفرست.
    </p>
  )
}
