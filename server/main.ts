import path from 'node:path'
import { triedMobile } from './auth/students'
import { startServer } from './startServer'

const root = path.resolve(import.meta.dirname, '..')
const server = await startServer({
  port: Number(process.env.PORT ?? 3000),
  staticDir: path.join(root, 'dist'),
  dataFile: process.env.DATA ?? path.join(root, '.data/state.json'),
  fresh: process.argv.includes('--fresh'),
  control: process.env.CONTROL === '1',
  log: line => console.log(line),
}).catch((error: NodeJS.ErrnoException) => {
  console.error(error.code === 'EADDRINUSE' ? 'The port is taken: name another one in PORT.' : error)
  process.exit(1)
})

console.log(`
Velmor is at ${server.url}
No SMS is sent: sign-in codes appear here.
${triedMobile} is a student with a history; a number that nobody has begins anew.
`)

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, async () => {
    await server.close()
    process.exit(0)
  })
}
