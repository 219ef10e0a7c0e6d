/*
 * Lists the choices for the figure, from gender and skin to clothes and the photo frame, and turns
 * each tap into a patch on the look. The option lists are constants whose patches
 * `ItemOptionStrip` lays over the look to draw pictures, find items and mark what is chosen.
 * Gender and skin are patched directly, while items and hair colour go through `togglePatch`
 * together with the saved look. The panel's own state is just the gender at mount, which steadies
 * the order of the hairstyles.
 */
import { useState } from 'react'
import { SegmentedControl } from '@/ui/controls/SegmentedControl'
import {
  type AvatarGender,
  type AvatarWear,
  avatarGender,
  avatarHairColors,
  avatarHairNames,
  avatarSkinColors,
  avatarSkinNames,
  wearBaseOutfit,
} from '../../data/avatar'
import { freeHairColors } from '../../data/lookItems'
import { ColorSwatchStrip } from '../controls/ColorSwatchStrip'
import { ItemOptionStrip, type LookOption } from '../controls/ItemOptionStrip'
import type { PictureFraming } from '../controls/OptionPreview'
import { StudioSection } from '../controls/StudioSection'
import type { StudioLook } from '../studioLook'
import { togglePatch } from '../studioRules'
import { PaletteStrip, SpecialColorPrice } from './SpecialColors'

const genders = [
  { value: 'girl', label: 'دختر' },
  { value: 'boy', label: 'پسر' },
] as const

/**
 * Each default must also be among that gender's `hairs`, or switching gender would choose a style
 * that has no card of its own there.
 */
const defaultHair = { girl: 'long', boy: 'short' } as const

/**
 * Both lists are shown in one strip, which uses the labels as React keys, so a label must be
 * unique across the two genders and not just within one.
 */
const hairs: Record<AvatarGender, readonly LookOption[]> = {
  boy: [
    { label: 'کوتاه', patch: { hair: 'short' } },
    { label: 'فرق‌کج', patch: { hair: 'side' } },
    { label: 'سیخ‌سیخی', patch: { hair: 'spiky' } },
    { label: 'فرفری', patch: { hair: 'curls' } },
  ],
  girl: [
    { label: 'بلند', patch: { hair: 'long' } },
    { label: 'چتری', patch: { hair: 'bob' } },
    { label: 'دم‌اسبی', patch: { hair: 'ponytail' } },
    { label: 'گوجه‌ای', patch: { hair: 'bun' } },
  ],
}

/**
 * `outfit` has to stay the first field, because the strip looks up the needed item by the first
 * key of the patch. `wear` then names the garment that is drawn on that base outfit.
 */
const wearing = (label: string, wear: AvatarWear): LookOption => ({
  label,
  patch: { outfit: wearBaseOutfit[wear], wear },
})

/**
 * The plain outfits set `wear` to null on purpose. Patches are laid over the current look, so
 * without it a student in a `tee` who picks the sweater would keep `wear: 'tee'` next to the new
 * outfit.
 */
const garments: readonly LookOption[] = [
  { label: 'پلیور', patch: { outfit: 'sweater', wear: null } },
  wearing('تی‌شرت', 'tee'),
  wearing('راه‌راه', 'striped'),
  { label: 'هودی', patch: { outfit: 'hoodie', wear: null } },
  { label: 'پیراهن', patch: { outfit: 'shirt', wear: null } },
  wearing('یقه‌اسکی', 'turtleneck'),
  wearing('ژاکت بافتنی', 'cardigan'),
  wearing('جلیقه', 'vest'),
  wearing('سویشرت زیپ‌دار', 'jacket'),
]

const glasses: readonly LookOption[] = [
  { label: 'بدون عینک', patch: { glasses: 'none' } },
  { label: 'گرد', patch: { glasses: 'round' } },
  { label: 'چهارگوش', patch: { glasses: 'square' } },
]

/**
 * The choice without headphones is an option of its own with `false`, so the row has a pressed
 * card in either case.
 */
const headphones: readonly LookOption[] = [
  { label: 'بدون هدفون', patch: { headphones: false } },
  { label: 'هدفون', patch: { headphones: true } },
]

