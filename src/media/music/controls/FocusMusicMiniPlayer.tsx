import { useEffect, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { LateMusicSheet } from '../sheet/LateMusicSheet'
import { ensureFocusMusic, toggleMusic, useFocusMusic } from '../store/musicStore'
import { useCurrentTrack, usePlayableTracks } from '../store/playableTracks'
import { moodStyles } from '../tracks/moodStyles'
import { useFavoriteTrack } from '../tracks/trackQueries'
import { cleanTrackTitle } from '../tracks/trackTexts'
import { FavoriteToggle } from './FavoriteToggle'
import { MusicPlayButton } from './MusicPlayButton'
import { preloadTrackCovers, TrackCover } from './TrackCover'
import { TrackMetaLine } from './TrackMetaLine'

const podcastDraft = 'برام یه پادکست بساز '

/** The card on the study screen that plays music and opens the music sheet. */
export function FocusMusicMiniPlayer({ onAskDraft }: { onAskDraft?: (text: string) => void }) {
  useEffect(ensureFocusMusic, [])
  const { tracks, locked } = usePlayableTracks()
  const current = useCurrentTrack()
  const playing = useFocusMusic(music => music.playing)
  const { mutate: markFavorite } = useFavoriteTrack()
  const [isOpen, setOpen] = useState(false)

  const shown = current ?? tracks[0]
  return (
    <>
      {shown && (
        <div
          className="flex items-center gap-1.5 rounded-vm-xl bg-surf p-2.5 shadow-vm-card"
          style={{ backgroundImage: `linear-gradient(110deg, ${moodStyles[shown.mood].quiet}, var(--vm-surf) 62%)` }}
        >
          <button
            type="button"
            aria-label="پخش‌کنندهٔ موسیقی"
            aria-haspopup="dialog"
            onPointerDown={() => preloadTrackCovers(tracks, locked)}
            onClick={() => setOpen(true)}
            className="press-98 flex min-w-0 flex-1 items-center gap-3 rounded-vm-lg text-start"
          >
            <TrackCover track={shown} size={48} />
            <span className="min-w-0 flex-1">
              <span className="block truncate font-extrabold text-[14px] text-ink">
                {current ? cleanTrackTitle(current.title) : 'موسیقی تمرکز'}
              </span>
              {current ? (
                <TrackMetaLine track={current} playing={playing} />
              ) : (
                <span className="block truncate text-[11.5px] text-faint">
                  {`${toPersianDigits(tracks.length)} آهنگ آروم و بی‌کلام`}
                </span>
              )}
            </span>
          </button>
          {current && (
            <FavoriteToggle
              on={current.favorite}
              size={19}
              onToggle={() => markFavorite({ trackId: current.id, favorite: !current.favorite })}
            />
          )}
          <MusicPlayButton label={{ play: 'پخش موسیقی', pause: 'توقف موسیقی' }} onClick={() => toggleMusic(tracks)} />
        </div>
      )}
      {/* It stays open when the network is lost and nothing can be played. */}
      <LateMusicSheet
        open={isOpen}
        onClose={() => setOpen(false)}
        onAskPodcast={onAskDraft && (() => onAskDraft(podcastDraft))}
      />
    </>
  )
}
