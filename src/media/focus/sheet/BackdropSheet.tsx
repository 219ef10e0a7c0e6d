import { memo, useEffect, useRef } from 'react'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { useBackdropSheetState } from '../videos/backdropSheetState'
import { type BackdropVideoList, useBackdropVideos } from '../videos/backdropVideos'
import { type FocusVideo, isFocusVideoLocked } from '../videos/videoRecords'
import { BackdropGrid } from './BackdropGrid'
import { BackdropVideoDetail } from './BackdropVideoDetail'

/** Long enough to see the new mark on the tile. */
const closeDelayMs = 450

interface BackdropSheetProps {
  open: boolean
  /** The sheet has opened by itself. */
  intro: boolean
  onClose: () => void
}

export function BackdropSheet({ open, intro, onClose }: BackdropSheetProps) {
  const list = useBackdropVideos()
  const asking = useBackdropSheetState(sheet => sheet.asking)
  const asked = list.videos.find(video => video.id === asking && isFocusVideoLocked(video))
  return (
    <StudyDrawer open={open} onOpenChange={next => !next && onClose()} title="پس‌زمینهٔ تمرکز" layer={140}>
      <Backdrops open={open} intro={intro} list={list} asked={asked} onClose={onClose} />
    </StudyDrawer>
  )
}

interface BackdropsProps extends BackdropSheetProps {
  list: BackdropVideoList
  /** The locked video whose details are shown. */
  asked: FocusVideo | undefined
}

// While the sheet closes it keeps what it showed: a video that was just bought is no longer locked.
const Backdrops = memo(
  function Backdrops({ intro, list, asked, onClose }: BackdropsProps) {
    const closing = useRef<ReturnType<typeof setTimeout>>(undefined)
    useEffect(() => () => clearTimeout(closing.current), [])

    function closeSoon() {
      clearTimeout(closing.current)
      closing.current = setTimeout(onClose, closeDelayMs)
    }

    return (
      <>
        <SheetHeader
          title="پس‌زمینهٔ تمرکز"
          subtitle={
            intro ? 'یه پس‌زمینه برای تمرکزت انتخاب کن؛ بعداً از دکمهٔ کنار موسیقی عوضش کن.' : 'ویدیوی بی‌صدا، پشت ساعتت'
          }
          onClose={onClose}
        />
        <ScrollColumn>
          {asked ? (
            <BackdropVideoDetail key={asked.id} video={asked} onClose={onClose} />
          ) : (
            <BackdropGrid list={list} onPicked={closeSoon} />
          )}
        </ScrollColumn>
      </>
    )
  },
  (_, next) => !next.open,
)
