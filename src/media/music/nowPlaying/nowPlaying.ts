/*
 * Decides what a press on play does: with a current track it toggles the music, without one it
 * starts the queue.
 */
import { startMusicQueue, toggleMusic } from '../store/musicStore'
import type { FocusTrack } from '../tracks/trackRecords'

export interface NowPlayingProps {
  current: FocusTrack | null
  /** What plays if nothing does yet. */
  queue: FocusTrack[]
}

export const noTrackText = 'یه آهنگ انتخاب کن'

export const playOrPause = ({ current, queue }: NowPlayingProps) =>
  current ? toggleMusic(queue) : startMusicQueue(queue)
