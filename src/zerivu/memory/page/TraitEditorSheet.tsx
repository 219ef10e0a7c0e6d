/*
 * Edits one remembered trait in a drawer. The sheet decides what is shown and when the form starts
 * afresh, while the form holds the picks and the three mutations: set, confirm and forget. Each of
 * them closes the sheet only once it has succeeded, so after a failure the student still has the
 * form and the picks. A guess adds a panel to accept or reject it, above the options that every
 * trait has.
 */
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { useOpeningKey } from '@/ui/sheet/useOpeningKey'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { OptionRow } from '../choices/OptionRow'
import { usePicks } from '../choices/usePicks'
import { useConfirmMemoryTrait, useForgetMemoryTrait, useSetMemoryTrait } from '../data/memoryQueries'
import type { MemoryTrait } from '../data/memoryRecords'

interface TraitEditorSheetProps {
  /** The sheet is open while there is one. */
  item: MemoryTrait | null
  /**
   * Must lead the parent to set item to null, since nothing else closes the drawer.
   */
  onClose: () => void
}

/** Lets the student set, confirm or forget what is remembered on one subject. */
export function TraitEditorSheet({ item, onClose }: TraitEditorSheetProps) {
  // The contents are drawn from shown, whereas the drawer's open state follows item. Shown can be
  // null too, hence the guards on the title and the body.
  const shown = useLastShown(item)
  // Used as the form's key: when it changes, React mounts a new form, so picks and mutation states
  // of an earlier opening are not carried over.
  const opening = useOpeningKey(item !== null)
  return (
    <StudyDrawer
      open={item !== null}
      onOpenChange={next => !next && onClose()}
      title={shown?.title ?? ''}
      maxHeight="88%"
    >
      {shown && (
        <>
          <SheetHeader title={shown.title} subtitle={shown.source_label || 'هنوز نمی‌دونم'} onClose={onClose} />
          <TraitForm key={opening} trait={shown} onClose={onClose} />
        </>
      )}
    </StudyDrawer>
  )
}

/**
 * Order does not count: ['a', 'b'] equals ['b', 'a']. Equal length plus membership is enough only
 * if neither list has duplicates.
 */
const isSameSet = (a: readonly string[], b: readonly string[]) =>
  a.length === b.length && a.every(value => b.includes(value))

/**
 * Starts from the trait's stored values and sends nothing until a button is pressed; tapping an
 * option only changes the local picks.
 */
function TraitForm({ trait, onClose }: { trait: MemoryTrait; onClose: () => void }) {
  const { dimension, question, why, quote, guess, values, options, multi } = trait
  const { picks, toggle } = usePicks(trait, values)
  const setTrait = useSetMemoryTrait()
  const confirmTrait = useConfirmMemoryTrait()
  const forgetTrait = useForgetMemoryTrait()
  // One running request blocks the options and all the buttons, so that setting, confirming and
  // forgetting the same trait cannot race.
  const busy = setTrait.isPending || confirmTrait.isPending || forgetTrait.isPending
  // Passed to mutate rather than to the hooks, so React Query skips it once the form has
  // unmounted. A late answer therefore does not close a sheet that has since been opened with a
  // new form.
  const whenDone = { onSuccess: onClose }
  // Serves both answers to a guess. The yes button reads the flag back from the mutation's
  // variables, so it does not show loading when no was pressed.
  const confirm = (correct: boolean) => confirmTrait.mutate({ dimension, correct }, whenDone)
  // Saving a guess unchanged makes it the student's own answer.
  const isUnchanged = !guess && isSameSet(picks, values)

  // Saving needs at least one pick and, unless the trait is a guess, a change. With stored values
  // ['a', 'b'], picks ['b', 'a'] leave the button disabled, ['a'] enables it and an empty list
  // disables it again. Removing a value altogether is left to the forget button, which appears
  // only when there are stored values.
  return (
    <div
      dir="rtl"
      className="flex min-h-0 flex-1 flex-col gap-4 overflow-y-auto px-4.5 pt-1 pb-[calc(20px+var(--study-safe-area-bottom))]"
    >
      <div>
        <p className="font-black text-[17px] text-ink leading-8">{question}</p>
        {why && <p className="mt-1 text-[12.5px] text-faint leading-6">{why}</p>}
      </div>
      {guess && (
        <div className="flex flex-col gap-3 rounded-2xl bg-ember-quiet p-3.5">
          <p className="flex items-start gap-2 font-bold text-[13px] text-ember-text leading-6">
            <Icon name="sparkle" size={15} className="mt-1 shrink-0" />
            <span>
              این حدس منه
              {quote && `؛ چون گفتی «${quote}»`}
            </span>
          </p>
          <div data-final className="flex gap-2">
            <Button
              size="sm"
              loading={confirmTrait.isPending && confirmTrait.variables.correct}
              disabled={busy}
              onClick={() => confirm(true)}
            >
              آره، درسته
            </Button>
            <Button size="sm" variant="secondary" disabled={busy} onClick={() => confirm(false)}>
              نه، اشتباهه
            </Button>
          </div>
        </div>
      )}
      <div className="flex flex-col gap-2">
        {options.map(({ id, label }) => (
          <OptionRow
            key={id}
            label={label}
            on={picks.includes(id)}
            multi={multi}
            disabled={busy}
            onClick={() => toggle(id)}
          />
        ))}
      </div>
      <div className="flex flex-col items-center gap-1">
        <Button
          block
          loading={setTrait.isPending}
          disabled={busy || picks.length === 0 || isUnchanged}
          onClick={() => setTrait.mutate({ dimension, values: picks, source: 'edited' }, whenDone)}
        >
          {values.length > 0 ? 'همین باشه' : 'ذخیره'}
        </Button>
        {values.length > 0 && (
          <button
            type="button"
            disabled={busy}
            data-final
            onClick={() => forgetTrait.mutate(dimension, whenDone)}
            className="min-h-11 px-4 font-bold text-[13px] text-faint disabled:opacity-40"
          >
            فراموشش کن
          </button>
        )}
      </div>
    </div>
  )
}
