import { Icon } from '@/ui/icons/Icon'
import { podcastTone } from '../data/podcastTexts'
import css from './podcastCover.module.css'

/** The picture of a podcast. While it is made or plays, four bars dance in it. */
export const PodcastCover = ({ id, live = false }: { id: string; live?: boolean }) => (
  <span aria-hidden data-tone={podcastTone(id)} data-live={live || undefined} className={css.cover}>
    <Icon name="headphones" size={26} className={css.glyph} />
    {live && (
      <span className={css.bars}>
        <i />
        <i />
        <i />
        <i />
      </span>
    )}
  </span>
)
