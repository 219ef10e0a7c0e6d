import { createHmac, timingSafeEqual } from 'node:crypto'
import { existsSync } from 'node:fs'
import path from 'node:path'
import type { Context } from 'hono'
import { answerRange } from '../core/answerRange'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import { readStoredFile } from '../library/printedFiles'

const folder = path.join(import.meta.dirname, 'files')
const linkLifeSeconds = 3600

const contentTypes: Partial<Record<string, string>> = {
  '.ogg': 'audio/ogg',
  '.webm': 'video/webm',
  '.webp': 'image/webp',
}

export const readMediaFile = (name: string) => readStoredFile(`media/${name}`, path.join(folder, name)).content

export const hasMediaFile = (name: string) => existsSync(path.join(folder, name))

/** The length of an Opus file. The header of its last page counts the samples up to there, at 48 kHz. */
export function oggSeconds(content: Uint8Array) {
  const file = Buffer.from(content.buffer, content.byteOffset, content.length)
  return Number(file.readBigUInt64LE(file.lastIndexOf('OggS') + 6)) / 48_000
}

const sign = ({ state }: ApiServer, name: string, date: string, seconds: string) =>
  createHmac('sha256', state.media.link_key).update([name, date, seconds].join('\n')).digest('base64url')

/** An instant as presigned links write it, such as 20261226T120000Z. */
const shortDate = (at: number) => new Date(at).toISOString().replace(/[-:]|\.\d+/g, '')

const readShortDate = (date: string) =>
  Date.parse(date.replace(/^(\d{4})(\d\d)(\d\d)T(\d\d)(\d\d)(\d\d)Z$/, '$1-$2-$3T$4:$5:$6Z'))

/**
 * Returns a function that gives each file a link, which serves without a session for an hour, and when they all end. The
 * links have the fields of presigned ones, by which the app tells that two of them lead to the same file.
 */
export function signLinks(server: ApiServer, c: Context) {
  const now = server.clock.now()
  const date = shortDate(now)
  const seconds = String(linkLifeSeconds)
  const { origin } = new URL(c.req.url)
  const linkTo = (name: string) => {
    const signature = sign(server, name, date, seconds)
    const query = new URLSearchParams({ 'X-Amz-Date': date, 'X-Amz-Expires': seconds, 'X-Amz-Signature': signature })
    return `${origin}/api/v1/media/${encodeURIComponent(name)}?${query}`
  }
  return { linkTo, expires_at: server.clock.iso(now + linkLifeSeconds * 1000) }
}

/** Sends the file, or the part of it that a player asks for. Only a signed name is ever read. */
export function sendMediaFile(server: ApiServer, c: Context, name: string) {
  const { 'X-Amz-Date': date = '', 'X-Amz-Expires': seconds = '', 'X-Amz-Signature': signature = '' } = c.req.query()
  const [given, right] = [Buffer.from(signature), Buffer.from(sign(server, name, date, seconds))]
  const isRight = given.length === right.length && timingSafeEqual(given, right)
  const until = readShortDate(date) + Number(seconds) * 1000
  if (!isRight || !(until > server.clock.now())) throw new Refusal(403, 'LINK_EXPIRED')
  return answerRange(c, readMediaFile(name), {
    'Content-Type': contentTypes[path.extname(name)] ?? 'application/octet-stream',
    'X-Content-Type-Options': 'nosniff',
  })
}
