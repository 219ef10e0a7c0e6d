/*
 * Redeems a code for a handout through one of two forms. One starts as a small button that reveals
 * an empty field, while the other starts with a code already filled in and shows it as text until
 * the student wants to change it. Both take their text, error, button state and submit handler
 * from the same hook, so they differ in layout and in what a failed request does. Typed text is
 * cleaned on its way into the state, sent as it stands there, and the reply is handed to
 * `onReply`.
 */
import { type SyntheticEvent, useState } from 'react'
import { foldDigits } from '@/core/format/foldDigits'
import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { FieldError } from '@/ui/controls/FieldError'
import { Icon } from '@/ui/icons/Icon'
import { Card } from '@/ui/surfaces/Card'
import { useRedeemHandoutCode } from '../../data/handoutQueries'
import { describeLibraryError } from '../../data/libraryApi'
import type { UnlockResult } from '../../data/libraryRecords'

interface CodeFormProps {
  resourceId: string
  onReply: (reply: UnlockResult) => void
}

/**
 * The lower bound keeps a short text from being sent, and the upper bound cuts off what is typed
 * or pasted beyond it. With three characters the button stays disabled; the fourth enables it.
 */
const shortestCode = 4
const longestCode = 16

/** A Persian keyboard types Persian digits, which no code contains. */
const toCode = (text: string) => foldDigits(text).toUpperCase().slice(0, longestCode)

/**
 * `firstText` is read on the first render alone, because `useState` ignores its argument
 * afterwards. A form that must start from another code has to be mounted anew, which HandoutUnlock
 * does by using the code as the key.
 */
function useCodeForm({ resourceId, onReply }: CodeFormProps, firstText = '') {
  const [text, setText] = useState(toCode(firstText))
  const redeem = useRedeemHandoutCode(resourceId)
  // Spaces at the ends do not count towards the length: " AB " has 2 characters left after
  // trimming, which is below 4.
  const isTooShort = text.trim().length < shortestCode
  return {
    text,
    error: redeem.error && describeLibraryError(redeem.error),
    button: { type: 'submit', disabled: isTooShort, loading: redeem.isPending } as const,
    change: (typed: string) => {
      setText(toCode(typed))
      // An error belongs to the text that was sent, so the first edit removes it. The check
      // matters because resetting during a request would detach the form from it: `isPending`
      // would turn false and a second request could start.
      if (redeem.isError) redeem.reset()
    },
    // Both forms submit through here, so pressing Enter follows the same rules as the button.
    // HandoutCodeEntry passes this function straight to `onSubmit`, which leaves `onError`
    // undefined there.
    submit: (event: SyntheticEvent, onError?: () => void) => {
      event.preventDefault()
      // A submit during a running request is dropped, so one code is not sent twice. Callbacks
      // given to `mutate` run only while the component is mounted; `onReply` is therefore not
      // called once the form is gone.
      if (!isTooShort && !redeem.isPending) redeem.mutate(text, { onSuccess: onReply, onError })
    },
  }
}

function CodeField({ label, form }: { label: string; form: ReturnType<typeof useCodeForm> }) {
  return (
    <input
      // biome-ignore lint/a11y/noAutofocus: the field only appears when the student is about to type in it.
      autoFocus
      dir="ltr"
      aria-label={label}
      aria-invalid={Boolean(form.error)}
      placeholder="K7M2QX9A4T"
      value={form.text}
      onChange={event => form.change(event.target.value)}
      maxLength={longestCode}
      autoCapitalize="characters"
      autoComplete="off"
      autoCorrect="off"
      spellCheck={false}
      className="h-11 w-full min-w-0 rounded-vm-md bg-field text-center font-bold font-mono text-[15px] text-ink tracking-widest outline-none inset-ring inset-ring-line-strong placeholder:font-normal placeholder:text-faint focus:inset-ring-[1.5px] focus:inset-ring-brand-mark aria-invalid:inset-ring-danger"
    />
  )
}

/**
 * The hook has to run before the early return, since React needs the same hooks in the same order
 * on both renders. Once expanded, the form does not collapse again.
 */
export function HandoutCodeEntry(props: CodeFormProps) {
  const [isExpanded, setExpanded] = useState(false)
  const form = useCodeForm(props)
  if (!isExpanded) {
    return (
      <Button variant="ghost" size="sm" block icon={<Icon name="key" size={15} />} onClick={() => setExpanded(true)}>
        کد این جزوه رو داری؟
      </Button>
    )
  }
  return (
    <form onSubmit={form.submit} className="flex flex-col gap-2">
      <div className="flex gap-2">
        <CodeField label="کد جزوه" form={form} />
        <Button isFinal variant="secondary" {...form.button}>
          باز کن
        </Button>
      </div>
      <FieldError>{form.error}</FieldError>
    </form>
  )
}

export function HandoutGiftCodeCard({ code, price, ...props }: CodeFormProps & { code: string; price: number }) {
  const [isEditing, setEditing] = useState(false)
  // The code from the props is just the starting text; what gets sent is `form.text`, including
  // later edits.
  const form = useCodeForm(props, code)
  // Serves both the change button and a failed request, so a refused code turns into an editable
  // field with the error below. The text lives in the hook and survives that switch.
  const edit = () => setEditing(true)
  return (
    <form onSubmit={event => form.submit(event, edit)} className="flex flex-col gap-2.5">
      <Card tone="brand" pad="sm" className="flex items-center gap-3">
        <Icon name="gift" size={26} className="shrink-0 text-brand-text" />
        <div className="min-w-0 flex-1">
          <p className="mb-1 font-extrabold text-[13.5px] text-ink">کد هدیه داری</p>
          {isEditing ? (
            <CodeField label="کد هدیه" form={form} />
          ) : (
            <p className="flex items-center gap-2">
              <span
                dir="ltr"
                className="truncate rounded-vm-xs border border-brand-mark border-dashed px-2 py-0.5 font-bold font-mono text-[13px] text-ink"
              >
                {form.text}
              </span>
              <button
                type="button"
                onClick={edit}
                className="-m-2 p-2 text-[11.5px] text-mut underline underline-offset-4"
              >
                تغییر
              </button>
            </p>
          )}
        </div>
        <p className="flex shrink-0 flex-col items-center">
          {price > 0 && <s className="text-[11.5px] text-faint">{`${toPersianDigits(price)} ولمور`}</s>}
          <span className="font-black text-[18px] text-brand-text">رایگان</span>
        </p>
      </Card>
      <FieldError>{form.error}</FieldError>
      <Button size="lg" block isFinal icon={<Icon name="gift" />} {...form.button}>
        دریافت رایگان جزوه
      </Button>
      <p className="text-center text-[11.5px] text-faint">
        {price > 0 && `با این کد ${toPersianDigits(price)} ولمور ازت کم نمی‌شه؛ `}
        جزوه برای همیشه مال توست.
      </p>
    </form>
  )
}
