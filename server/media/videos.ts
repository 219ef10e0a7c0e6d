import type { Context } from 'hono'
import type { FocusVideo, FocusVideoList } from '@/media/focus/videos/videoRecords'
import type { Routes } from '../core/area'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { rewardRules } from '../economy/rules'
import { readMediaFile, signLinks } from './mediaFiles'

/** The files of these videos are made by scripts/assets/focusVideos.ts, and have their names. Free ones cost nothing. */
const seedVideos = [
  { id: 'lake', title: 'ماه و دریاچه', price: 0 },
  { id: 'hills', title: 'غروب تپه‌ها', price: 0 },
  { id: 'rain', title: 'باران پشت پنجره', price: 120 },
  { id: 'snow', title: 'برف و کاج‌ها', price: 1500 },
]
const format = { duration_seconds: 12, width: 720, height: 1280, content_type: 'video/webm' }

/** The catalogue as this student has it, with fresh links. */
function videosOf(server: ApiServer, c: Context, student: Account): FocusVideoList {
  const { linkTo, expires_at } = signLinks(server, c)
  const videos = seedVideos.map(({ id, title, price }): FocusVideo => {
    const owned = student.media.unlocked_videos.includes(id)
    const isOpen = price === 0 || owned
    return {
      ...format,
      id,
      title,
      bytes: readMediaFile(`${id}.webm`).length,
      url: isOpen ? linkTo(`${id}.webm`) : null,
      preview_url: isOpen ? null : linkTo(`${id}-preview.webm`),
      poster_url: linkTo(`${id}.webp`),
      price_afarin: price,
      owned,
    }
  })
  return { videos, expires_at, afarin_per_round: rewardRules.focus_full.amount }
}

export function videoRoutes(routes: Routes, server: ApiServer) {
  routes.get('/study/focus-videos', c => c.json(videosOf(server, c, server.signedIn(c))))

  routes.post('/study/focus-videos/:id/unlock', c => {
    const student = server.signedIn(c)
    const video = seedVideos.find(({ id }) => id === c.req.param('id'))
    if (!video) throw new Refusal(404, 'FOCUS_VIDEO_NOT_FOUND')
    const { id, title, price } = video
    const { unlocked_videos } = student.media
    if (price > 0 && !unlocked_videos.includes(id)) {
      if (!server.ledger.spend(student, { rule: 'focus_video', label: title, price }, id)) {
        throw new Refusal(409, 'AFARIN_INSUFFICIENT')
      }
      unlocked_videos.push(id)
      server.pulse.raise(student, 'shop')
    }
    return c.json({ ...videosOf(server, c, student), balance: student.economy.afarin })
  })
}
