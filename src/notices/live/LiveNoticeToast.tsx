import { type CSSProperties, useEffect } from 'react'
import { useNavStack } from '@/core/nav/navStack'
import { showToast } from '@/ui/toast/toast'
import { isDuelOpen } from './isDuelOpen'
import css from './liveNoticeToast.module.css'

interface LiveNoticeToastProps {
  /** May begin with an emoji. */
  title: string
  body: string
  tone: string
  /** Label of the button that opens the notice. */
  action: string | null
  /** Where the notice leads. */
  url: string
  onOpen: () => void
  toastId: string
}

export function LiveNoticeToast({ title, body, tone, action, url, onOpen, toastId }: LiveNoticeToastProps) {
  const { emoji, text } = splitEmoji(title)
  // The student may have opened the duel by another way, and the toast would lie over it.
  const isSeen = useNavStack(nav => isDuelOpen(url, nav))
  useEffect(() => {
    if (isSeen) showToast.dismiss(toastId)
  }, [isSeen, toastId])
  const open = () => {
    showToast.dismiss(toastId)
    onOpen()
  }
  return (
    <div className={css.playToast} style={{ '--tone': tone } as CSSProperties}>
      <span aria-hidden className={css.tile}>
        {emoji ?? '🎮'}
      </span>
      {/* This button's press area is stretched over the whole toast. */}
      <button type="button" onClick={open} className={css.texts}>
        <strong className={css.title}>{text}</strong>
        {body && <span className={css.body}>{body}</span>}
      </button>
      {action && (
        <button type="button" onClick={open} className={css.action}>
          {action}
        </button>
      )}
    </div>
  )
}

const leadingEmoji =
  /^(\p{Extended_Pictographic}(?:\uFE0F|\p{Emoji_Modifier}|\u200D\p{Extended_Pictographic})*)\s*(.*)$/su

export function splitEmoji(title: string) {
  const [, emoji = null, text = title] = leadingEmoji.exec(title) ?? []
  return { emoji, text }
}
