import { createHash } from 'node:crypto'
import { type AvatarConfig, avatarForGender, avatarHairs } from '@/avatar/data/avatar'
import { createRandom } from '../core/random'

/** What everybody may know of a student in the study room. */
export interface RoomPerson {
  presence_id: string
  first_name: string
  avatar: AvatarConfig
}

/** A simulated student. They make the study room lively, and play duels, where there are few real accounts. */
export interface CrowdStudent extends RoomPerson {
  /** The league they always play in: -1 for the newcomers', then bronze to diamond. */
  league: number
  /** The hours of the day, in Tehran, at which they like to sit down. */
  hours: number[]
}

const girls =
  'زهرا فاطمه نازنین مهسا ریحانه ستایش آیدا پریسا الناز شیدا کیمیا دریا سحر یاسمن نیلوفر ترانه آتنا مینا بهار پرنیان هلیا نرگس سوگند آوا غزل رومینا شقایق مبینا ثنا تینا'
const boys =
  'علی محمد رضا امیر حسین ماهان آرمان سهیل پویا مهدی عرفان کسری بردیا آرتین متین نیما ایلیا دانیال شایان فرهاد یاسین سپهر رادین کوروش بنیامین سامان امید آریا ارشیا طاها'
const names = { girl: girls.split(' '), boy: boys.split(' ') }

/** Some like any hour, but most the afternoon and the evening. */
const likedHours = [
  0, 1, 3, 5, 6, 7, 7, 8, 8, 9, 10, 11, 12, 13, 14, 14, 15, 15, 16, 16, 17, 17, 18, 18, 19, 19, 20, 20, 21, 21, 22, 23,
]

const pick = <Item>(items: readonly Item[], place: number) => items[place % items.length]!

/** Returns the look that follows from the seed. */
export function lookOf(gender: 'girl' | 'boy', seed: string): AvatarConfig {
  const random = createRandom(seed)
  const hairs = avatarHairs.filter((_, place) => (gender === 'girl' ? place >= 4 : place < 4))
  return {
    ...avatarForGender(gender),
    skin: random(0, 4),
    hair: pick(hairs, random(0, 3)),
    hairColor: random(0, 3),
    wear: pick([null, 'tee', 'striped', 'cardigan', 'vest', 'jacket'] as const, random(0, 5)),
    outfitColor: random(0, 7),
    glasses: pick(['none', 'none', 'round', 'square'] as const, random(0, 3)),
    headphones: random(0, 4) === 0,
    window: random(0, 2) > 0,
    background: pick(['night', 'dawn', 'forest', 'ocean', 'library'] as const, random(0, 4)),
    desk: pick(['wood', 'walnut', 'white', 'lavender'] as const, random(0, 3)),
    plant: pick(['none', 'monstera', 'cactus', 'flowers'] as const, random(0, 3)),
    lamp: random(0, 1) === 0,
    mug: random(0, 1) === 0,
    shelf: random(0, 1) === 0,
  }
}

/** Girls and boys in turn. */
function crowdStudent(index: number): CrowdStudent {
  const gender = index % 2 === 0 ? 'girl' : 'boy'
  const place = Math.floor(index / 2)
  return {
    // The id looks like those of real students, so that no answer tells the two apart.
    presence_id: createHash('sha256').update(`crowd ${gender} ${place}`).digest('base64url').slice(0, 16),
    first_name: pick(names[gender], place),
    avatar: lookOf(gender, `${gender} ${place}`),
    league: (index % 5) - 1,
    // Both steps reach every hour in turn, so that a crowd of any size is spread over the day.
    hours: [pick(likedHours, 7 * index), pick(likedHours, 11 * index + 5)],
  }
}

export const largestCrowd = 300
const everybody = Array.from({ length: largestCrowd }, (_, index) => crowdStudent(index))
const byPresence = new Map(everybody.map(student => [student.presence_id, student]))

/** The same students every time. */
export const crowdOf = (size: number): readonly CrowdStudent[] => everybody.slice(0, size)

export const usualCrowd = 60
export const crowdStudents = crowdOf(usualCrowd)

export const findCrowdStudent = (presence_id: string) => byPresence.get(presence_id)
