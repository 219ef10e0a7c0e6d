import { useEffect, useRef, useState } from 'react'
import { copyText } from '@/ui/device/share'

/** Returns whether something was copied a moment ago, and the function that copies. */
export function useCopiedFlag(shownMs = 1600) {
  const [isCopied, setIsCopied] = useState(false)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])

  async function copy(text: string) {
    if (!(await copyText(text))) return
    clearTimeout(timer.current)
    setIsCopied(true)
    timer.current = setTimeout(() => setIsCopied(false), shownMs)
  }
  return [isCopied, copy] as const
}
