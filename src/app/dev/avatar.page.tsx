/*
 * Draws the avatar figure and its room as labelled rows of samples for checking by eye. The
 * samples are partial configs that look() completes from defaultAvatar before they reach the scene
 * components. Portrait and Desk do this for still samples and switch animation off. Alive keeps
 * its own state and redraws an animated scene and portrait as its three controls change.
 */
import { type ReactNode, useState } from 'react'
import {
  type AvatarConfig,
  avatarDeskColors,
  avatarHairColors,
  avatarHairs,
  avatarOutfits,
  avatarPaletteColors,
  avatarSkinColors,
  avatarWears,
  defaultAvatar,
  wearBaseOutfit,
} from '@/avatar/data/avatar'
import { AvatarPortrait } from '@/avatar/scene/AvatarPortrait'
import { FramedAvatarScene } from '@/avatar/scene/FramedAvatarScene'
import { FloorLamp } from '@/avatar/scene/room/FloorLamp'
import { WallShelf } from '@/avatar/scene/room/WallShelf'
import { SegmentedControl } from '@/ui/controls/SegmentedControl'

const views = ['night', 'dawn', 'forest', 'ocean', 'library'] as const
/**
 * Object.keys is typed as string[], so the cast restores the desk names. The colours row indexes
 * this list with color % 4.
 */
const desks = Object.keys(avatarDeskColors) as AvatarConfig['desk'][]
const plants = ['monstera', 'cactus', 'flowers', 'none'] as const
const books = ['open', 'stack', 'notebook'] as const
const activities = ['focus', 'break', 'paused'] as const
const motions = ['lively', 'calm', 'off'] as const

/**
 * Spread into samples that should show a full room. Fields written after the spread win, which is
 * how the colours row turns the window off again.
 */
const furnished: Partial<AvatarConfig> = { window: true, mug: true, shelf: true, lamp: true, plant: 'monstera' }
/**
 * Later keys win, so changes override the defaults. A key present with the value undefined would
 * also replace its default, so leave a field out to keep it.
 */
const look = (changes: Partial<AvatarConfig>): AvatarConfig => ({ ...defaultAvatar, ...changes })

/**
 * Plain outfits come first, then each wear together with the outfit that wearBaseOutfit names for
 * it. The position in this joined list serves as React key and picks hair and colour.
 */
const garments: Partial<AvatarConfig>[] = [
  ...avatarOutfits.map(outfit => ({ outfit })),
  ...avatarWears.map(wear => ({ wear, outfit: wearBaseOutfit[wear] })),
]

/** The figure and its room in every look, in the sizes in which they are used. */
export default function AvatarPage() {
  // Remainders walk the option lists at different speeds so that neighbouring samples differ. In
  // the colours row, color 5 gives wear 5, desk 1, the cactus (5 % 4 = 1) and the notebook (5 % 3
  // = 2). In the glasses row, index 2 gets square glasses with headphones, index 3 round ones with
  // headphones.
  return (
    <div dir="ltr" className="flex flex-col gap-8 bg-bg p-4 text-ink">
      <Alive />
      <Row name="hairs">
        {avatarHairs.map((hair, i) => (
          <Portrait key={hair} look={{ hair, hairColor: i % 6, skin: i % 6, outfitColor: i }} />
        ))}
      </Row>
      <Row name="garments">
        {garments.map((garment, i) => (
          <Desk key={i} look={{ ...garment, hair: avatarHairs[i % 8], outfitColor: i % 8 }} />
        ))}
      </Row>
      <Row name="views">
        {views.map((background, i) => (
          <Desk key={background} look={{ ...furnished, background, hair: avatarHairs[i + 1], outfitColor: i }} wide />
        ))}
      </Row>
      <Row name="tones">
        {avatarSkinColors.map((_, skin) =>
          avatarHairColors.map((_, hairColor) => (
            <Portrait
              key={`${skin} ${hairColor}`}
              size={82}
              look={{ skin, hairColor, hair: avatarHairs[hairColor + 1] }}
            />
          )),
        )}
      </Row>
      <Row name="colours">
        {avatarPaletteColors.map((_, color) => (
          <Desk
            key={color}
            look={{
              ...furnished,
              window: false,
              wear: avatarWears[color % 6],
              outfitColor: color,
              potColor: color,
              bookColor: color,
              mugColor: color,
              desk: desks[color % 4],
              plant: plants[color % 4],
              book: books[color % 3],
            }}
          />
        ))}
      </Row>
      <Row name="glasses and headphones">
        {avatarHairs.map((hair, i) => (
          <Portrait
            key={hair}
            look={{ hair, glasses: i % 2 ? 'round' : 'square', headphones: i % 4 > 1, mugColor: i }}
          />
        ))}
      </Row>
      <Row name="sizes">
        {[27, 34, 40, 46, 60, 82, 120, 400].map((size, i) => (
          <Portrait
            key={size}
            size={size}
            look={{ hair: avatarHairs[i], ...furnished, frame: i % 2 ? 'flame' : 'none' }}
          />
        ))}
      </Row>
      <Row name="shelf and floor lamp">
        <svg viewBox="-10 20 370 110" className="w-full max-w-180 bg-raised">
          <WallShelf avatar={look(furnished)} />
          <FloorLamp avatar={look(furnished)} uid="none" />
        </svg>
      </Row>
    </div>
  )
}

/**
 * Value is inferred from the readonly list, so the segments keep the literal union and a typed
 * state setter fits onChange.
 */
const segments = <Value extends string>(values: readonly Value[]) => values.map(value => ({ value, label: value }))

function Alive() {
  const [activity, setActivity] = useState<(typeof activities)[number]>('focus')
  const [motion, setMotion] = useState<AvatarConfig['motion']>('lively')
  const [background, setBackground] = useState<AvatarConfig['background']>('night')
  // Rebuilt on each render from the two config states. Activity stays out of it because it is a
  // separate prop of the scene, so changing it leaves the portrait's config values as they were.
  const config = look({ ...furnished, motion, background, hair: 'ponytail', wear: 'jacket', outfit: 'hoodie' })
  return (
    <Row name="alive">
      <div className="w-full max-w-180">
        <FramedAvatarScene config={config} activity={activity} wide />
      </div>
      <AvatarPortrait config={config} size={120} className="rounded-full" />
      <div className="flex w-full max-w-100 flex-col gap-2" dir="rtl">
        <SegmentedControl segments={segments(activities)} value={activity} onChange={setActivity} />
        <SegmentedControl segments={segments(motions)} value={motion} onChange={setMotion} />
        <SegmentedControl segments={segments(views)} value={background} onChange={setBackground} />
      </div>
    </Row>
  )
}

/**
 * The look prop is renamed to changes because a parameter called look would hide the module's
 * look() function, which the body calls.
 */
function Portrait({ look: changes, size = 120 }: { look: Partial<AvatarConfig>; size?: number }) {
  return <AvatarPortrait config={look(changes)} size={size} animated={false} className="rounded-full" />
}

function Desk({ look: changes, wide }: { look: Partial<AvatarConfig>; wide?: boolean }) {
  return (
    <div className={wide ? 'w-108' : 'w-72'}>
      <FramedAvatarScene config={look(changes)} animated={false} wide={wide} />
    </div>
  )
}

function Row({ name, children }: { name: string; children: ReactNode }) {
  return (
    <section className="flex flex-wrap items-center gap-3" data-row={name}>
      <h2 className="w-full text-faint text-sm">{name}</h2>
      {children}
    </section>
  )
}
