import { z } from 'zod'
import type { Routes } from '../core/area'
import { readBody } from '../core/readBody'
import type { ApiServer } from '../core/server'

// A control call that scripts the tutor's next answer. Several calls script the answers after it. The question is charged
// and its answer kept as usual, so asking again brings the whole answer.
//
//     POST /control/zerivu/script {chunks?, pace?, cutAfter?, silentAfter?}
//
//     chunks         the chunks to send instead of an answer; a text is sent as it stands, which need not be JSON
//     pace           milliseconds between two chunks
//     cutAfter       the connection breaks after so many chunks
//     silentAfter    nothing more comes after so many chunks, and the connection stays open
//
// To break the connection before the headers, use /control/faults with {path: '/api/v1/chat', cut: 'after'}.

const scriptSchema = z.object({
  chunks: z.array(z.union([z.string(), z.looseObject({ type: z.string() })])).optional(),
  pace: z.number().min(0).optional(),
  cutAfter: z.number().int().min(0).optional(),
  silentAfter: z.number().int().min(0).optional(),
})
export type AnswerScript = z.infer<typeof scriptSchema>

export function scriptControl(routes: Routes, server: ApiServer) {
  routes.post('/zerivu/script', async c => {
    server.state.zerivu.scripts.push(await readBody(c, scriptSchema))
    return c.json({ ok: true })
  })
}
