import { existsSync } from 'node:fs'
import path from 'node:path'
import type { Context } from 'hono'
import { answerRange } from '../core/answerRange'
import type { ApiServer } from '../core/server'
import { checkLink, linksEnd, signLink } from '../core/signedLinks'
import { readStoredFile } from '../library/printedFiles'
import { repeatRing } from './ogg'

const folder = path.join(import.meta.dirname, 'files')

const contentTypes: Partial<Record<string, string>> = {
  '.ogg': 'audio/ogg',
  '.webm': 'video/webm',
  '.webp': 'image/webp',
}

/** A track lasts some five minutes: its stored ring, four times. */
const rounds = 4
const tracks = new Map<string, Uint8Array<ArrayBuffer>>()

export function readMediaFile(name: string): Uint8Array<ArrayBuffer> {
  const known = tracks.get(name)
  if (known) return known
  const { content } = readStoredFile(`media/${name}`, path.join(folder, name))
  if (!name.endsWith('.ogg') || name.endsWith('-sample.ogg')) return content
  const track = repeatRing(content, rounds)
  tracks.set(name, track)
  return track
}

export const hasMediaFile = (name: string) => existsSync(path.join(folder, name))

/** The length of an Opus file. The header of its last page counts the samples up to there, at 48 kHz. */
export function oggSeconds(content: Uint8Array) {
  const file = Buffer.from(content.buffer, content.byteOffset, content.length)
  return Number(file.readBigUInt64LE(file.lastIndexOf('OggS') + 6)) / 48_000
}

/** Returns a function that gives each file a link, and when they all end. */
export function signLinks(server: ApiServer, c: Context) {
  const { origin } = new URL(c.req.url)
  return {
    linkTo: (name: string) => `${origin}${signLink(server, `/api/v1/media/${encodeURIComponent(name)}`)}`,
    expires_at: linksEnd(server),
  }
}

/** Sends the file, or the part of it that a player asks for. Only a signed name is ever read. */
export function sendMediaFile(server: ApiServer, c: Context, name: string) {
  checkLink(server, c)
  return answerRange(c, readMediaFile(name), {
    'Content-Type': contentTypes[path.extname(name)] ?? 'application/octet-stream',
    'X-Content-Type-Options': 'nosniff',
  })
}
