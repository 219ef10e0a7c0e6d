/*
 * Cycles through eight sample avatars that stand for a friend one might invite, stacked in one
 * place and cross-faded by class names. An interval counts ticks, the count picks the shown and
 * the previous look, and CSS transitions do the rest. With reduced motion no timer runs and the
 * first look stays alone.
 */
import { useEffect, useState } from 'react'
import { type AvatarConfig, defaultAvatar } from '@/avatar/data/avatar'
import { AvatarPortrait } from '@/avatar/scene/AvatarPortrait'
import { useReducedMotion } from '@/ui/env/signals'
import { mergeClassNames } from '@/ui/mergeClassNames'

/**
 * `hair` doubles as the React key below, so no two looks may share one.
 */
const looks: Partial<AvatarConfig>[] = [
  { gender: 'girl', hair: 'ponytail', skin: 1, hairColor: 1, wear: 'turtleneck', outfitColor: 4, background: 'dawn' },
  { gender: 'boy', hair: 'curls', skin: 4, hairColor: 0, wear: 'jacket', outfitColor: 2, background: 'forest' },
  { gender: 'girl', hair: 'bob', skin: 2, hairColor: 0, glasses: 'round', outfitColor: 0, background: 'night' },
  { gender: 'boy', hair: 'side', skin: 0, hairColor: 3, wear: 'striped', outfitColor: 5, background: 'ocean' },
  { gender: 'girl', hair: 'bun', skin: 5, hairColor: 0, wear: 'cardigan', outfitColor: 3, background: 'library' },
  { gender: 'boy', hair: 'spiky', skin: 3, hairColor: 1, headphones: true, outfitColor: 7, background: 'dawn' },
  { gender: 'girl', hair: 'long', skin: 0, hairColor: 2, wear: 'tee', outfitColor: 1, background: 'forest' },
  {
    gender: 'boy',
    hair: 'short',
    skin: 2,
    hairColor: 0,
    glasses: 'square',
    wear: 'vest',
    outfitColor: 6,
    background: 'night',
  },
]
const sampleInviteAvatars = looks.map(look => ({ ...defaultAvatar, window: true, ...look }))

/**
 * A turn has to outlast the previous look's 450 ms delay and 150 ms fade, or it would be sent to
 * rest in mid-fade.
 */
const turnMs = 2400

const states = {
  shown: 'z-2 transition-[opacity,scale] duration-360 ease-[cubic-bezier(0.2,0.1,0.25,1)]',
  // It stays beneath the new look until that is opaque, so that the background never shows through.
  previous: 'z-1 opacity-0 transition-opacity delay-450 duration-150 ease-[ease-in-out]',
  resting: 'scale-112 opacity-0',
}

/** Shows one possible friend after another. Each is mounted a turn ahead, so that drawing it delays no fade. */
export function InviteFriendCarousel() {
  const isStill = useReducedMotion()
  const [ticks, setTicks] = useState(0)
  useEffect(() => {
    if (isStill) return
    // A hidden page skips its ticks, so the carousel goes on from the same look when the page is
    // visible again.
    const timer = setInterval(() => document.hidden || setTicks(count => count + 1), turnMs)
    return () => clearInterval(timer)
  }, [isStill])

  const turn = isStill ? 0 : ticks
  function stateOf(index: number) {
    // The count never wraps itself, only its remainder does: turn 8 shows look 0 over look 7. On
    // turn 0 the previous index is -1, which matches no look.
    if (index === turn % looks.length) return states.shown
    return index === (turn - 1) % looks.length ? states.previous : states.resting
  }
  // Turn 0 mounts looks 0 and 1, turn 1 adds look 2. From turn 6 on all eight stay mounted, as
  // `slice` stops at the end of the list.
  return sampleInviteAvatars.slice(0, isStill ? 1 : turn + 2).map((look, index) => (
    <div key={look.hair} className={mergeClassNames('absolute inset-0', stateOf(index))}>
      <AvatarPortrait config={look} size={76} animated={false} />
    </div>
  ))
}
