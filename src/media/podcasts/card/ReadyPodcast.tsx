/*
 * Joins the player of a finished podcast to its transcript and notes. The player reports its time,
 * activeLineAt turns that into a line index, and the index marks the transcript line and names the
 * speaker for the player. In the other direction, a tapped line reaches the player through its
 * handle. Without an audio link a text replaces the player, while the panels still work.
 */
import { useQueryClient } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { renewPodcastLink } from '../data/podcastQueries'
import type { Podcast, PodcastLine } from '../data/podcastRecords'
import { lostSoundText, PodcastPlayer, type PodcastPlayerHandle } from '../player/PodcastPlayer'
import { DeletePodcastButton } from './DeletePodcastButton'
import { PodcastNotesPanel } from './PodcastNotesPanel'
import { TranscriptLines } from './TranscriptLines'

interface ReadyPodcastProps {
  podcast: Podcast
  deletable: boolean
  onPlaying: (playing: boolean) => void
}

/** Returns the index of the line that is heard at the position, or -1. */
export const activeLineAt = (lines: readonly PodcastLine[], seconds: number) =>
  seconds > 0 ? lines.findLastIndex(({ start_ms }) => start_ms !== null && start_ms <= Math.round(seconds * 1000)) : -1

/** The player, with the transcript and the notes below it. */
export function ReadyPodcast({ podcast, deletable, onPlaying }: ReadyPodcastProps) {
  const { id, lines, notes, sources } = podcast
  const client = useQueryClient()
  // Stays null when there is no audio link, and a tap on a transcript line then does nothing.
  const player = useRef<PodcastPlayerHandle>(null)
  // At -1 no line matches, so the player gets null as its speaker and the transcript dims nothing.
  const [active, setActive] = useState(-1)
  const [panel, setPanel] = useState<'text' | 'notes' | null>(null)
  // One state for both panels keeps at most one open. With the text open, its own button gives
  // null and closes it, while the notes button swaps the panels.
  const toggle = (wanted: 'text' | 'notes') => () => setPanel(panel === wanted ? null : wanted)
  // Sources alone are enough, because the notes panel can list their pages without any notes.
  const hasNotes = notes !== null || sources.length > 0

  return (
    <>
      {podcast.audio_url ? (
        <PodcastPlayer
          key={id}
          podcast={podcast}
          speaking={lines[active]?.speaker ?? null}
          handle={player}
          onTime={seconds => setActive(activeLineAt(lines, seconds))}
          onPlaying={onPlaying}
          onExpired={() => renewPodcastLink(client, id)}
        />
      ) : (
        <p className="text-[12.5px] text-mut leading-relaxed">{lostSoundText}</p>
      )}
      {(lines.length > 0 || hasNotes || deletable) && (
        <div className="-my-1 flex items-center gap-2">
          {lines.length > 0 && (
            <PanelButton icon="doc" label="متن" isOpen={panel === 'text'} onClick={toggle('text')} />
          )}
          {hasNotes && (
            <PanelButton icon="bulb" label="نکته‌ها و سؤال" isOpen={panel === 'notes'} onClick={toggle('notes')} />
          )}
          {deletable && <DeletePodcastButton id={id} />}
        </div>
      )}
      {panel === 'text' && (
        <TranscriptLines lines={lines} active={active} onPlayFrom={seconds => player.current?.playFrom(seconds)} />
      )}
      {panel === 'notes' && <PodcastNotesPanel notes={notes} sources={sources} />}
    </>
  )
}

interface PanelButtonProps {
  icon: IconName
  label: string
  isOpen: boolean
  onClick: () => void
}

/**
 * The open state is given twice, by colour for the eye and by aria-expanded for screen readers.
 */
const PanelButton = ({ icon, label, isOpen, onClick }: PanelButtonProps) => (
  <Button
    size="sm"
    variant="secondary"
    aria-expanded={isOpen}
    icon={<Icon name={icon} size={16} />}
    onClick={onClick}
    className={isOpen ? 'text-violet inset-ring-violet/50' : undefined}
  >
    {label}
  </Button>
)
