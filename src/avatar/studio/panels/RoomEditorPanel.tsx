import { SegmentedControl } from '@/ui/controls/SegmentedControl'
import type { AvatarConfig } from '../../data/avatar'
import type { Bounds } from '../../scene/ScenePart'
import { ItemOptionStrip, type LookOption } from '../controls/ItemOptionStrip'
import type { PictureFraming } from '../controls/OptionPreview'
import { StudioSection } from '../controls/StudioSection'
import type { StudioLook } from '../studioLook'
import { PaletteStrip, SpecialColorPrice } from './SpecialColors'

const view = (label: string, background: AvatarConfig['background']): LookOption => ({
  label,
  patch: { window: true, background },
})

const windows: readonly LookOption[] = [
  { label: 'دیوار ساده', patch: { window: false } },
  view('شب مهتابی', 'night'),
  view('صبح روشن', 'dawn'),
  view('جنگل', 'forest'),
  view('دریا', 'ocean'),
  view('کتابخونه', 'library'),
]

const desks: readonly LookOption[] = [
  { label: 'چوب روشن', patch: { desk: 'wood' } },
  { label: 'گردویی', patch: { desk: 'walnut' } },
  { label: 'سفید', patch: { desk: 'white' } },
  { label: 'یاسی', patch: { desk: 'lavender' } },
]

const books: readonly LookOption[] = [
  { label: 'کتاب باز', patch: { book: 'open' } },
  { label: 'چند کتاب', patch: { book: 'stack' } },
  { label: 'دفتر و مداد', patch: { book: 'notebook' } },
]

const lamps: readonly LookOption[] = [
  { label: 'بدون چراغ', patch: { lamp: false } },
  { label: 'چراغ مطالعه', patch: { lamp: true } },
]

const plants: readonly LookOption[] = [
  { label: 'بدون گیاه', patch: { plant: 'none' } },
  { label: 'برگ‌انجیری', patch: { plant: 'monstera' } },
  { label: 'کاکتوس', patch: { plant: 'cactus' } },
  { label: 'گلدون گل', patch: { plant: 'flowers' } },
]

const mugs: readonly LookOption[] = [
  { label: 'بدون ماگ', patch: { mug: false } },
  { label: 'ماگ داغ', patch: { mug: true } },
]

const shelves: readonly LookOption[] = [
  { label: 'بدون قفسه', patch: { shelf: false } },
  { label: 'قفسه و کتاب', patch: { shelf: true } },
]

const motions = [
  { value: 'lively', label: 'زنده' },
  { value: 'calm', label: 'آروم' },
  { value: 'off', label: 'بی‌حرکت' },
] as const

const atDesk = (...crop: Bounds): PictureFraming => ({ framing: 'desk', crop })

/** The part of the scene in which each choice is seen. */
const pictures = {
  window: atDesk(126, 2, 104, 104),
  desk: atDesk(4, 124, 76, 76),
  book: atDesk(66, 106, 76, 76),
  lamp: atDesk(12, 86, 64, 64),
  plant: atDesk(172, 110, 68, 80),
  mug: atDesk(130, 104, 44, 44),
  shelf: { framing: 'room', crop: [250, 14, 70, 70] },
} satisfies Record<string, PictureFraming>

/** The window, the desk and what stands on it, and how much the scene moves. */
export function RoomEditorPanel({ studio }: { studio: StudioLook }) {
  const { look, patch } = studio
  const colorPrice = <SpecialColorPrice studio={studio} />
  return (
    <>
      <StudioSection label="پنجره" hint="اتاق‌ها اول یه دیوار ساده‌ان؛ هر منظره یه پنجره‌ست.">
        <ItemOptionStrip options={windows} studio={studio} framing={pictures.window} />
      </StudioSection>
      <StudioSection label="میز">
        <ItemOptionStrip options={desks} studio={studio} framing={pictures.desk} />
      </StudioSection>
      <StudioSection label="روی میز" aside={colorPrice}>
        <ItemOptionStrip options={books} studio={studio} framing={pictures.book} />
        <PaletteStrip studio={studio} label="رنگ کتاب‌ها" field="bookColor" />
      </StudioSection>
      <StudioSection label="چراغ و گیاه" aside={colorPrice}>
        <ItemOptionStrip options={lamps} studio={studio} framing={pictures.lamp} />
        <ItemOptionStrip options={plants} studio={studio} framing={pictures.plant} />
        <PaletteStrip
          studio={studio}
          label="رنگ چراغ و گلدون"
          field="potColor"
          muted={!look.lamp && look.plant === 'none'}
        />
      </StudioSection>
      <StudioSection label="ماگ و قفسه" hint="قفسه با کتاب‌هات تو اتاقِ پروفایلت می‌شینه؛ ماگ هم رو میز، هم رو قفسه.">
        <ItemOptionStrip options={mugs} studio={studio} framing={pictures.mug} />
        <PaletteStrip studio={studio} label="رنگ ماگ" field="mugColor" muted={!look.mug && !look.headphones} />
        <ItemOptionStrip options={shelves} studio={studio} framing={pictures.shelf} />
      </StudioSection>
      <StudioSection
        label="جانِ صحنه"
        aside="همیشه رایگان"
        hint="پلک‌زدن، بخار ماگ، تکون برگ‌ها و آسمون پشت پنجره. اگه «کاهش حرکت» سیستمت روشن باشه، همه‌چی آروم می‌مونه."
      >
        <SegmentedControl
          tone="brand"
          aria-label="جانِ صحنه"
          segments={motions}
          value={look.motion}
          onChange={motion => patch({ motion })}
        />
      </StudioSection>
    </>
  )
}