const frames: readonly LookOption[] = [
  { label: 'بدون قاب', patch: { frame: 'none' } },
  { label: 'شعله', patch: { frame: 'flame' } },
]

/**
 * Kept outside the component, like the option lists, so that its identity stays the same between
 * renders. The memoised cards compare their props by identity and would all render again for a
 * fresh object.
 */
const portrait: PictureFraming = { framing: 'portrait' }
/**
 * The crop is 92 by 92, a square like the frame in which `OptionPreview` draws it.
 */
const figure: PictureFraming = { framing: 'desk', crop: [50, 30, 92, 92] }

/** Everything about the student's figure. */
export function LookEditorPanel({ studio }: { studio: StudioLook }) {
  // `owned` matters here in two places: `colors` unlocks the special hair colours, and
  // `frame-flame` changes the hint under the frames from how to get one to where it is seen.
  const { look, saved, owned, patch } = studio
  // While the look names no gender, the order of the first moment stays, so that no hair moves away from the finger.
  const [firstGender] = useState(() => avatarGender(look))
  // A gender named in the look wins at once, so choosing one reorders the hairstyles. Joining the
  // lists anew on each render is cheap for the cards, as the option objects inside stay the same.
  const first = look.gender ?? firstGender

  function chooseGender(gender: AvatarGender) {
    // Hair follows the gender just when it is the other one's default. Going from girl to boy with
    // `long` gives `short`, while `curls` stays as it is, since it was picked apart from the
    // default.
    const isOthersDefault = look.hair === defaultHair[gender === 'girl' ? 'boy' : 'girl']
    // Gender and hair go into one patch, so the look never passes through a state with the new
    // gender and the old default hair.
    patch(isOthersDefault ? { gender, hair: defaultHair[gender] } : { gender })
  }

  return (
    <>
      <StudioSection label="دختر یا پسر" aside="همیشه رایگان">
        <SegmentedControl
          tone="brand"
          aria-label="دختر یا پسر"
          segments={genders}
          value={avatarGender(look)}
          onChange={chooseGender}
        />
      </StudioSection>
      <StudioSection label="رنگ پوست" aside="همیشه رایگان">
        <ColorSwatchStrip
          label="رنگ پوست"
          value={look.skin}
          colors={avatarSkinColors}
          names={avatarSkinNames}
          onChange={skin => patch({ skin })}
        />
      </StudioSection>
      <StudioSection label="مو">
        <ItemOptionStrip
          options={first === 'girl' ? [...hairs.girl, ...hairs.boy] : [...hairs.boy, ...hairs.girl]}
          studio={studio}
          framing={figure}
        />
        <ColorSwatchStrip
          label="رنگ مو"
          value={look.hairColor}
          colors={avatarHairColors}
          names={avatarHairNames}
          free={freeHairColors}
          unlocked={owned.has('colors')}
          onChange={hairColor => patch(togglePatch(look, saved, { hairColor }))}
        />
      </StudioSection>
      <StudioSection label="لباس" aside={<SpecialColorPrice studio={studio} />}>
        <ItemOptionStrip options={garments} studio={studio} framing={figure} />
        <PaletteStrip studio={studio} label="رنگ لباس" field="outfitColor" />
      </StudioSection>
      <StudioSection label="عینک">
        <ItemOptionStrip options={glasses} studio={studio} framing={figure} />
      </StudioSection>
      <StudioSection label="هدفون" hint="دورِ گوشیش هم‌رنگِ ماگه.">
        <ItemOptionStrip options={headphones} studio={studio} framing={figure} />
      </StudioSection>
      <StudioSection
        label="قاب عکس"
        hint={
          owned.has('frame-flame')
            ? 'قابت دور عکس پروفایل و همه‌جای دیگه دیده می‌شه.'
            : 'قاب شعله فروشی نیست؛ فقط هدیه می‌گیریش.'
        }
      >
        <ItemOptionStrip options={frames} studio={studio} framing={portrait} />
      </StudioSection>
    </>
  )
}
