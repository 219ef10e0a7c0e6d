import type { BookRecord } from '@/core/nav/bookRecord'
import { Icon } from '@/ui/icons/Icon'
import { type IconName, iconArt } from '@/ui/icons/iconArt'
import type { Announcement } from './announcement'
import { NewsBookStack } from './NewsBookStack'
import css from './newsSheet.module.css'

interface NewsArtProps {
  item: Announcement
  books: BookRecord[]
}

export function NewsArt({ item, books }: NewsArtProps) {
  if (item.media === 'image' && item.image_url) return <img src={item.image_url} alt="" className={css.picture} />
  return (
    <div className={css.art}>
      <span className={css.glow} />
      <NewsSparks />
      <span className={css.shadow} />
      <div className={css.risen}>
        <div className={css.floating}>
          {books.length > 0 ? (
            <NewsBookStack books={books} />
          ) : (
            <span className={css.tile}>
              <Icon name={artIcon(item)} size={38} strokeWidth={2.1} />
            </span>
          )}
        </div>
      </div>
    </div>
  )
}

function artIcon({ media, icon }: Announcement): IconName {
  if (media === 'book') return 'book'
  return Object.hasOwn(iconArt, icon) ? (icon as IconName) : 'sparkle'
}

const sparks = [
  { size: 7, left: '18%', top: '24%', delaySeconds: 0 },
  { size: 5, left: '78%', top: '20%', delaySeconds: 1.1 },
  { size: 6, left: '72%', top: '72%', delaySeconds: 2.2 },
  { size: 4, left: '24%', top: '70%', delaySeconds: 0.6 },
]

const NewsSparks = () =>
  sparks.map(({ size, left, top, delaySeconds }) => (
    // The negative delay starts each dot at a different point of its animation.
    <i
      key={left}
      className={css.spark}
      style={{ width: size, height: size, left, top, animationDelay: `-${delaySeconds}s` }}
    />
  ))
