import type { Context } from 'hono'
import { dayMs } from '@/core/time/durations'
import type { FocusMood } from '@/media/music/tracks/trackRecords'
import { triedMobile } from '../auth/students'
import type { Routes } from '../core/area'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { rewardRules } from '../economy/rules'
import { hasMediaFile, oggSeconds, readMediaFile, signLinks } from './mediaFiles'

interface SeedTrack {
  /** Also the name of its files. */
  id: string
  title: string
  mood: FocusMood
  /** In afarin; 0 for a track that is everybody's. */
  price: number
  addedDaysAgo: number
  /** Counted from students who have no account here. */
  listeners: number
  likes: number
}

/** The files of these tracks are made by scripts/assets/focusMusic.ts. */
const seedTracks: SeedTrack[] = [
  { id: 'shab-emtehan', title: 'شب امتحان', mood: 'lofi', price: 0, addedDaysAgo: 140, listeners: 5120, likes: 812 },
  { id: 'chay-jozve', title: 'چای و جزوه', mood: 'lofi', price: 0, addedDaysAgo: 6, listeners: 640, likes: 131 },
  { id: 'panjere-baz', title: 'پنجرهٔ باز', mood: 'piano', price: 0, addedDaysAgo: 120, listeners: 3980, likes: 905 },
  { id: 'bad-az-kelas', title: 'بعد از کلاس', mood: 'piano', price: 80, addedDaysAgo: 40, listeners: 870, likes: 246 },
  {
    id: 'baran-shishe',
    title: 'باران روی شیشه',
    mood: 'rain',
    price: 0,
    addedDaysAgo: 140,
    listeners: 6230,
    likes: 1104,
  },
  { id: 'asr-barani', title: 'عصر بارانی', mood: 'rain', price: 120, addedDaysAgo: 4, listeners: 95, likes: 38 },
  { id: 'kenar-juy', title: 'کنار جوی', mood: 'nature', price: 0, addedDaysAgo: 100, listeners: 2410, likes: 377 },
  { id: 'bad-sepidar', title: 'باد در سپیدار', mood: 'nature', price: 0, addedDaysAgo: 9, listeners: 310, likes: 64 },
  { id: 'kafe-kuche', title: 'کافهٔ ته کوچه', mood: 'cafe', price: 0, addedDaysAgo: 75, listeners: 2890, likes: 498 },
  { id: 'fenjan-dovom', title: 'فنجان دوم', mood: 'cafe', price: 150, addedDaysAgo: 30, listeners: 720, likes: 203 },
  { id: 'meh-sobh', title: 'مه صبح', mood: 'ambient', price: 0, addedDaysAgo: 90, listeners: 1950, likes: 342 },
  { id: 'madar-aram', title: 'مدار آرام', mood: 'ambient', price: 900, addedDaysAgo: 12, listeners: 140, likes: 57 },
]

const newForMs = 14 * dayMs

function findTrack(c: Context) {
  const track = seedTracks.find(({ id }) => id === c.req.param('id'))
  if (!track) throw new Refusal(404, 'FOCUS_TRACK_NOT_FOUND')
  return track
}

/** The catalogue as this student has it, with fresh links. */
function tracksOf(server: ApiServer, c: Context, student: Account) {
  const { clock, accounts } = server
  const { linkTo, expires_at } = signLinks(server, c)
  const others = accounts.all().map(({ media }) => media)
  const tracks = seedTracks.map(({ id, price, addedDaysAgo, listeners, likes, ...track }) => {
    const owned = student.media.unlocked_tracks.includes(id)
    const isOpen = price === 0 || owned
    const audio = readMediaFile(`${id}.ogg`)
    const addedAt = server.state.media.opened_at - addedDaysAgo * dayMs
    const playedAt = student.media.played_tracks[id]
    return {
      ...track,
      id,
      // Rain and wind are nobody's work.
      artist: track.mood === 'rain' || track.mood === 'nature' ? '' : 'استودیو ولمور',
      duration_seconds: Math.round(oggSeconds(audio)),
      bytes: audio.length,
      url: isOpen ? linkTo(`${id}.ogg`) : null,
      preview_url: isOpen ? null : linkTo(`${id}-sample.ogg`),
      cover_url: hasMediaFile(`${id}.webp`) ? linkTo(`${id}.webp`) : null,
      favorite: student.media.favorite_tracks.includes(id),
      price_afarin: price,
      owned,
      is_new: clock.now() - addedAt < newForMs,
      added_at: clock.iso(addedAt),
      listeners: listeners + others.filter(media => media.played_tracks[id]).length,
      likes: likes + others.filter(media => media.favorite_tracks.includes(id)).length,
      played_at: playedAt ? clock.iso(playedAt) : null,
    }
  })
  return { tracks, expires_at, afarin_per_round: rewardRules.focus_full.amount }
}

export function trackRoutes(routes: Routes, server: ApiServer) {
  const { clock, ledger, pulse } = server

  routes.get('/study/tracks', c => c.json(tracksOf(server, c, server.signedIn(c))))

  routes.post('/study/tracks/:id/unlock', c => {
    const student = server.signedIn(c)
    const { id, title, price } = findTrack(c)
    const { unlocked_tracks } = student.media
    if (price > 0 && !unlocked_tracks.includes(id)) {
      if (!ledger.spend(student, { rule: 'focus_track', label: title, price }, id)) {
        throw new Refusal(409, 'AFARIN_INSUFFICIENT')
      }
      unlocked_tracks.push(id)
      pulse.raise(student, 'music')
    }
    return c.json({ ...tracksOf(server, c, student), balance: student.economy.afarin })
  })

  // This raises no section: the list would be fetched again, and change its order, half a minute into every track.
  routes.post('/study/tracks/:id/play', c => {
    server.signedIn(c).media.played_tracks[findTrack(c).id] = clock.now()
    return c.body(null, 204)
  })

  routes.on(['PUT', 'DELETE'], '/study/tracks/:id/favorite', c => {
    const student = server.signedIn(c)
    const { media } = student
    const { id } = findTrack(c)
    const wanted = c.req.method === 'PUT'
    if (wanted !== media.favorite_tracks.includes(id)) {
      media.favorite_tracks = wanted ? [...media.favorite_tracks, id] : media.favorite_tracks.filter(own => own !== id)
      pulse.raise(student, 'music')
    }
    return c.body(null, 204)
  })
}

/** The tried student has listened to some tracks, and likes two of them. */
export function seedMusicHistory(server: ApiServer) {
  const media = server.accounts.byMobile(triedMobile)?.media
  if (!media) return
  const daysAgo = (days: number) => server.clock.now() - days * dayMs
  media.played_tracks = { 'baran-shishe': daysAgo(1), 'shab-emtehan': daysAgo(3), 'panjere-baz': daysAgo(8) }
  media.favorite_tracks = ['baran-shishe', 'panjere-baz']
}
