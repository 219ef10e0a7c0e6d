import { type FormEvent, useState } from 'react'
import { foldDigits } from '@/core/format/foldDigits'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { Card } from '@/ui/surfaces/Card'
import { BrandCircle, OfferRow } from '../OfferRow'
import { redeemErrorText, useRedeemCode } from './useRedeemCode'

const shortestCode = 4

/** The card is the sheet's last one, so its error would appear under the edge of a small screen. */
const bringIntoView = (element: HTMLElement | null) => element?.scrollIntoView({ block: 'nearest' })

export function RedeemCodeCard() {
  const [isOpen, setIsOpen] = useState(false)
  const [code, setCode] = useState('')
  const { mutateAsync, reset, data, error, isPending } = useRedeemCode()
  const isComplete = code.trim().length >= shortestCode

  function submit(event: FormEvent) {
    event.preventDefault()
    if (!isComplete || isPending) return
    mutateAsync(code).then(
      () => {
        setCode('')
        setIsOpen(false)
      },
      // The failure is shown from the mutation's state.
      () => {},
    )
  }

  return (
    <Card tone="raised" className="flex flex-col gap-3">
      <OfferRow
        art={<BrandCircle icon="badge" />}
        title="کد شارژ داری؟"
        line="از مدرسه، معلم، کارت هدیه یا جزوه"
        end={
          !isOpen && (
            <Button variant="tonal" size="sm" onClick={() => setIsOpen(true)}>
              وارد کن
            </Button>
          )
        }
      />
      {data?.resource_id && (
        <p role="status" className="flex gap-1.5 font-bold text-[12.5px] text-brand-text leading-5">
          <Icon name="check" size={16} strokeWidth={2.6} className="mt-0.5 shrink-0" />
          {`جزوهٔ «${data.resource_title ?? 'جزوه'}» برای همیشه مال تو شد؛ توی کتابخونه ← جزوه‌ها بازش کن.`}
        </p>
      )}
      {isOpen && (
        <form onSubmit={submit} className="flex items-center gap-2">
          <input
            dir="ltr"
            // biome-ignore lint/a11y/noAutofocus: the student has just asked for this field
            autoFocus
            value={code}
            readOnly={isPending}
            onChange={event => {
              setCode(foldDigits(event.target.value).toUpperCase())
              if (error) reset()
            }}
            aria-label="کد شارژ"
            aria-invalid={error !== null}
            placeholder="K7M2Q9XA4B"
            maxLength={16}
            autoComplete="off"
            autoCapitalize="characters"
            spellCheck={false}
            enterKeyHint="done"
            className="h-11 min-w-0 flex-1 rounded-vm-md bg-field px-3 text-center font-mono text-[16px] text-ink tracking-[0.16em] outline-none inset-ring inset-ring-line-strong placeholder:text-faint focus:inset-ring-2 focus:inset-ring-brand-mark aria-invalid:inset-ring-danger"
          />
          <Button type="submit" size="sm" className="h-11" loading={isPending} disabled={!isComplete}>
            ثبت
          </Button>
        </form>
      )}
      {error && (
        <p ref={bringIntoView} role="alert" className="scroll-mb-8 font-bold text-[12px] text-danger">
          {redeemErrorText(error)}
        </p>
      )}
    </Card>
  )
}
