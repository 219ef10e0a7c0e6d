/*
 * Lets a student start a study group or enter a friend's by its code, in one drawer whose contents
 * follow the mode. Each form holds its own input and its own mutation, checks the input before
 * sending, and hands the server's reply to `onDone`. The sheet never closes itself after a
 * success: the parent does that by setting the mode to null. A failure only shows a message, so
 * the form stays filled in for another try.
 */
import { useMutation } from '@tanstack/react-query'
import { type ReactNode, type SyntheticEvent, useId, useState } from 'react'
import { foldDigits } from '@/core/format/foldDigits'
import { trackEvent } from '@/core/telemetry/telemetry'
import { Button } from '@/ui/controls/Button'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { useOpeningKey } from '@/ui/sheet/useOpeningKey'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { showToast } from '@/ui/toast/toast'
import { type GroupReply, joinGroup } from '../data/groups'
import { GroupEmojiPicker } from './GroupEmojiPicker'
import { GroupNameField, readGroupName } from './GroupNameField'
import type { GroupAddMode } from './GroupTabs'
import { showGroupFailure, showGroupJoined } from './groupToasts'
import { useCreateGroup } from './useCreateGroup'

interface GroupCreateJoinSheetProps {
  /** Null while the sheet is closed. */
  mode: GroupAddMode | null
  emojis: readonly string[]
  onClose: () => void
  onDone: (reply: GroupReply) => void
}

/**
 * Keyed by `GroupAddMode`, so a new mode needs an entry here as well as a form below.
 */
const heads = {
  create: { title: 'گروه مطالعهٔ تازه', subtitle: 'یه اسم و شکلک؛ بعد دوستات رو دعوت کن' },
  code: { title: 'رفتن تو گروه دوستت', subtitle: 'کد ۸ حرفی‌ای که دوستت فرستاده' },
}

export function GroupCreateJoinSheet({ mode, emojis, onClose, onDone }: GroupCreateJoinSheetProps) {
  // Used as the `key` of both forms: when it changes, React mounts a fresh form, and the text
  // typed and the emoji picked before are gone.
  const opening = useOpeningKey(mode !== null)
  // The contents go by this value and not by `mode`, which is null as soon as the sheet closes.
  // Before any mode has been shown it falls back to `create`, so `heads` can be read without a
  // check.
  const shown = useLastShown(mode) ?? 'create'
  const { title, subtitle } = heads[shown]
  // The drawer reports both opening and closing; only a closing, where `isOpen` is false, reaches
  // `onClose`.
  return (
    <StudyDrawer open={mode !== null} onOpenChange={isOpen => isOpen || onClose()} title={title} virtualKeyboardAware>
      <SheetHeader title={title} subtitle={subtitle} onClose={onClose} />
      {shown === 'create' ? (
        <CreateForm key={opening} emojis={emojis} onDone={onDone} />
      ) : (
        <CodeForm key={opening} onDone={onDone} />
      )}
    </StudyDrawer>
  )
}

type FormProps = Pick<GroupCreateJoinSheetProps, 'onDone'>

