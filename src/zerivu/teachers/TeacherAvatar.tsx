import { Icon } from '@/ui/icons/Icon'
import { personaOf } from './personas'

interface TeacherAvatarProps {
  id: string
  /** Edge length in px. */
  size: number
  crop?: 'bust' | 'face'
}

/** A teacher's picture. Its name always stands beside it, so screen readers pass over the picture. */
export function TeacherAvatar({ id, size, crop = 'bust' }: TeacherAvatarProps) {
  const isFace = crop === 'face'
  const { icon, tone, portrait, face } = personaOf(id)
  const picture = isFace ? face : portrait
  return (
    <span aria-hidden className="relative grid shrink-0 place-items-center" style={{ width: size, height: size }}>
      {(isFace || !picture) && (
        <span
          className="absolute inset-0 rounded-full"
          style={{ background: `radial-gradient(circle at 35% 20%, rgb(${tone} / 42%), rgb(${tone} / 20%))` }}
        />
      )}
      {picture ? (
        <img
          src={picture}
          alt=""
          draggable={false}
          decoding="async"
          className={isFace ? 'absolute inset-0 size-full rounded-full' : 'absolute bottom-0 size-[112%] max-w-none'}
        />
      ) : (
        <span className="relative" style={{ color: `rgb(${tone})` }}>
          <Icon name={icon} size={size < 30 ? 14 : size < 44 ? 18 : 19} />
        </span>
      )}
    </span>
  )
}
