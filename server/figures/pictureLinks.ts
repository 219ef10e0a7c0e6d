import { createHmac, timingSafeEqual } from 'node:crypto'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'

const linkLifeMs = 3_600_000

const signatureOf = ({ state }: ApiServer, figure: string, until: number) =>
  createHmac('sha256', state.library.link_key).update(`figure\n${figure}\n${until}`).digest('base64url')

/** An address that gives the picture to whoever has it, for an hour: an image can't send a session. */
export function signPicture(server: ApiServer, figure: string) {
  const until = server.clock.now() + linkLifeMs
  const query = new URLSearchParams({ until: String(until), signature: signatureOf(server, figure, until) })
  return {
    url: `/api/v1/library/figures/${encodeURIComponent(figure)}/picture?${query}`,
    expiresAt: server.clock.iso(until),
  }
}

/** Returns how long the address still lasts. Throws if it has expired, or was never given out. */
export function checkPictureLink(server: ApiServer, figure: string, query: Record<string, string>): number {
  const { until = '', signature = '' } = query
  const [given, right] = [Buffer.from(signature), Buffer.from(signatureOf(server, figure, Number(until)))]
  const isRight = given.length === right.length && timingSafeEqual(given, right)
  const restMs = Number(until) - server.clock.now()
  if (!isRight || !(restMs > 0)) throw new Refusal(403, 'LINK_EXPIRED')
  return restMs
}
