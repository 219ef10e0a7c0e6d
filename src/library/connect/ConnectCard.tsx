/*
 * Asks the student to connect a handout, makes a token for it and passes that token to the editor
 * window. One step value drives the card: it goes from asking to making, and then to sent, manual
 * or failed. A failure keeps the form with its error, so the student can try again. The sent card
 * closes the window by itself, while the manual card shows the token to be copied by hand.
 */
import { useEffect, useState } from 'react'
import { useSession } from '@/auth/session/sessionQuery'
import { ApiError } from '@/core/api/apiError'
import { Button } from '@/ui/controls/Button'
import { FieldError } from '@/ui/controls/FieldError'
import { copyText } from '@/ui/device/share'
import { Icon } from '@/ui/icons/Icon'
import { Card } from '@/ui/surfaces/Card'
import { FeatureLines } from '../detailParts'
import { sendKeyToEditor } from './editorWindow'
import { createHandoutAiToken } from './handoutAiApi'

/** The token is only held here, in memory, and only when it couldn't be handed to the editor. */
type Step =
  { phase: 'ask' | 'making' | 'sent' } | { phase: 'failed'; error: string } | { phase: 'manual'; token: string }

const handoutAiAbilities = [
  { icon: 'edit', text: 'قسمتی از جزوه را که انتخاب می‌کنی با dazo ویرایش کند' },
  { icon: 'chat', text: 'دربارهٔ همان قسمت از dazo بپرسد' },
  { icon: 'image', text: 'شکل مرتبط را از همان کتاب پیدا کند و جایگزین کند' },
] as const

export function ConnectCard({ label, onConnected }: { label: string; onConnected: () => void }) {
  // The name goes to the editor together with the token, and is empty when the session has none.
  const name = useSession().data?.user.first_name ?? ''
  const [step, setStep] = useState<Step>({ phase: 'ask' })

  function connect() {
    // This also removes the error of an earlier try, because the error is part of the failed step.
    setStep({ phase: 'making' })
    // The failure handler is the second argument of then. It covers the request and the parsing of
    // its answer, but not an error thrown inside the success handler.
    createHandoutAiToken(label).then(
      made => {
        // False means that there is no open editor window or that posting failed. True only means
        // that the message was posted, not that the editor has read it.
        setStep(sendKeyToEditor(made, name) ? { phase: 'sent' } : { phase: 'manual', token: made.token })
        // The token exists on the account in both cases, so the list must be read again even when
        // the key has to be pasted.
        onConnected()
      },
      error =>
        setStep({ phase: 'failed', error: error instanceof ApiError ? error.message : 'وصل نشد؛ دوباره امتحان کن.' }),
    )
  }

  // Neither of these two steps leads back to the form, so the card makes no second token while it
  // stays mounted.
  if (step.phase === 'sent') return <SentCard />
  if (step.phase === 'manual') return <ManualKeyCard token={step.token} />
  return (
    <Card pad="lg" className="flex flex-col gap-3">
      <h2 className="font-extrabold text-[14px] text-ink">با وصل شدن، این جزوه می‌تواند:</h2>
      <FeatureLines lines={handoutAiAbilities} />
      <p className="text-[11.5px] text-faint leading-[1.9]">
        ویرایش و پرسش مثل بقیهٔ کارهای dazo از ولمور کم می‌شود؛ پیدا کردن شکل رایگان است. جزوه به بقیهٔ حسابت دسترسی ندارد
        و هر وقت خواستی از همین صفحه قطعش می‌کنی.
      </p>
      {step.phase === 'failed' && <FieldError>{step.error}</FieldError>}
      <Button size="lg" block isFinal loading={step.phase === 'making'} onClick={connect}>
        وصل کن
      </Button>
      <Button variant="ghost" block onClick={() => window.close()}>
        نه، وصل نکن
      </Button>
    </Card>
  )
}

const closeAfterMs = 1600

function SentCard() {
  // The sent step is reached only with an opener, and browsers let a page close a window that
  // another page opened. The cleanup stops the timer if the card goes away first.
  useEffect(() => {
    const timer = setTimeout(() => window.close(), closeAfterMs)
    return () => clearTimeout(timer)
  }, [])
  return (
    <Card role="status" tone="brand" pad="lg" className="flex flex-col items-center gap-1.5 text-center">
      <Icon name="check" size={30} strokeWidth={2.8} className="text-brand-text" />
      <h2 className="font-extrabold text-[15px] text-ink">جزوه وصل شد</h2>
      <p className="text-[12.5px] text-mut">به جزوه برگرد؛ این پنجره خودش بسته می‌شود.</p>
    </Card>
  )
}

function ManualKeyCard({ token }: { token: string }) {
  // This takes the result of copyText, so the button confirms only a copy that worked. The key can
  // still be selected by hand.
  const [copied, setCopied] = useState(false)
  return (
    <Card pad="lg" className="flex flex-col gap-3">
      <h2 className="font-extrabold text-[14px] text-ink">این کلید را در جزوه بچسبان</h2>
      <p className="text-[12.5px] text-mut leading-[1.9]">
        جزوه از اینجا باز نشده بود. در جزوه «ویرایش ← dazo ← چسباندن کلید» را بزن و این را بچسبان. فقط یک بار نشان داده
        می‌شود.
      </p>
      <code
        dir="ltr"
        className="select-all break-all rounded-vm-md bg-sunk p-3 font-mono text-[13px] text-ink inset-ring inset-ring-line"
      >
        {token}
      </code>
      <Button block icon={<Icon name="copy" size={18} />} onClick={() => copyText(token).then(setCopied)}>
        {copied ? 'کپی شد' : 'کپی کلید'}
      </Button>
    </Card>
  )
}
