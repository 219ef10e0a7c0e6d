import { z } from 'zod'
import { randomId } from '@/core/randomId'
import { readStored, removeStored, writeStored } from '@/core/storage/localStore'
import type { PodcastRequest } from '../data/podcastApi'

const key = 'velmor.podcasts.order.v1'

/** The order that has had no definite answer yet. It is stored because a phone may close the page while it waits. */
let open = readStored(key, z.object({ order: z.string(), offer: z.string().optional(), requestId: z.string() }))

/**
 * The server charges once for each request id, so the same order keeps its id until there is a definite answer. After a
 * reload it may be sent again before the tutor's book is known, and is then recognised by the offer that it follows.
 */
export function orderRequestId(request: PodcastRequest, messageId: string) {
  const order = JSON.stringify(request)
  const offer = JSON.stringify({ ...request, bookId: messageId })
  if (open?.order !== order && open?.offer !== offer) {
    open = { order, offer, requestId: randomId() }
    writeStored(key, open)
  }
  return open.requestId
}

export function closeOrder() {
  open = null
  removeStored(key)
}
