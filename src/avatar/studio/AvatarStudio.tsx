import { useDeferredValue, useEffect, useRef, useState } from 'react'
import { AfarinPill } from '@/economy/widgets/AfarinPill'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { LookEditorPanel } from './panels/LookEditorPanel'
import { RoomEditorPanel } from './panels/RoomEditorPanel'
import { WidgetsPanel } from './panels/WidgetsPanel'
import { StudioBar } from './StudioBar'
import { StudioFooter } from './StudioFooter'
import { StudioIntroCard, StudioSkeleton } from './StudioPlaceholders'
import { StudioPreview } from './StudioPreview'
import type { StudioTab, StudioView } from './studioRules'
import { useStudio } from './useStudio'

export interface AvatarStudioProps {
  onClose: () => void
  layer?: number
  /** What the preview shows first. The tab `me` always begins at the desk, because the room is shown without the student. */
  view?: StudioView
  tab?: StudioTab
}

const title = 'آواتار و اتاق من'
/** Nothing heavy is drawn while the sheet slides in. If it never reports that it is open, the studio is drawn after this. */
const openingMs = 520
/** How much of the preview's height can be scrolled away before the figure's head is cut off. */
const aboveHead = 0.2

/** Where the student dresses the figure and furnishes the room, and buys what the new look needs. */
export function AvatarStudio({ onClose, layer = 310, view = 'desk', tab = 'me' }: AvatarStudioProps) {
  const [isReady, setIsReady] = useState(false)
  const [isBusy, setIsBusy] = useState(false)

  useEffect(() => {
    const timer = setTimeout(() => setIsReady(true), openingMs)
    return () => clearTimeout(timer)
  }, [])

  const close = () => {
    if (!isBusy) onClose()
  }

  return (
    <StudyDrawer
      open
      onOpenChange={open => open || close()}
      onOpenChangeComplete={open => open && setIsReady(true)}
      title={title}
      fullScreen
      topOffset={0}
      layer={layer}
    >
      <StudioPage
        firstView={tab === 'me' ? 'desk' : view}
        firstTab={tab}
        isReady={isReady}
        isBusy={isBusy}
        onBusy={setIsBusy}
        onClose={close}
        onDone={onClose}
      />
    </StudyDrawer>
  )
}

interface StudioPageProps {
  firstView: StudioView
  firstTab: StudioTab
  isReady: boolean
  /** The look is being bought or saved. */
  isBusy: boolean
  onBusy: (isBusy: boolean) => void
  /** The student wants to leave. */
  onClose: () => void
  /** The look is saved. */
  onDone: () => void
}

/** Holds what changes with every tap, so that no tap renders the sheet around it. */
function StudioPage({ firstView, firstTab, isReady, isBusy, onBusy, onClose, onDone }: StudioPageProps) {
  const studio = useStudio(firstView, onBusy, onDone)
  const [tab, setTab] = useState(firstTab)
  const [isPast, setIsPast] = useState(false)
  const body = useRef<HTMLDivElement>(null)
  const preview = useRef<HTMLDivElement>(null)

  // The panels are large, so they are built in steps that hold up no tap.
  const hasPanels = useDeferredValue(isReady && studio.isSettled, false)
  const shownTab = useDeferredValue(tab)
  // A tapped choice shows first, and then what it costs.
  const counted = useDeferredValue(studio)

  function checkScroll() {
    const { offsetTop, offsetHeight } = preview.current!
    setIsPast(body.current!.scrollTop > offsetTop + aboveHead * offsetHeight)
  }

  function chooseTab(next: StudioTab) {
    setTab(next)
    if (next === 'me') studio.setView('desk')
    const { offsetTop, offsetHeight } = preview.current!
    const end = offsetTop + offsetHeight
    if (body.current!.scrollTop > end) body.current!.scrollTop = end
  }

  return (
    <div
      dir="rtl"
      className="relative mx-auto flex min-h-0 w-full max-w-150 flex-1 flex-col pt-[max(0px,calc(var(--study-safe-area-top)-14px))]"
    >
      <SheetHeader title={title} aside={<AfarinPill />} onClose={onClose} />
      <div
        ref={body}
        onScroll={checkScroll}
        className="no-scrollbar relative min-h-0 flex-1 overflow-y-auto overscroll-contain"
      >
        <StudioPreview ref={preview} studio={studio} isReady={isReady} />
        <StudioBar
          studio={counted}
          tab={tab}
          onTab={chooseTab}
          hasPeek={isReady && isPast}
          isRaised={isPast}
          onPeek={() => body.current!.scrollTo({ top: 0, behavior: 'smooth' })}
        />
        <div className="flex flex-col gap-6 px-4.5 pt-5 pb-[calc(140px+var(--study-safe-area-bottom))]">
          {hasPanels && studio.hasNothing && <StudioIntroCard />}
          {!hasPanels && <StudioSkeleton />}
          {hasPanels && shownTab === 'me' && <LookEditorPanel studio={studio} />}
          {hasPanels && shownTab === 'room' && <RoomEditorPanel studio={studio} />}
          {hasPanels && shownTab === 'widgets' && <WidgetsPanel studio={studio} onToggle={studio.toggleWidget} />}
        </div>
      </div>
      <StudioFooter studio={counted} isBusy={isBusy} />
    </div>
  )
}
