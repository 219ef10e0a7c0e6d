/*
 * Lists the whole icon set in two grids. Names are read from the art maps themselves, so an icon
 * added to a map appears here without a change.
 */
import { Icon } from '@/ui/icons/Icon'
import { type IconName, iconArt } from '@/ui/icons/iconArt'
import { KindIcon } from '@/ui/icons/KindIcon'
import { type KindName, kindArt } from '@/ui/icons/kindArt'
import { Sample } from './Sample'

const cell = 'flex flex-col items-center gap-1.5 rounded-vm-sm py-2.5 text-[10px] text-faint'
/**
 * Taken in turn by index modulo the length: with five colors, the sixth icon (index 5) gets the
 * first color again.
 */
const colors = ['var(--vm-brand-mark)', 'var(--vm-info)', 'var(--vm-ember)', 'var(--vm-violet)', 'var(--vm-gold)']

export function Icons() {
  // Object.keys returns plain strings, so the names are cast back to the types that the icon
  // components ask for.
  return (
    <>
      <Sample name="Icon" className="grid grid-cols-[repeat(auto-fill,minmax(64px,1fr))] gap-1">
        {Object.keys(iconArt).map(name => (
          <span key={name} className={cell}>
            <Icon name={name as IconName} size={22} className="text-ink" />
            <span dir="ltr">{name}</span>
          </span>
        ))}
      </Sample>
      <Sample name="KindIcon" className="grid grid-cols-[repeat(auto-fill,minmax(64px,1fr))] gap-1">
        {Object.keys(kindArt).map((name, index) => (
          <span key={name} className={cell}>
            <KindIcon name={name as KindName} size={32} color={colors[index % colors.length]!} />
            <span dir="ltr">{name}</span>
          </span>
        ))}
      </Sample>
    </>
  )
}
