/*
 * Draws one chip per host in a fixed order and marks the one that equals `speaking`; for null no
 * chip carries the mark, since `|| undefined` drops the attribute.
 */
import type { PodcastHost } from '../data/podcastRecords'
import css from './player.module.css'

const hosts: PodcastHost[] = ['host1', 'host2']

/** Shows which of the two hosts is speaking. */
export const SpeakerChips = ({ speaking }: { speaking: PodcastHost | null }) => (
  <div aria-hidden className="flex gap-1.5 justify-self-end">
    {hosts.map(host => (
      <span key={host} data-host={host} data-speaking={speaking === host || undefined} className={css.chip}>
        <i />
        <i />
        <i />
      </span>
    ))}
  </div>
)
