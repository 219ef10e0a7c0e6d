/*
 * Stacks what belongs to the foot of the sheet: the notice, the suggestions, the chips of book and
 * teacher, the slash menu and the composer. Most props are passed straight to those children, and
 * null for slash or dock leaves that part out. The root element is shared with helpers that follow
 * the keyboard, the dock's height and the sheet's height. Data attributes on it and on the
 * suggestions pass state to the stylesheet and to code outside React.
 */
import { type ComponentProps, memo, useLayoutEffect, useRef } from 'react'
import { useIsNativeAndroid } from '@/core/android/platform'
import { useLowEffects } from '@/ui/env/signals'
import { AnimatePresence, m } from '@/ui/motion/m'
import { Composer } from '../composer/Composer'
import { BookTeacherDock } from '../composer/pickers/BookTeacherDock'
import { SlashMenuList } from '../composer/pickers/SlashMenuList'
import { SuggestionRow } from '../composer/pickers/SuggestionRow'
import css from './composerDock.module.css'
import { useKeyboardFollow } from './keyboard/useKeyboardFollow'
import { keepDockHeight } from './layoutHeights'
import { watchLowSheet } from './lowSheet'
import { NoticeLine } from './NoticeLine'

/**
 * Prop types are taken from the children themselves, so a change to one of them surfaces here as a
 * type error.
 */
type Suggestions = ComponentProps<typeof SuggestionRow>

interface ZerivuComposerDockProps {
  notice: string | null
  onNoticeShown: () => void
  /** Null while the slash menu is closed. */
  slash: ComponentProps<typeof SlashMenuList> | null
  suggestions: Suggestions['items']
  onPickSuggestion: Suggestions['onPick']
  lead: Suggestions['lead']
  /** False while the conversation is empty. */
  hasMessages: boolean
  /** The chips of the book and the teacher. Null if the composer has them. */
  dock: ComponentProps<typeof BookTeacherDock> | null
  composer: ComponentProps<typeof Composer>
}

/** The foot of the tutor's sheet. The conversation scrolls under it. */
export const ZerivuComposerDock = memo(function ZerivuComposerDock(props: ZerivuComposerDockProps) {
  // The memo compares props shallowly. Objects such as composer, dock and slash must keep their
  // identity between the parent's renders, or the dock renders again each time.
  const { notice, onNoticeShown, slash, suggestions, onPickSuggestion, lead, hasMessages, dock, composer } = props
  // The root div is rendered unconditionally, so the ref is set before the layout effects run and
  // keeps the same element until unmount.
  const root = useRef<HTMLDivElement>(null)
  useKeyboardFollow(root)
  // Runs before the first paint and once per mount; what keepDockHeight returns becomes the
  // effect's cleanup.
  useLayoutEffect(() => keepDockHeight(root.current), [])
  // Follows the same pattern: the watcher starts with the element in place, and its return value
  // is the cleanup on unmount.
  useLayoutEffect(() => watchLowSheet(root.current), [])
  const isNativeAndroid = useIsNativeAndroid()
  const hasLowEffects = useLowEffects()
  // An empty string sets a data attribute and undefined leaves it out, so data-solid is present on
  // native Android or with low effects, and data-yields only once there are messages.
  // AnimatePresence keeps the last slash menu on screen for its 0.14 second exit, although slash
  // is already null by then.
  return (
    <div
      ref={root}
      className={css.dock}
      data-zerivu-dock=""
      data-solid={isNativeAndroid || hasLowEffects ? '' : undefined}
      data-tone={composer.modes?.tone}
      data-base-ui-swipe-ignore=""
    >
      <NoticeLine notice={notice} onShown={onNoticeShown} />
      <div className={css.suggestions} data-yields={hasMessages || undefined}>
        <SuggestionRow items={suggestions} onPick={onPickSuggestion} lead={lead} />
      </div>
      {dock && <BookTeacherDock {...dock} />}
      <div className={css.zone} data-slash-zone="">
        <AnimatePresence>
          {slash && (
            <m.div
              className={css.slash}
              initial={{ opacity: 0, y: 10 }}
              animate={{ opacity: 1, y: 0, transition: { duration: 0.2 } }}
              exit={{ opacity: 0, y: 6, transition: { duration: 0.14 } }}
            >
              <SlashMenuList {...slash} />
            </m.div>
          )}
        </AnimatePresence>
        <Composer {...composer} />
      </div>
    </div>
  )
})
