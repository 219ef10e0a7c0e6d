import { type ReactNode, startTransition, useEffect, useState } from 'react'
import { runWhenIdle } from '@/core/time/idle'
import type { TutorFrame } from '../../entry/tutorProps'
import { ZerivuSheetLayer } from './ZerivuSheetLayer'

export interface ZerivuSheetProps extends TutorFrame {
  onClose: () => void
  children: ReactNode
}

/**
 * Mounts the tutor's sheet in an idle moment, so that it opens at once, or at the latest when it opens. From then on it
 * stays mounted, with its conversation.
 */
export function ZerivuSheetHost(props: ZerivuSheetProps) {
  const [isMounted, setMounted] = useState(props.open)
  const [wasAwaited] = useState(props.open)
  if (props.open && !isMounted) setMounted(true)
  useEffect(() => {
    if (!isMounted) return runWhenIdle(() => startTransition(() => setMounted(true)))
  }, [isMounted])
  return isMounted && <ZerivuSheetLayer {...props} wasAwaited={wasAwaited} />
}
