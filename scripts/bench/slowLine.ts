import { connect, createServer, type Socket } from 'node:net'
import { wait } from '../../src/core/time/wait'

interface Pace {
  kilobytesPerSecond: number
  roundTripMs: number
}

/** What the line sends of one connection before it turns to the next. */
const packet = 1460
/** How late a timer may be. The line makes up for that much. */
const timerMs = 5

/** Puts a slow line before the port. A page's service worker feels it too, unlike the browser's own throttling. */
export async function openSlowLine(port: number, pace: Pace = { kilobytesPerSecond: 200, roundTripMs: 150 }) {
  const open = new Set<Socket>()
  const up = createLine(pace)
  const down = createLine(pace)
  const server = createServer({ pauseOnConnect: true }, async near => {
    const far = connect(port)
    for (const socket of [near, far]) {
      open.add(socket)
      socket.on('error', () => {}).on('close', () => open.delete(socket))
    }
    // Opening a connection takes a round trip too.
    await wait(pace.roundTripMs)
    up.join(near, far)
    down.join(far, near)
  })
  await new Promise<void>(resolve => server.listen(0, resolve))
  return {
    port: (server.address() as { port: number }).port,
    /** How many bytes have come down the line so far. */
    receivedBytes: down.carriedBytes,
    /** Breaks off all connections. New ones can be opened. */
    cut() {
      for (const socket of open) socket.destroy()
    },
    close() {
      for (const socket of open) socket.destroy()
      server.close()
    },
  }
}

/** One direction of the line. Its connections take turns. */
function createLine({ kilobytesPerSecond: bytesPerMs, roundTripMs }: Pace) {
  const waiting = new Map<Socket, Buffer>()
  const underWay: { to: Socket; data: Buffer; at: number }[] = []
  const closing = new Set<Socket>()
  let isBusy = false
  let carried = 0

  async function run() {
    if (isBusy) return
    isBusy = true
    let freeAt = 0
    while (waiting.size + underWay.length + closing.size > 0) {
      for (const [to, data] of waiting) {
        const now = performance.now()
        if (freeAt > now) break
        freeAt = Math.max(freeAt, now - timerMs) + Math.min(packet, data.length) / bytesPerMs
        underWay.push({ to, data: data.subarray(0, packet), at: freeAt + roundTripMs / 2 })
        waiting.delete(to)
        if (data.length > packet) waiting.set(to, data.subarray(packet))
      }
      while (underWay[0] && underWay[0].at <= performance.now()) {
        const { to, data } = underWay.shift()!
        carried += data.length
        if (!to.destroyed) to.write(data)
      }
      for (const to of closing) {
        if (waiting.has(to) || underWay.some(part => part.to === to)) continue
        closing.delete(to)
        to.end()
      }
      await wait(1)
    }
    isBusy = false
  }

  return {
    carriedBytes: () => carried,
    join(from: Socket, to: Socket) {
      from.on('data', data => {
        if (to.destroyed) return
        waiting.set(to, Buffer.concat([waiting.get(to) ?? Buffer.alloc(0), data]))
        void run()
      })
      from.on('close', () => {
        closing.add(to)
        void run()
      })
      // What is on its way for a connection that was given up holds up the others no longer.
      to.on('close', () => waiting.delete(to))
      from.resume()
    },
  }
}
