/*
 * Lets the student tick which of a photo's questions should be answered and shows the price before
 * sending. The ticked ids are the only state; the chosen list, the tick on the row for all and the
 * cost are worked out from them on each render. A notice takes the button's place if the photos
 * are gone or the cost exceeds the available velmor, and the button stays disabled until something
 * is ticked and the photos are there.
 */
import { type ReactNode, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Icon } from '@/ui/icons/Icon'
import { AskBackCard } from './AskBackCard'
import type { PhotoPick } from './cardRecords'
import { photoPickCost, photoQuestionLabel, photosGoneText } from './photoPick'

interface PhotoPickCardProps {
  pick: PhotoPick
  live: boolean
  /** Without the photos the tutor couldn't answer any of their questions, and would still charge for them. */
  hasPhotos: boolean
  /** False while they may still be found on the device. */
  photosGone: boolean
  /** The velmor that the student can spend. */
  available: number
  onSend: (ids: string[]) => void
}

export function PhotoPickCard({ pick, live, hasPhotos, photosGone, available, onSend }: PhotoPickCardProps) {
  const { question, items, base, per } = pick
  const [ticked, setTicked] = useState<readonly string[]>([])
  // Goes through items, not ticked, so the ids come out in the order of the photo's questions:
  // ticking 3 and then 1 still sends 1, 3.
  const chosen = items.map(({ id }) => id).filter(id => ticked.includes(id))
  const isAll = chosen.length === items.length
  // With base 10 and per 5, two ticked questions cost 10 + 5 = 15. With none ticked the cost is 0,
  // so an empty wallet alone doesn't hide the button, which then asks for a tick.
  const cost = photoPickCost(pick, chosen.length)

  const toggle = (id: string) => setTicked(ticked.includes(id) ? ticked.filter(other => other !== id) : [...ticked, id])
  const toggleAll = () => setTicked(isAll ? [] : items.map(({ id }) => id))

  return (
    <AskBackCard
      question={question}
      live={live}
      hint={toPersianDigits(
        `تو عکست ${items.length} تا سؤال هست. هر کدوم رو بخوای تیک بزن: اولی ${base} ولمور و هر سؤال بیشتر ${per} ولمور.`,
      )}
    >
      <fieldset aria-label={question} className="flex flex-col gap-1">
        <Row checked={isAll} label="همه" onToggle={toggleAll}>
          <b className="text-ink">همه‌شون</b>
        </Row>
        {items.map(({ id, text }) => (
          <Row key={id} checked={ticked.includes(id)} onToggle={() => toggle(id)}>
            <b className="text-ink">{photoQuestionLabel(id)}</b> {text}
          </Row>
        ))}
      </fieldset>
      {photosGone || cost > available ? (
        <p className="text-[12.5px] text-mut leading-5">
          {photosGone
            ? photosGoneText
            : toPersianDigits(`جواب ${chosen.length} سؤال ${cost} ولمور می‌خواد و الان کافی نیست.`)}
        </p>
      ) : (
        <Button
          block
          disabled={!chosen.length || !hasPhotos}
          icon={chosen.length > 0 && <Icon name="send" size={17} strokeWidth={2.2} />}
          onClick={() => onSend(chosen)}
        >
          {chosen.length ? toPersianDigits(`جواب ${chosen.length} سؤال، ${cost} ولمور`) : 'یه سؤال رو تیک بزن'}
        </Button>
      )}
    </AskBackCard>
  )
}

interface RowProps {
  checked: boolean
  /** Read out in place of the row's text. */
  label?: string
  onToggle: () => void
  children: ReactNode
}

/**
 * A row is a button with the checkbox role, so a tap anywhere on it toggles, and aria-checked
 * tells screen readers its state.
 */
function Row({ checked, label, onToggle, children }: RowProps) {
  return (
    <button
      type="button"
      role="checkbox"
      aria-checked={checked}
      aria-label={label}
      onClick={onToggle}
      className="-mx-2 flex min-h-11 items-start gap-3 rounded-vm-md px-2 py-2.5 text-start text-[14px] text-mut leading-6 hover:bg-ink/4"
    >
      <Checkbox checked={checked} size={22} />
      <span className="min-w-0 flex-1">{children}</span>
    </button>
  )
}
