import path from 'node:path'
import type { Context } from 'hono'
import { answerRange } from '../core/answerRange'
import type { ApiServer } from '../core/server'
import { checkLink, signLink } from '../core/signedLinks'
import { readStoredFile } from '../library/printedFiles'
import { episodesFolder } from './episodes'

export const readEpisodeFile = (name: string) =>
  readStoredFile(`podcasts/${name}`, path.join(episodesFolder, name)).content

/** Returns a function that gives each file a link which works for a while without a session. */
export const episodeLinks = (server: ApiServer, c: Context) => {
  const { origin } = new URL(c.req.url)
  return (name: string) => `${origin}${signLink(server, `/api/v1/podcasts/files/${name}`)}`
}

/** Only a signed name is ever read. */
export function sendEpisodeFile(server: ApiServer, c: Context, name: string) {
  checkLink(server, c)
  const type = name.endsWith('.webp') ? 'image/webp' : 'audio/ogg'
  return answerRange(c, readEpisodeFile(name), { 'Content-Type': type, 'X-Content-Type-Options': 'nosniff' })
}
