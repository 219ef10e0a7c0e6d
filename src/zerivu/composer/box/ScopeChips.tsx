/*
 * Turns the scope of a question into a row of chips, one for each part that is set. The main part
 * of a chip opens its place in the book, and its remove button hands the caller a scope without
 * that kind. Nothing is stored here, so the row changes only when a new scope comes in.
 */
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { QuestionScope } from '../../chat/questionContext'
import css from '../composer.module.css'
import { type ScopeKind, withoutScope } from '../composerRules'
import { RemoveButton } from './RemoveButton'

interface ScopeChip {
  kind: ScopeKind
  label: string
  icon: IconName
}

/**
 * The composer calls this too, to learn whether there are chips at all. A kind appears at most
 * once, which lets it serve as the React key.
 */
export function scopeChips({ exam, chapter, goftar, page }: QuestionScope): ScopeChip[] {
  // The order is fixed, whatever was chosen first: a scope with page 12 and a chapter gives the
  // chapter's chip, then the page's. The page is compared with null, so a page 0 would still get a
  // chip.
  return [
    ...(exam ? [{ kind: 'exam', label: exam.label, icon: 'target' } as const] : []),
    ...(chapter ? [{ kind: 'chapter', label: chapter.label, icon: 'book' } as const] : []),
    ...(goftar ? [{ kind: 'goftar', label: goftar.label, icon: 'book' } as const] : []),
    ...(page == null ? [] : [{ kind: 'page', label: `صفحهٔ ${toPersianDigits(page)}`, icon: 'bookmark' } as const]),
  ]
}

interface ScopeChipsProps {
  scope: QuestionScope
  disabled: boolean
  onScope: (scope: QuestionScope) => void
  /** Opens the place in the reader. An exam has none. */
  onOpen?: (kind: Exclude<ScopeKind, 'exam'>) => void
}

/**
 * Without `onOpen` the chips can't be opened but can still be removed. The click handler checks
 * for an exam again because the disabled state doesn't narrow the type that `onOpen` accepts.
 */
export function ScopeChips({ scope, disabled, onScope, onOpen }: ScopeChipsProps) {
  return (
    <ul className="swipe-row shrink-0 gap-1.5 rounded-full pointer-fine:rounded-none">
      {scopeChips(scope).map(({ kind, label, icon }) => (
        <li
          key={kind}
          className={mergeClassNames(
            'flex h-8 max-w-52 shrink-0 items-center rounded-full bg-brand-quiet pe-1 text-brand-text',
            css.appear,
          )}
        >
          <button
            type="button"
            aria-label={`باز کردن ${label} در کتاب`}
            disabled={disabled || kind === 'exam' || !onOpen}
            onClick={() => kind !== 'exam' && onOpen?.(kind)}
            className="flex h-full min-w-0 items-center gap-1.5 rounded-full ps-2.5 pe-1 disabled:pointer-events-none"
          >
            <Icon name={icon} size={14} className="shrink-0" />
            <span className="label-middle truncate font-extrabold text-[12px]">{label}</span>
          </button>
          <RemoveButton
            label={`برداشتن ${label}`}
            disabled={disabled}
            onClick={() => onScope(withoutScope(scope, kind))}
            className="text-current hover:text-current"
          />
        </li>
      ))}
    </ul>
  )
}
