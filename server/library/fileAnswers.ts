import { createHmac, timingSafeEqual } from 'node:crypto'
import type { Context } from 'hono'
import type { CatalogResource } from '@/library/data/libraryRecords'
import { answerRange } from '../core/answerRange'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { readStoredFile } from './printedFiles'

const chunkSize = 64 * 1024
const linkLifeMs = 3_600_000

function contentOf({ library }: Account, resource: CatalogResource): Uint8Array<ArrayBuffer> {
  const own = library.own.find(file => file.id === resource.id)
  return own ? new Uint8Array(Buffer.from(own.content, 'base64')) : readStoredFile(resource.file_name ?? '').content
}

function headersOf(resource: CatalogResource): Record<string, string> {
  return {
    'Content-Type': resource.content_type ?? 'application/octet-stream',
    'X-Content-Type-Options': 'nosniff',
    // A page opened by itself must not act as the app.
    ...(resource.format === 'html' && { 'Content-Security-Policy': 'sandbox' }),
    ...(resource.format === 'file' && { 'Content-Disposition': `attachment; filename="${resource.file_name}"` }),
  }
}

/** The file bit by bit, as it comes over a network. */
export function streamFile(student: Account, resource: CatalogResource): Response {
  const content = contentOf(student, resource)
  const { stall_after } = student.library
  let sent = 0
  const body = new ReadableStream<Uint8Array>({
    pull: controller => {
      if (stall_after !== null && sent >= stall_after) return new Promise(() => {})
      const chunk = content.subarray(sent, sent + Math.min(chunkSize, (stall_after ?? Number.POSITIVE_INFINITY) - sent))
      sent += chunk.length
      if (chunk.length) controller.enqueue(chunk)
      if (sent >= content.length) controller.close()
    },
  })
  return new Response(body, {
    headers: {
      ...headersOf(resource),
      'Content-Length': String(content.length),
      'X-Resource-Version': resource.version_id ?? '',
      ...(resource.page_count && { 'X-Resource-Pages': String(resource.page_count) }),
    },
  })
}

const sign = ({ state }: ApiServer, student: string, resource: string, until: number) =>
  createHmac('sha256', state.library.link_key).update(`${student}\n${resource}\n${until}`).digest('base64url')

/** A path that gives the file to whoever has it, for an hour. */
export function linkTo(server: ApiServer, student: Account, resource: CatalogResource) {
  const until = server.clock.now() + linkLifeMs
  const query = new URLSearchParams({
    student: student.id,
    until: String(until),
    signature: sign(server, student.id, resource.id, until),
  })
  return {
    url: `/api/v1/library/resources/${encodeURIComponent(resource.id)}/content?${query}`,
    expires_at: server.clock.iso(until),
  }
}

/** The student whose link this is. */
export function checkLink(server: ApiServer, resource: string, query: Record<string, string>): Account {
  const { student = '', until = '', signature = '' } = query
  const [given, right] = [Buffer.from(signature), Buffer.from(sign(server, student, resource, Number(until)))]
  const account = server.accounts.byId(student)
  const isRight = given.length === right.length && timingSafeEqual(given, right)
  if (!account || !isRight || !(Number(until) > server.clock.now())) throw new Refusal(403, 'LINK_EXPIRED')
  return account
}

/** The file, or the part of it that a player asks for. */
export const sendPart = (c: Context, student: Account, resource: CatalogResource) =>
  answerRange(c, contentOf(student, resource), headersOf(resource))
