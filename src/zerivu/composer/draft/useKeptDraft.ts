import { useEffect, useEffectEvent, useState } from 'react'
import type { ComposerBox } from '../useComposerBox'
import { keepDraft, readDraft } from './keptDraft'

/** Fills the composer with what it held when the app was closed, and keeps what it holds from then on. */
export function useKeptDraft({ text, own, quote, files, scope, scopeBook, restore }: ComposerBox) {
  const [isRead, setIsRead] = useState(false)
  const fill = useEffectEvent(restore)
  useEffect(() => {
    let isGone = false
    readDraft().then(draft => {
      if (isGone) return
      if (draft) fill(draft)
      setIsRead(true)
    })
    return () => {
      isGone = true
    }
  }, [])

  useEffect(() => {
    if (isRead) keepDraft({ text, own, quote, files, scope, scopeBook })
  }, [isRead, text, own, quote, files, scope, scopeBook])
}
