import type { Context } from 'hono'
import type { CatalogResource } from '@/library/data/libraryRecords'
import { answerRange } from '../core/answerRange'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import { checkLink, linksEnd, signLink } from '../core/signedLinks'
import type { Account } from '../core/state'
import { readStoredFile } from './printedFiles'

const chunkSize = 64 * 1024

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

/** The file, or the rest of one that was cut, bit by bit, as it comes over a network. */
export async function streamFile(c: Context, student: Account, resource: CatalogResource): Promise<Response> {
  const answer = answerRange(c, contentOf(student, resource), {
    ...headersOf(resource),
    'X-Resource-Version': resource.version_id ?? '',
    ...(resource.page_count && { 'X-Resource-Pages': String(resource.page_count) }),
  })
  const content = new Uint8Array(await answer.arrayBuffer())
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
  answer.headers.set('Content-Length', String(content.length))
  return new Response(body, answer)
}

/** A path that gives the file to whoever has it, for an hour. */
export const linkTo = (server: ApiServer, student: Account, { id }: CatalogResource) => ({
  url: signLink(server, `/api/v1/library/resources/${encodeURIComponent(id)}/content?student=${student.id}`),
  expires_at: linksEnd(server),
})

/** The student whose link this is. */
export function linkedStudent(server: ApiServer, c: Context): Account {
  checkLink(server, c)
  const student = server.accounts.byId(c.req.query('student') ?? '')
  if (!student) throw new Refusal(403, 'LINK_EXPIRED')
  return student
}

/** The file, or the part of it that a player asks for. */
export const sendPart = (c: Context, student: Account, resource: CatalogResource) =>
  answerRange(c, contentOf(student, resource), headersOf(resource))
