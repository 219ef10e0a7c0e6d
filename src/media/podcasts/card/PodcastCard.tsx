/*
 * Follows one podcast by its id and shows the body that fits its status: progress, player or
 * failure. The record comes from usePodcastRecord, and a text stands in while there is none.
 * ReadyPodcast reports whether it plays, and the card hands that to the head, where it changes the
 * cover and the note. Apart from this, the card tells the watch store when it comes into view and
 * when it leaves.
 */
import { useEffect, useRef, useState } from 'react'
import { describeError } from '@/core/api/apiError'
import { joinParts } from '@/core/format/lines'
import { watchVisibility } from '@/ui/activity/visibility'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { isMakingStatus } from '../data/makingProgress'
import { podcastResumePosition, usePodcastPlaybackStore } from '../data/playbackStore'
import { isPodcastGone } from '../data/podcastQueries'
import { type Podcast, podcastTitle } from '../data/podcastRecords'
import { formatPodcastClock, formatPodcastLength } from '../data/podcastTexts'
import { setPodcastCardVisible } from '../data/watchStore'
import { FailedPodcast } from './FailedPodcast'
import { MakingProgress } from './MakingProgress'
import { PodcastCover } from './PodcastCover'
import { ReadyPodcast } from './ReadyPodcast'
import { usePodcastRecord } from './usePodcastRecord'

interface PodcastCardProps {
  id: string
  /** What is already known of the podcast. It is shown until the server answers. */
  initial?: Podcast
  /** Without a frame, for a sheet. */
  flat?: boolean
  /**
   * Offers deletion for a ready or a failed podcast. While it is being made there is no such
   * button.
   */
  deletable?: boolean
  /** Called when there is too little velmor to make the podcast again. */
  onVelmorOut?: () => void
}

/** One podcast of the student's: its making, its player with the transcript, or why it failed. */
export function PodcastCard({ id, initial, flat = false, deletable = false, onVelmorOut }: PodcastCardProps) {
  // The article is rendered with or without a record, so the ref is filled by the time the effect
  // reads it.
  const frame = useRef<HTMLElement>(null)
  const { podcast, error } = usePodcastRecord(id, initial)
  const [playing, setPlaying] = useState(false)

  useEffect(() => {
    // Holds what was last reported for this id. A repeated value is dropped, so each true is
    // followed by a single false, and a card that was never in view reports nothing when it goes.
    let isShown = false
    const show = (visible: boolean) => {
      if (visible !== isShown) setPodcastCardVisible(id, visible)
      isShown = visible
    }
    const stop = watchVisibility(frame.current!, show)
    return () => {
      // Watching ends before the last report. When the id changes, this also takes back the old id
      // before the new one is watched.
      stop()
      show(false)
    }
  }, [id])

  return (
    <article
      ref={frame}
      dir="rtl"
      aria-label={podcast && podcastTitle(podcast)}
      className={mergeClassNames(
        'flex flex-col gap-4',
        !flat && 'rounded-vm-xl bg-surf p-4 shadow-vm-card inset-ring inset-ring-line',
      )}
    >
      {podcast ? (
        <>
          <PodcastHead podcast={podcast} playing={playing} />
          {isMakingStatus(podcast.status) && <MakingProgress podcast={podcast} />}
          {podcast.status === 'ready' && (
            <ReadyPodcast podcast={podcast} deletable={deletable} onPlaying={setPlaying} />
          )}
          {podcast.status === 'failed' && (
            <FailedPodcast podcast={podcast} deletable={deletable} onVelmorOut={onVelmorOut} />
          )}
        </>
      ) : (
        <p role="status" className="py-4 text-center text-[13px] text-mut">
          {missingText(error)}
        </p>
      )}
    </article>
  )
}

/**
 * Without a record and without an error, the first answer is still awaited. A deleted podcast gets
 * its own text, since usePodcastRecord then withholds even the initial record.
 */
function missingText(error: Error | null) {
  if (!error) return 'در حال باز کردن پادکست…'
  return isPodcastGone(error) ? 'این پادکست پیدا نشد.' : describeError(error)
}

function PodcastHead({ podcast, playing }: { podcast: Podcast; playing: boolean }) {
  const { id, status, style_label, duration_ms, target_seconds, music, chapter_label, goftar_label } = podcast
  const resume = usePodcastPlaybackStore(playback => podcastResumePosition(id, playback))
  const isFinished = usePodcastPlaybackStore(playback => playback.finished[id] === true)
  const isMaking = isMakingStatus(status)
  // Making comes first, then the place to resume from, then the mark of a finished podcast. A
  // resume position of 65 seconds is formatted from 65000 ms. While it plays that position is left
  // out, but a finished podcast keeps its mark.
  const note = isMaking
    ? 'در حال ساخت'
    : (resume > 0 && !playing && `ادامه از ${formatPodcastClock(resume * 1000)}`) || (isFinished && 'شنیده‌شده')
  // The real length needs a ready podcast with a duration above zero. Otherwise the target is
  // shown, marked as approximate.
  const length =
    status === 'ready' && duration_ms ? formatPodcastClock(duration_ms) : `حدود ${formatPodcastLength(target_seconds)}`
  const place = joinParts([chapter_label, goftar_label], ' › ')
  return (
    <header className="flex gap-3">
      <PodcastCover id={id} live={isMaking || playing} />
      <div className="min-w-0 flex-1">
        <p className="truncate font-extrabold text-[11px] text-violet">{joinParts(['پادکست dazo', note], ' • ')}</p>
        <h3 className="mt-0.5 line-clamp-2 font-black text-[15px] text-ink leading-snug">{podcastTitle(podcast)}</h3>
        <p className="mt-1 text-[12px] text-mut">{joinParts([style_label, length, music && 'با موسیقی'])}</p>
        {place && (
          <p className="mt-0.5 flex items-center gap-1 text-[11.5px] text-faint">
            <Icon name="book" size={13} className="shrink-0" />
            <span className="truncate">{place}</span>
          </p>
        )}
      </div>
    </header>
  )
}
