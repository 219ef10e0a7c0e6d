/*
 * Draws a row that shows the music's volume and changes it. The store holds the volume as a share
 * from 0 to 1 while the slider counts in percent, so it is multiplied by 100 on the way in and
 * divided by 100 on the way out.
 */
import { toPersianDigits } from '@/core/format/persian'
import { Slider } from '@/ui/controls/Slider'
import { Icon } from '@/ui/icons/Icon'
import { setMusicVolume, toggleMusicMute, useFocusMusic } from '../store/musicStore'

export function VolumeRow() {
  const volume = useFocusMusic(music => music.volume)
  const percent = Math.round(volume * 100)
  // Goes by the exact volume, so at 0.004 the slider shows 0 while the row doesn't count as muted.
  const isMuted = volume === 0
  return (
    <div dir="ltr" className="flex items-center gap-1">
      <button
        type="button"
        aria-label={isMuted ? 'صدا' : 'بی‌صدا'}
        onClick={toggleMusicMute}
        className={`press-92 grid size-10 shrink-0 place-items-center rounded-full ${isMuted ? 'text-ink' : 'text-faint'}`}
      >
        <Icon name={isMuted ? 'volumeoff' : 'volumelow'} size={19} />
      </button>
      <div className="min-w-0 flex-1">
        <Slider
          dir="ltr"
          min={0}
          max={100}
          value={percent}
          label="بلندی صدا"
          valueText={`${toPersianDigits(percent)}٪`}
          onChange={value => setMusicVolume(value / 100)}
        />
      </div>
      <span className="grid size-10 shrink-0 place-items-center text-faint">
        <Icon name="volume" size={19} />
      </span>
    </div>
  )
}
