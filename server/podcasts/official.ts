/*
 * Lists the official podcasts that suit a student's grade and sells them. Both routes start from
 * the seeds narrowed by grade and end in officialOf, which joins a seed with its episode into the
 * record that the app gets. What a student has bought is a list of ids on the account, so a
 * purchase has to be added there before the record is built, or the answer would still show it as
 * locked.
 */
import type { Context } from 'hono'
import type { OfficialPodcast } from '@/media/podcasts/data/officialRecords'
import type { Routes } from '../core/area'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import { linksEnd } from '../core/signedLinks'
import type { Account } from '../core/state'
import { walletOf } from '../economy/wallet'
import { grades } from '../onboarding/catalog'
import { episodeLinks, readEpisodeFile } from './episodeFiles'
import { findEpisode } from './episodes'

interface OfficialSeed {
  /** Also the episode's. */
  id: string
  description: string
  grade_label: string
  /** The grades for which it is offered. */
  from: number
  to: number
  /** In velmor. */
  price: number
  is_new: boolean
}

const seeds: OfficialSeed[] = [
  {
    id: 'yadavari',
    description: 'سه بار خوندی و باز یادت رفت؟ این قسمت یه راه ساده‌تر داره: کتاب رو ببند و از خودت بپرس.',
    grade_label: 'همهٔ پایه‌ها',
    from: 1,
    to: 12,
    price: 0,
    is_new: false,
  },
  {
    id: 'shab-emtehan',
    description: 'ساعت نه شبه و دو فصل مونده. ترانه و نیما می‌گن از کجا شروع کنی و کی بخوابی.',
    grade_label: 'متوسطه',
    from: 7,
    to: 12,
    price: 25,
    is_new: true,
  },
  {
    id: 'bist-o-panj',
    description: 'یه دور تمرکز، از انتخاب کار تا استراحتی که واقعاً استراحته.',
    grade_label: 'همهٔ پایه‌ها',
    from: 1,
    to: 12,
    price: 15,
    is_new: false,
  },
  {
    id: 'test-zamandar',
    description: 'سه دور برو: اول آسون، بعد سخت، آخر هم شک‌دارها. برای وقتی که ساعت دستپاچه‌ات می‌کنه.',
    grade_label: 'متوسطهٔ دوم',
    from: 10,
    to: 12,
    price: 30,
    is_new: false,
  },
]

const seedsFor = ({ profile }: Account) => {
  // An unknown grade counts as 0, below the range of every seed, so such a student gets an empty
  // list. Grade 8 gets three seeds, without the one for 10 to 12.
  const grade = grades.find(({ id }) => id === profile.grade_id)?.number ?? 0
  return seeds.filter(({ from, to }) => grade >= from && grade <= to)
}

function officialOf(server: ApiServer, c: Context, student: Account, seed: OfficialSeed): OfficialPodcast {
  const { id, description, grade_label, price, is_new } = seed
  const { title, duration_ms } = findEpisode(id)!
  const linkTo = episodeLinks(server, c)
  const owned = student.podcasts.official.includes(id)
  // A free one is open without being bought, and `owned` stays false for it. Exactly one of the
  // two links below is set: the whole when it is open, the preview when it isn't.
  const isOpen = owned || price === 0
  return {
    ...{ id, title, description, grade_label, is_new, owned, price_velmor: price, cover_url: linkTo(`${id}.webp`) },
    duration_seconds: Math.round(duration_ms / 1000),
    bytes: readEpisodeFile(`${id}.ogg`).length,
    url: isOpen ? linkTo(`${id}.ogg`) : null,
    preview_url: isOpen ? null : linkTo(`${id}-preview.ogg`),
  }
}

export function officialRoutes(routes: Routes, server: ApiServer) {
  routes.get('/study/official-podcasts', c => {
    const student = server.signedIn(c)
    const podcasts = seedsFor(student).map(seed => officialOf(server, c, student, seed))
    return c.json({ podcasts, expires_at: linksEnd(server) })
  })

  routes.post('/study/official-podcasts/:id/buy', c => {
    const student = server.signedIn(c)
    // A seed outside the student's grade gets the same 404 as an unknown id.
    const seed = seedsFor(student).find(({ id }) => id === c.req.param('id'))
    if (!seed) throw new Refusal(404, 'OFFICIAL_PODCAST_NOT_FOUND')
    const { official } = student.podcasts
    let spent = 0
    // A repeated purchase skips the charge and the push, and answers 'unlocked' with 0 spent.
    if (!official.includes(seed.id)) {
      const { id, price } = seed
      const charge = price > 0 ? server.ledger.charge(student, { action: 'official_podcast', price }, id) : null
      // A missing charge means too little velmor only where there is a price. A free one has no
      // charge either, and is still added.
      if (price > 0 && !charge) {
        return c.json({
          status: 'velmor_out',
          spent: 0,
          needed: price,
          wallet: walletOf(server, student),
          podcast: null,
        })
      }
      spent = charge?.amount ?? 0
      official.push(id)
      server.pulse.raise(student, 'music')
    }
    const podcast = officialOf(server, c, student, seed)
    return c.json({ status: 'unlocked', spent, needed: 0, wallet: walletOf(server, student), podcast })
  })
}
