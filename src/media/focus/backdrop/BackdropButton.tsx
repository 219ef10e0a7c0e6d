/*
 * Joins the choice of a focus backdrop to the sheet in which it is made. Whether the sheet is
 * open, and which video is on trial, is kept in a store outside the component; a tap, the
 * automatic first opening and the sheet's closing all go through it. The picture in the circle is
 * looked up in the list of videos by id. With no videos and no choice the button is left out, but
 * the sheet is still rendered.
 */
import { useEffect, useState } from 'react'
import { lateComponent } from '@/core/launch/lateComponent'
import { useSheetWhenFree } from '@/notices/useSheetWhenFree'
import { useScreenActive } from '@/ui/env/screenActive'
import { Icon } from '@/ui/icons/Icon'
import { preloadImages } from '@/ui/media/decodedImages'
import { stableSignedUrl } from '@/ui/media/signedUrl'
import { mergeClassNames } from '@/ui/mergeClassNames'
import {
  activeTrialVideoId,
  closeBackdropSheet,
  endVideoTrial,
  openBackdropSheet,
  useBackdropSheetState,
} from '../videos/backdropSheetState'
import { useBackdropVideos } from '../videos/backdropVideos'
import { markFocusVideoAsked, useFocusVideoChoice } from '../videos/videoChoice'
import css from './backdropButton.module.css'

const BackdropSheet = lateComponent(() => import('../sheet/BackdropSheet').then(file => file.BackdropSheet), {
  when: 'idle',
})

const introDelayMs = 900

/** Shows the backdrop in a small circle, and opens the sheet in which it is chosen. */
export function BackdropButton({ className }: { className?: string }) {
  const { videos, offline } = useBackdropVideos()
  const { videoId, asked } = useFocusVideoChoice()
  const { open, intro, trial } = useBackdropSheetState()
  const isActive = useScreenActive()
  // Serves as the key of the glint, so each tap mounts a new element. At 0 there is none.
  const [taps, setTaps] = useState(0)
  // Holds the address rather than a flag, so that a different poster still gets its chance after
  // one has failed.
  const [failedPoster, setFailedPoster] = useState<string | null>(null)

  // Offers the sheet unasked, as long as the student hasn't been asked, there are videos to choose
  // from, and the screen is online and active.
  useSheetWhenFree({
    isWaiting: !asked && videos.length > 0 && !offline && isActive,
    // Until its code is there the sheet isn't open, and another one would come as well.
    find: BackdropSheet.loadAhead,
    // Marking comes with the opening, so closing the sheet without a choice still counts as having
    // been asked.
    show() {
      markFocusVideoAsked()
      openBackdropSheet({ intro: true })
    },
    firstWaitMs: introDelayMs,
  })

  // Does its work only on unmount. The trial and the open sheet live in the store and would
  // otherwise outlast this button.
  useEffect(
    () => () => {
      endVideoTrial()
      closeBackdropSheet()
    },
    [],
  )

  // A video on trial goes before the chosen one, in the picture as well as in the colour of the
  // ring.
  const triedId = activeTrialVideoId(trial)
  // Undefined if nothing is chosen or the id isn't in the list; the label then falls back to its
  // default name and no poster is drawn.
  const shown = videos.find(({ id }) => id === (triedId ?? videoId))
  const poster = shown?.poster_url ? stableSignedUrl(shown.poster_url) : null
  return (
    <>
      {(videos.length > 0 || videoId !== null) && (
        <button
          type="button"
          aria-haspopup="dialog"
          aria-label={`پس‌زمینهٔ تمرکز: ${shown?.title ?? 'شفق'}`}
          onPointerDown={() => preloadImages(videos.slice(0, 8).map(video => video.poster_url))}
          onClick={() => {
            setTaps(taps + 1)
            openBackdropSheet()
          }}
          className={mergeClassNames('press-96 relative size-12 shrink-0 rounded-full', className)}
        >
          <span className={mergeClassNames(css.circle, 'absolute inset-1 overflow-hidden rounded-full')}>
            {poster && poster !== failedPoster && (
              <img
                src={poster}
                alt=""
                className="absolute inset-0 size-full object-cover"
                onError={() => setFailedPoster(poster)}
              />
            )}
            {taps > 0 && <span key={taps} className={css.glint} />}
          </span>
          <span
            className={mergeClassNames(
              'absolute inset-1 rounded-full transition-shadow duration-200',
              triedId
                ? 'inset-ring-2 inset-ring-[#ffc24d]'
                : videoId
                  ? 'inset-ring-2 inset-ring-[#b8f03c]'
                  : 'inset-ring inset-ring-white/22',
            )}
          />
          <span className="absolute end-0 bottom-0 grid size-5 place-items-center rounded-full bg-[#10151c] text-[#f4f3ee] ring-1 ring-white/14">
            <Icon name="scene" size={12} strokeWidth={2.2} />
          </span>
        </button>
      )}
      <BackdropSheet open={open} intro={intro} onClose={closeBackdropSheet} />
    </>
  )
}
