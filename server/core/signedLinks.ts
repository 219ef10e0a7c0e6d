import { createHmac, timingSafeEqual } from 'node:crypto'
import type { Context } from 'hono'
import { Refusal } from './refusal'
import type { ApiServer } from './server'

const lifeSeconds = 3600
const signatureField = 'X-Amz-Signature'

const signatureOf = ({ state }: ApiServer, { pathname, searchParams }: URL) =>
  createHmac('sha256', state.link_key).update(`${pathname}?${searchParams}`).digest('base64url')

/** An instant as presigned links write it, such as 20261226T120000Z. */
const shortDate = (at: number) => new Date(at).toISOString().replace(/[-:]|\.\d+/g, '')

const readShortDate = (date: string) =>
  Date.parse(date.replace(/^(\d{4})(\d\d)(\d\d)T(\d\d)(\d\d)(\d\d)Z$/, '$1-$2-$3T$4:$5:$6Z'))

/**
 * Returns a link that serves this path for an hour to whoever has it, because players and pictures can't send a session.
 * It has the fields of presigned links, by which the app tells that two of them lead to the same file.
 */
export function signLink(server: ApiServer, path: string): string {
  const address = new URL(path, 'http://server')
  address.searchParams.set('X-Amz-Date', shortDate(server.clock.now()))
  address.searchParams.set('X-Amz-Expires', String(lifeSeconds))
  address.searchParams.set(signatureField, signatureOf(server, address))
  return address.pathname + address.search
}

/** When the links that are signed now end. */
export const linksEnd = ({ clock }: ApiServer) => clock.iso(clock.now() + lifeSeconds * 1000)

/** Returns for how long the called link still serves. Refuses one that has ended, or was never given out. */
export function checkLink(server: ApiServer, c: Context): number {
  const address = new URL(c.req.url)
  const given = Buffer.from(address.searchParams.get(signatureField) ?? '')
  address.searchParams.delete(signatureField)
  const right = Buffer.from(signatureOf(server, address))
  const isRight = given.length === right.length && timingSafeEqual(given, right)
  const { 'X-Amz-Date': date = '', 'X-Amz-Expires': seconds = '' } = c.req.query()
  const restMs = readShortDate(date) + Number(seconds) * 1000 - server.clock.now()
  if (!isRight || !(restMs > 0)) throw new Refusal(403, 'LINK_EXPIRED')
  return restMs
}
