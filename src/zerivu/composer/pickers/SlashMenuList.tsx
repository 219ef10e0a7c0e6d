/*
 * Renders the commands and topics that match a slash as a listbox with headings. The parent owns
 * the options and the active index, and the list reports a hover or a pick back to it. Pressing
 * the mouse in the list is kept from moving the focus, and the rows are out of the tab order, so
 * typing can go on in the field. When the active row changes, an effect brings it into view.
 */
import { useEffect, useRef } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { VelmorIcon } from '@/ui/brand/VelmorIcon'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { SlashOption } from '../slash/slashOptions'

interface SlashMenuListProps {
  /**
   * Commands must come before topics, as slashOptions returns them, because each heading is placed
   * once, at the first row of its group. The ids serve as React keys and must be unique.
   */
  options: readonly SlashOption[]
  /**
   * An index outside the list marks no row and scrolls nothing.
   */
  activeIndex: number
  onPick: (option: SlashOption) => void
  /**
   * Called when the pointer moves over a row that isn't active yet, so moving within the active
   * row causes no further updates.
   */
  onHover: (index: number) => void
  /** What an empty list says. */
  emptyLabel?: string
}

/** The menu over the composer. The field keeps the focus while the student chooses from it. */
export function SlashMenuList({ options, activeIndex, onPick, onHover, emptyLabel }: SlashMenuListProps) {
  // Holds the button of the active row. React moves the ref to the new row before the effect runs,
  // so the effect sees the current one.
  const active = useRef<HTMLButtonElement>(null)
  // The length is a dependency too, since typing can shorten or lengthen the list while the index
  // stays at 0. "nearest" leaves a row that is already visible where it is, and the scroll padding
  // of the list keeps some room around the row for a heading.
  useEffect(() => {
    active.current?.scrollIntoView({ block: 'nearest' })
  }, [activeIndex, options.length])

  // With six commands before the first chapter this is 6, and the heading gets a dividing line.
  // With topics alone it is 0, and there is no line as nothing stands above. With commands alone
  // it is -1, which no index equals, so the heading is left out.
  const firstTopic = options.findIndex(({ kind }) => kind !== 'command')
  return (
    <div
      role="listbox"
      aria-label="دستورها و فصل‌ها"
      onMouseDown={event => event.preventDefault()}
      className="no-scrollbar max-h-[min(320px,42dvh)] scroll-py-9 in-data-low:max-h-36 overflow-y-auto overscroll-contain rounded-vm-xl bg-surf/95 p-1.5 shadow-vm-float inset-ring inset-ring-line-strong backdrop-blur-xl in-data-solid:bg-surf in-data-solid:backdrop-blur-none"
    >
      {!options.length && emptyLabel && (
        <p className="px-3 py-4 text-center font-bold text-[12.5px] text-faint">{emptyLabel}</p>
      )}
      {options.map((option, index) => (
        <div key={option.id} role="presentation">
          {index === 0 && option.kind === 'command' && <Heading>کارها</Heading>}
          {index === firstTopic && <Heading isApart={index > 0}>فصل‌ها و گفتارها</Heading>}
          <button
            ref={index === activeIndex ? active : undefined}
            type="button"
            role="option"
            aria-selected={index === activeIndex}
            tabIndex={-1}
            onClick={() => onPick(option)}
            // The list may also move under a resting pointer, which is no choice.
            onPointerMove={() => index !== activeIndex && onHover(index)}
            className={mergeClassNames(
              'flex min-h-12 w-full items-center gap-2.5 rounded-vm-lg py-1.5 pe-3 text-start',
              option.kind === 'goftar' ? 'ps-8' : 'ps-2.5',
              index === activeIndex && 'bg-ink/7',
            )}
          >
            <span
              className={mergeClassNames(
                'grid size-8 shrink-0 place-items-center rounded-full',
                option.kind === 'command' ? 'bg-brand-quiet text-brand-text' : 'bg-ink/5 text-mut',
              )}
            >
              <Icon name={iconOf(option)} size={16} />
            </span>
            <span className="min-w-0 flex-1">
              <b className="block truncate font-extrabold text-[13px] text-ink">{option.label}</b>
              {option.hint && <span className="block truncate text-[11.5px] text-faint">{option.hint}</span>}
            </span>
            {option.kind === 'command' && (
              <span
                title={`حداکثر ${toPersianDigits(option.cost)} ولمور`}
                className="flex shrink-0 items-center gap-1 font-bold text-[12px] text-mut"
              >
                <VelmorIcon size={14} beside="box" />
                <span className="label-middle">{toPersianDigits(option.cost)}</span>
              </span>
            )}
          </button>
        </div>
      ))}
    </div>
  )
}

/**
 * Commands bring their own icon. Topics have none, so it follows from their kind: a book for a
 * chapter and a list for a goftar.
 */
const iconOf = (option: SlashOption) => {
  if (option.kind === 'command') return option.icon
  return option.kind === 'chapter' ? 'book' : 'list'
}

/**
 * Has the presentation role, so that the text between the options isn't announced as an option
 * itself.
 */
const Heading = ({ children, isApart = false }: { children: string; isApart?: boolean }) => (
  <p
    role="presentation"
    className={mergeClassNames(
      'px-2.5 pt-1.5 pb-1 font-extrabold text-[11.5px] text-faint',
      isApart && 'mt-1.5 border-line border-t pt-2.5',
    )}
  >
    {children}
  </p>
)
