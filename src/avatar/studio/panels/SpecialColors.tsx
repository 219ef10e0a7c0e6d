import { AfarinPrice } from '@/economy/widgets/AfarinPrice'
import { freePaletteColors } from '../../data/lookItems'
import { ColorSwatchStrip } from '../controls/ColorSwatchStrip'
import type { StudioLook } from '../studioLook'
import { togglePatch } from '../studioRules'

/** What the special colours cost, while the student doesn't own them. */
export function SpecialColorPrice({ studio: { owned, priceOf } }: { studio: StudioLook }) {
  if (owned.has('colors')) return null
  return (
    <>
      رنگ‌های ویژه
      <AfarinPrice price={priceOf('colors')} />
    </>
  )
}

interface PaletteStripProps {
  studio: StudioLook
  label: string
  field: 'outfitColor' | 'bookColor' | 'potColor' | 'mugColor'
  muted?: boolean
}

/** The colours of one thing in the look. */
export function PaletteStrip({ studio, label, field, muted }: PaletteStripProps) {
  const { look, saved, owned, patch } = studio
  return (
    <ColorSwatchStrip
      label={label}
      value={look[field]}
      free={freePaletteColors}
      unlocked={owned.has('colors')}
      muted={muted}
      onChange={color => patch(togglePatch(look, saved, { [field]: color }))}
    />
  )
}
