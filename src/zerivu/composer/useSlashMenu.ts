import { type KeyboardEvent, type RefObject, useEffect, useState } from 'react'
import type { CostQuotes } from '@/economy/economyRecords'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import type { TutorTopic } from '../entry/tutorProps'
import { type ActiveSlash, findSlash, type SlashOption, scopeWithTopic, slashOptions } from './slash/slashOptions'
import type { ComposerBox } from './useComposerBox'

export type { SlashOption } from './slash/slashOptions'

interface SlashMenuInputs extends Pick<ComposerBox, 'text' | 'setText' | 'setScope'> {
  field: RefObject<HTMLTextAreaElement | null>
  topics: readonly TutorTopic[]
  enabled: boolean
  /** Returns true if the host has carried the command out. Otherwise its text is written into the composer. */
  onCommand: (option: SlashOption) => boolean
  costs: CostQuotes
}

/** The menu that a slash in the composer opens. The element around the composer and the menu has `data-slash-zone`. */
export function useSlashMenu(inputs: SlashMenuInputs) {
  const { text, setText, setScope, field, topics, enabled, onCommand, costs } = inputs
  const [typed, setTyped] = useState<ActiveSlash | null>(null)
  /** The slash at which the student closed the menu. */
  const [closedAt, setClosedAt] = useState<ActiveSlash | null>(null)
  const [index, setIndex] = useState(0)
  const [topicsOnly, setTopicsOnly] = useState(false)
  const [caret, setCaret] = useState<{ at: number; opens: boolean } | null>(null)

  const slash = enabled ? typed : null
  const options = slash ? slashOptions(slash.query, { topics, costs, topicsOnly }) : []

  const show = (next: ActiveSlash | null) => {
    setTyped(next)
    setIndex(0)
    if (!next) setTopicsOnly(false)
  }

  const sync = useLatestCallback((element: HTMLTextAreaElement) => {
    const next = enabled ? findSlash(element.value, element.selectionStart) : null
    // The release of a key comes here too. It must neither undo an arrow key's step nor reopen a menu closed by Escape.
    if (isSameSlash(next, typed ?? closedAt)) return
    setClosedAt(null)
    show(next)
  })

  const close = () => {
    setClosedAt(typed)
    show(null)
  }

  /** Closes the menu and takes back what was typed for it. */
  const dismiss = useLatestCallback(() => {
    if (typed && text.startsWith(`/${typed.query}`, typed.start)) {
      setText(text.slice(0, typed.start) + text.slice(typed.start + 1 + typed.query.length))
    }
    show(null)
  })

  const pick = (option: SlashOption) => {
    if (!slash) return
    // Carrying out a command may empty the composer, so what the student wrote around the slash is read first.
    const before = text.slice(0, slash.start)
    const after = text.slice(slash.start + 1 + slash.query.length)
    const written = option.kind === 'command' && !onCommand(option) ? option.text : ''
    setText(before + written + after)
    if (option.kind !== 'command') setScope(scope => scopeWithTopic(scope, option, topics))
    show(null)
    setCaret({ at: before.length + written.length, opens: false })
  }

  const open = (onlyTopics: boolean) => {
    // A second press of the slash button closes the menu.
    if (slash && !onlyTopics) return dismiss()
    const hasBareSlash = findSlash(text, null)?.query === ''
    const next = hasBareSlash ? text : [text.trimEnd(), '/'].filter(Boolean).join(' ')
    setText(next)
    setTopicsOnly(onlyTopics)
    setClosedAt(null)
    setCaret({ at: next.length, opens: true })
  }

  // The caret can only be set once the field has its new text.
  useEffect(() => {
    const element = field.current
    if (!caret || !element) return
    element.focus({ preventScroll: true })
    element.setSelectionRange(caret.at, caret.at)
    if (caret.opens) sync(element)
  }, [caret, field, sync])

  const isOpen = slash !== null
  useEffect(() => {
    if (!isOpen) return
    const onPress = ({ target }: PointerEvent) => {
      if (!(target instanceof Element && target.closest('[data-slash-zone]'))) dismiss()
    }
    document.addEventListener('pointerdown', onPress, true)
    return () => document.removeEventListener('pointerdown', onPress, true)
  }, [isOpen, dismiss])

  /** Returns true if the menu has used the key. */
  const onKeyDown = (event: KeyboardEvent) => {
    if (!slash || event.nativeEvent.isComposing) return false
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    if (event.key === 'Escape') close()
    else if (!options.length) return false
    else if (step) setIndex((index + step + options.length) % options.length)
    else if (event.key === 'Enter' || event.key === 'Tab') pick(options[index]!)
    else return false
    event.preventDefault()
    return true
  }

  return { slash, options, index, setIndex, sync, pick, close, dismiss, onKeyDown, open }
}

const isSameSlash = (one: ActiveSlash | null, other: ActiveSlash | null) =>
  one?.start === other?.start && one?.query === other?.query
