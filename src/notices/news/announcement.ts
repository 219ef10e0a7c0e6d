import { z } from 'zod'
import type { IconName } from '@/ui/icons/iconArt'

const actionSchema = z.object({
  /** With `app` the target is a route of the app, such as "#/library". With `url` it is a web address. */
  kind: z.enum(['app', 'url']),
  label: z.string(),
  target: z.string(),
})

export const announcementSchema = z.object({
  id: z.number().int(),
  /** The key of the guide mark that records what the student did with the announcement. */
  key: z.string(),
  kind: z.enum(['news', 'book', 'feature', 'update']).catch('news'),
  title: z.string(),
  body: z.string().default(''),
  /** What the art shows. */
  media: z.enum(['icon', 'book', 'image']).catch('icon'),
  icon: z.string().default('sparkle'),
  /** Ids of the announced books. */
  books: z.array(z.string()).default([]),
  image_url: z.string().nullish(),
  action: actionSchema.nullish(),
  dismiss_label: z.string().default('باشه'),
  /** With `until_action`, a closed announcement comes back on the next page load until the student acts on it. */
  repeat: z.enum(['once', 'until_action']).catch('once'),
  starts_at: z.string(),
})
export type Announcement = z.infer<typeof announcementSchema>

export const newsKinds: Record<Announcement['kind'], { label: string; icon: IconName }> = {
  news: { label: 'خبر', icon: 'bell' },
  book: { label: 'کتاب تازه', icon: 'book' },
  feature: { label: 'امکان تازه', icon: 'sparkle' },
  update: { label: 'به‌روزرسانی', icon: 'download' },
}
