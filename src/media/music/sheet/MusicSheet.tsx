/*
 * Shows the drawer with its two modes, music and podcast, and a control that switches between
 * them. The parent owns whether the drawer is open; this code only asks for it to close. The
 * content keeps the mode and the one scrolling element that both modes share, and hands that
 * element to the music mode, which watches its position.
 */
import { type ReactNode, useRef, useState } from 'react'
import { SegmentedControl } from '@/ui/controls/SegmentedControl'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { PodcastHub } from '../../podcasts/hub/PodcastHub'
import { MusicMode } from './MusicMode'

export interface MusicSheetProps {
  open: boolean
  onClose: () => void
  /**
   * When this is left out, the podcast hub gets no ask handler at all, and not one that would
   * merely close the sheet.
   */
  onAskPodcast?: () => void
}

const title = 'صدای تمرکز'

/**
 * Runs while the module loads, because the modes call it, so it must stay declared above them.
 */
const modeLabel = (icon: IconName, text: string): ReactNode => (
  <span className="flex items-center justify-center gap-1.5">
    <Icon name={icon} size={15} />
    {text}
  </span>
)
const modes = [
  { value: 'music', label: modeLabel('notes', 'موسیقی'), hint: 'آروم و بی‌کلام' },
  { value: 'podcast', label: modeLabel('podcast', 'پادکست'), hint: 'از کتاب خودت' },
] as const

export function MusicSheet(props: MusicSheetProps) {
  return (
    <StudyDrawer
      open={props.open}
      onOpenChange={next => !next && props.onClose()}
      title={title}
      maxHeight="94%"
      layer={140}
    >
      <SheetContent {...props} />
    </StudyDrawer>
  )
}

/** The drawer unmounts this when it has closed, so that each opening starts afresh. */
function SheetContent({ onClose, onAskPodcast }: MusicSheetProps) {
  const [mode, setMode] = useState<'music' | 'podcast'>('music')
  const scroller = useRef<HTMLDivElement>(null)
  const toTop = () => scroller.current?.scrollTo({ top: 0 })
  // Asks for the sheet to close first, then passes the request on.
  const askPodcast = () => {
    onClose()
    onAskPodcast?.()
  }
  return (
    <>
      <SheetHeader title={title} subtitle="موسیقی و پادکست، کنار درس" onClose={onClose} />
      <SegmentedControl
        aria-label="موسیقی یا پادکست"
        tone="brand"
        segments={modes}
        value={mode}
        onChange={next => {
          // The scroll position would otherwise carry over from one mode to the other.
          setMode(next)
          toTop()
        }}
        className="mx-4.5 mb-3 shrink-0"
      />
      {/* With "overflow-y-auto" the drawer would fade out its top edge, and the bar that sticks there. */}
      <div ref={scroller} className="no-scrollbar relative min-h-0 flex-1 overflow-y-scroll px-4.5 pb-6">
        {mode === 'podcast' ? (
          <PodcastHub onAsk={onAskPodcast && askPodcast} />
        ) : (
          <MusicMode scroller={scroller} onToTop={toTop} />
        )}
      </div>
    </>
  )
}
