import { useMutation } from '@tanstack/react-query'
import { type SyntheticEvent, useId, useState } from 'react'
import { foldDigits } from '@/core/format/foldDigits'
import { trackEvent } from '@/core/telemetry/telemetry'
import { Button } from '@/ui/controls/Button'
import { FieldError } from '@/ui/controls/FieldError'
import { Icon } from '@/ui/icons/Icon'
import { findDuelCodeOwner } from '../data/duelApi'
import type { DuelCodeOwner } from '../data/duelRecords'
import { duelErrorText } from '../data/duelTexts'

const codeLength = 6

const isComplete = (text: string) => text.replace(/[\s-]/g, '').length >= codeLength

/** Finds a friend by their duel code. */
export function DuelCodeEntry({ onFound }: { onFound: (owner: DuelCodeOwner) => void }) {
  const [code, setCode] = useState('')
  const captionId = useId()
  const { mutate, reset, isPending, error } = useMutation({
    mutationFn: findDuelCodeOwner,
    networkMode: 'always',
    onSuccess: owner => {
      trackEvent('duel_code_found')
      setCode('')
      onFound(owner)
    },
  })

  function submit(event: SyntheticEvent) {
    event.preventDefault()
    if (isComplete(code) && !isPending) mutate(code)
  }

  return (
    <form onSubmit={submit} className="flex flex-col gap-2">
      <p id={captionId} className="text-center font-bold text-[12px] text-mut">
        کد دوستت رو داری؟
      </p>
      <div className="flex gap-2">
        <input
          dir={code ? 'ltr' : 'rtl'}
          aria-label="کد دوئل دوستت"
          aria-describedby={captionId}
          aria-invalid={error !== null}
          placeholder="کد ۶ حرفی دوستت رو بزن"
          value={code}
          onChange={event => {
            setCode(foldDigits(event.target.value).toUpperCase())
            if (error) reset()
          }}
          maxLength={9}
          autoCapitalize="characters"
          autoComplete="off"
          autoCorrect="off"
          spellCheck={false}
          enterKeyHint="go"
          className="h-11 min-w-0 flex-1 rounded-full bg-field px-4 text-center font-bold text-[15px] text-ink outline-none inset-ring inset-ring-line-strong placeholder:font-normal placeholder:text-[13px] placeholder:text-faint not-placeholder-shown:font-mono not-placeholder-shown:tracking-[0.2em] focus:inset-ring-[1.5px] focus:inset-ring-brand-mark aria-invalid:inset-ring-[1.5px] aria-invalid:inset-ring-danger"
        />
        <Button
          type="submit"
          pill
          aria-label="دوئل با این کد"
          title="دوئل با این کد"
          className="w-11 px-0"
          disabled={!isComplete(code)}
          loading={isPending}
          icon={<Icon name="fwd" strokeWidth={2.6} />}
        />
      </div>
      <FieldError>{error && duelErrorText(error)}</FieldError>
    </form>
  )
}