function CreateForm({ emojis, onDone }: FormProps & { emojis: readonly string[] }) {
  const id = useId()
  const [typed, setTyped] = useState('')
  // Read once, when the form mounts: a list that changes later leaves the choice as it is. With an
  // empty list the books emoji is sent, though the picker has nothing to show.
  const [emoji, setEmoji] = useState(emojis[0] ?? '📚')
  // Null while the trimmed text is too short. The same value disables the button, guards the
  // submit and is what gets sent, so the three can't disagree.
  const name = readGroupName(typed)
  const create = useCreateGroup()
  // With `networkMode: 'always'` the request is tried even when the device seems offline, and
  // fails with a message. By default React Query would pause it, and the button would go on
  // loading.
  const { mutate, isPending } = useMutation({
    mutationFn: (name: string) => create(name, emoji),
    networkMode: 'always',
    // Given to `useMutation` and not to `mutate`, so it runs even if the form has been unmounted
    // while the request was under way. `onDone` can therefore be called after the sheet was
    // closed.
    onSuccess(reply) {
      trackEvent('group_created')
      showToast.success('گروه ساخته شد؛ حالا دوستات رو دعوت کن.')
      onDone(reply)
    },
    onError: error => showGroupFailure(error),
  })
  return (
    <SheetForm onSubmit={() => name && !isPending && mutate(name)}>
      <FieldLabel htmlFor={id}>اسم گروه</FieldLabel>
      <GroupNameField id={id} value={typed} onChange={setTyped} placeholder="مثلاً زیستی‌های دهم" />
      <GroupEmojiPicker emojis={emojis} value={emoji} onChange={setEmoji} />
      <p className="text-pretty text-[12px] text-mut leading-6">
        فقط کسایی که لینک یا کد گروه رو دارن می‌تونن بیان تو. تو گروه اسم کوچیک، آواتار و دقیقه‌های درس‌خوندن دیده می‌شه، نه
        شماره یا فامیلی.
      </p>
      <Button type="submit" isFinal block size="lg" loading={isPending} disabled={!name}>
        {isPending ? 'در حال ساختن…' : 'بساز'}
      </Button>
    </SheetForm>
  )
}

/** The two halves may be typed apart. */
const isWholeCode = (typed: string) => typed.replace(/[^A-Z0-9]/g, '').length === 8

/**
 * The code counts as whole once 8 letters or digits are left after everything else is dropped:
 * "K7M2 Q9XA" is 9 characters long and passes. The field takes 12, which leaves room for
 * separators. Digits are folded and letters raised on each change, because the check accepts only
 * A-Z and 0-9. `joinGroup` gets the text with its separators still in it.
 */
function CodeForm({ onDone }: FormProps) {
  const id = useId()
  const [code, setCode] = useState('')
  const { mutate, isPending } = useMutation({
    mutationFn: joinGroup,
    networkMode: 'always',
    onSuccess(reply) {
      showGroupJoined(reply)
      onDone(reply)
    },
    onError: error => showGroupFailure(error),
  })
  return (
    <SheetForm onSubmit={() => isWholeCode(code) && !isPending && mutate(code)}>
      <FieldLabel htmlFor={id}>کد ۸ حرفی گروه</FieldLabel>
      <input
        id={id}
        dir="ltr"
        type="text"
        value={code}
        maxLength={12}
        autoCapitalize="characters"
        autoComplete="off"
        autoCorrect="off"
        spellCheck={false}
        enterKeyHint="go"
        placeholder="K7M2 Q9XA"
        onChange={event => setCode(foldDigits(event.target.value).toUpperCase())}
        className="h-15 w-full rounded-vm-lg bg-field px-4 text-center font-black font-mono text-[22px] text-ink tracking-[0.18em] outline-none inset-ring inset-ring-line-strong placeholder:text-faint/60 focus:inset-ring-[1.5px] focus:inset-ring-brand-mark"
      />
      <Button type="submit" isFinal block size="lg" loading={isPending} disabled={!isWholeCode(code)}>
        {isPending ? 'در حال رفتن…' : 'بیا تو گروه'}
      </Button>
    </SheetForm>
  )
}

function SheetForm({ onSubmit, children }: { onSubmit: () => void; children: ReactNode }) {
  const submit = (event: SyntheticEvent) => {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault()
    onSubmit()
  }
  return (
    <form
      dir="rtl"
      onSubmit={submit}
      className="flex flex-col gap-3 px-4.5 pt-1 pb-[max(20px,var(--study-safe-area-bottom))]"
    >
      {children}
    </form>
  )
}

const FieldLabel = ({ htmlFor, children }: { htmlFor: string; children: ReactNode }) => (
  <label htmlFor={htmlFor} className="font-extrabold text-[13.5px] text-ink">
    {children}
  </label>
)
