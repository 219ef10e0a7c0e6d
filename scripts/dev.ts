import { getRequestListener } from '@hono/node-server'
import { createServer } from 'vite'
import { createApi } from '../server/createApi'

const port = Number(process.env.PORT ?? 5173)

// One origin for the app and the API, as in the built app, with hot reload.
const api = createApi({
  dataFile: process.env.DATA ?? '.data/dev.json',
  control: process.env.CONTROL === '1',
  log: line => console.log(line),
})
const listener = getRequestListener(api.fetch)
const server = await createServer({
  // Two servers that share prepared packages throw each other's away.
  cacheDir: `node_modules/.vite/${port}`,
  server: {
    port,
    host: '127.0.0.1',
    strictPort: true,
    allowedHosts: ['app.localhost'],
  },
  plugins: [
    {
      name: 'local-api',
      configureServer: ({ middlewares }) => {
        middlewares.use((request, response, next) => {
          if (/^\/(api|control)\//.test(request.url ?? '')) listener(request, response)
          else next()
        })
      },
    },
  ],
})
await server.listen()
server.printUrls()
