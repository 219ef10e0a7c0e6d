import { useLayoutEffect, useRef, useState } from 'react'
import { Button } from '@/ui/controls/Button'
import { FieldError } from '@/ui/controls/FieldError'
import { Icon } from '@/ui/icons/Icon'
import { photoTypes, readPhotoPart } from '@/zerivu/composer/photos'

interface PhotoAnswerButtonProps {
  /** A data URL, or null. */
  photo: string | null
  disabled: boolean
  onChange: (photo: string | null) => void
  /** Gets true while a photo that was taken is being prepared. */
  onBusy: (isBusy: boolean) => void
}

/** Takes a photo of an answer that was written on paper. */
export function PhotoAnswerButton({ photo, disabled, onChange, onBusy }: PhotoAnswerButtonProps) {
  const picker = useRef<HTMLInputElement>(null)
  const [isReading, setReading] = useState(false)
  const [problem, setProblem] = useState<string | null>(null)
  useLayoutEffect(() => onBusy(isReading), [isReading, onBusy])

  async function take(file: File) {
    setProblem(null)
    setReading(true)
    const read = await readPhotoPart(file).catch(() => undefined)
    setReading(false)
    if (read) onChange(read.part.url)
    else setProblem(read === null ? 'فقط عکس JPEG، PNG یا WebP.' : 'عکس خونده نشد؛ دوباره امتحان کن.')
  }

  if (photo) {
    return (
      <span className="relative size-21 shrink-0">
        <img src={photo} alt="عکس جوابت" className="size-full rounded-vm-md object-cover inset-ring inset-ring-line" />
        <button
          type="button"
          aria-label="برداشتن عکس"
          disabled={disabled}
          data-final
          onClick={() => onChange(null)}
          className="press-92 absolute -end-2 -top-2 grid size-7 place-items-center rounded-full bg-ink text-bg after:absolute after:-inset-2"
        >
          <Icon name="x" size={13} strokeWidth={3} />
        </button>
      </span>
    )
  }
  return (
    <div className="flex min-w-0 flex-col gap-1">
      <input
        ref={picker}
        type="file"
        hidden
        accept={photoTypes.join()}
        onChange={event => {
          const [file] = event.target.files ?? []
          // The browser reports no change when the same file is picked again.
          event.target.value = ''
          if (file) void take(file)
        }}
      />
      <Button
        variant="secondary"
        size="sm"
        icon={<Icon name="camera" size={16} />}
        loading={isReading}
        disabled={disabled}
        onClick={() => picker.current?.click()}
      >
        {isReading ? 'در حال آماده کردن…' : 'یا از برگه‌ات عکس بگیر'}
      </Button>
      <FieldError>{problem}</FieldError>
    </div>
  )
}
