import { useQueryClient } from '@tanstack/react-query'
import { type FormEvent, type Ref, useImperativeHandle, useState } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { campaignOfferQuery, describeAuthError } from '../authApi'
import type { CampaignOffer } from '../authRecords'
import { AuthField } from '../controls/AuthField'
import { normalizeCampaignCode } from './campaignCode'
import { GiftCodeCard } from './GiftCodeCard'
import { useGiftCodes } from './useGiftCodes'

export interface TypedGiftCode {
  /** Looks up the code that is still in the field. Returns false if the student should first see what is wrong with it. */
  settle: () => Promise<boolean>
}

interface GiftCodeEntryProps {
  disabled: boolean
  /** Set while the field is open. */
  typed: Ref<TypedGiftCode>
}

/** Shows the gift of the stored code, or a field for typing one. */
export function GiftCodeEntry({ disabled, typed }: GiftCodeEntryProps) {
  const codes = useGiftCodes()
  const [open, setOpen] = useState(false)
  if (codes.isLooking) return null
  if (codes.gift) return <GiftCodeCard gift={codes.gift} onRemove={disabled ? undefined : codes.remove} />
  if (open) {
    return (
      <GiftCodeForm
        ref={typed}
        disabled={disabled}
        onFound={(code, offer) => {
          codes.accept(code, offer)
          setOpen(false)
        }}
      />
    )
  }
  return (
    <Button
      variant="ghost"
      size="sm"
      className="self-center"
      disabled={disabled}
      icon={<Icon name="gift" size={16} />}
      onClick={() => setOpen(true)}
    >
      کد هدیه یا دعوت داری؟
    </Button>
  )
}

interface GiftCodeFormProps {
  ref: Ref<TypedGiftCode>
  disabled: boolean
  onFound: (code: string, offer: CampaignOffer) => void
}

function GiftCodeForm({ ref, disabled, onFound }: GiftCodeFormProps) {
  const client = useQueryClient()
  const [text, setText] = useState('')
  const [error, setError] = useState<{ text: string; attempt: number }>()
  const [busy, setBusy] = useState(false)

  const refuse = (reason: string) => {
    setError(last => ({ text: reason, attempt: (last?.attempt ?? 0) + 1 }))
    return false
  }

  const lookUp = async () => {
    const code = normalizeCampaignCode(text)
    if (!code) return refuse('کد فقط حرف انگلیسی، عدد، - و _ دارد.')
    setBusy(true)
    try {
      const offer = await client.fetchQuery({ ...campaignOfferQuery(code), staleTime: 60_000 })
      if (offer) {
        onFound(code, offer)
        return true
      }
      trackEvent('campaign_code_invalid')
      refuse('این کد فعال نیست؛ دوباره نگاهش کن.')
    } catch (failure) {
      refuse(describeAuthError(failure))
    }
    setBusy(false)
    return false
  }

  // A code that was refused before the student's eyes must not keep them from signing in. It is looked up again all the
  // same: if only the connection had failed, the gift would be lost.
  useImperativeHandle(ref, () => ({ settle: async () => !text.trim() || (await lookUp()) || error !== undefined }))

  const submit = (event: FormEvent) => {
    event.preventDefault()
    if (!busy && text.trim()) void lookUp()
  }

  return (
    <form noValidate onSubmit={submit} className="flex animate-[fadeUp_0.3s_var(--ease-out)] items-start gap-2.5">
      <AuthField
        className="flex-1"
        label="کد هدیه یا دعوت"
        icon="gift"
        dir="ltr"
        autoFocus
        autoCapitalize="none"
        autoComplete="off"
        autoCorrect="off"
        spellCheck={false}
        enterKeyHint="done"
        maxLength={64}
        placeholder="mehr_1405"
        disabled={disabled || busy}
        value={text}
        onChange={event => {
          setText(event.target.value)
          setError(undefined)
        }}
        error={error?.text}
        errorKey={error?.attempt}
      />
      <Button
        type="submit"
        variant="secondary"
        size="lg"
        className="h-16"
        disabled={disabled || !text.trim()}
        loading={busy}
      >
        ثبت
      </Button>
    </form>
  )
}
