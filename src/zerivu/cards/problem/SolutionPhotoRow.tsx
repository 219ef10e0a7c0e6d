import { type ChangeEvent, useRef, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import type { ChatFilePart } from '../../chat/messages'
import { photoTypes, readPhotoPart } from '../../composer/photos'

interface SolutionPhotoRowProps {
  /** The price of the question, in velmor. */
  cost: number
  /** An answer is on its way, so nothing can be sent. */
  busy: boolean
  onSend: (photo: ChatFilePart) => void
}

/** Sends the tutor a photo of a solution that was written on paper. */
export function SolutionPhotoRow({ cost, busy, onSend }: SolutionPhotoRowProps) {
  const picker = useRef<HTMLInputElement>(null)
  const [isPreparing, setIsPreparing] = useState(false)
  const [note, setNote] = useState('')
  const price = toPersianDigits(cost)

  async function pick({ target }: ChangeEvent<HTMLInputElement>) {
    const file = target.files?.[0]
    // The same file can be chosen again.
    target.value = ''
    if (!file) return
    setIsPreparing(true)
    setNote('')
    try {
      const photo = await readPhotoPart(file)
      if (photo) onSend({ ...photo.part, filename: photo.part.filename || 'solution.jpg' })
      else setNote('فقط عکس JPEG، PNG یا WebP.')
    } catch {
      setNote('عکس خونده نشد؛ دوباره امتحان کن.')
    }
    setIsPreparing(false)
  }
  return (
    <div className="flex flex-col gap-1.5">
      <button
        type="button"
        disabled={busy || isPreparing}
        onClick={() => picker.current?.click()}
        className="press-98 flex items-center gap-3 rounded-vm-lg px-3 py-2.5 text-start inset-ring inset-ring-line-strong hover:bg-ink/4 disabled:opacity-55"
      >
        <Icon name="camera" size={20} className="shrink-0 text-mut" />
        <span className="min-w-0 flex-1">
          <b className="block text-balance font-bold text-[13px] leading-6">
            {isPreparing ? 'در حال آماده کردن عکس…' : 'روی کاغذ حل کردی؟ از حلت عکس بفرست'}
          </b>
          <span className="block text-[12px] text-mut leading-5">dazo خط به خط بررسیش می‌کنه</span>
        </span>
        <span
          role="img"
          aria-label={`${price} ولمور`}
          className="flex shrink-0 items-center gap-1 rounded-full bg-brand-quiet px-2 py-1 font-extrabold text-[12px] text-brand-text leading-none"
        >
          <Icon name="bolt" size={12} />
          <span className="label-middle">{price}</span>
        </span>
      </button>
      <input ref={picker} type="file" accept={photoTypes.join()} hidden onChange={pick} />
      {note && (
        <p role="status" className="text-[12px] text-danger leading-5">
          {note}
        </p>
      )}
    </div>
  )
}
