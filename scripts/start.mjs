import { bin, installPackages, root, run } from './prepare.mjs'

// npm runs this script in a shell, and many shells end at a SIGTERM without passing it on.
const parent = process.ppid
if (process.env.npm_lifecycle_event) {
  setInterval(() => process.ppid === parent || process.kill(process.pid, 'SIGTERM'), 500)
}

installPackages()
run(bin('vite'), ['build', '--logLevel', 'error'])
run(process.execPath, ['scripts/compress.mjs', 'dist'])

// The server is written in TypeScript. It runs in this process, so that it gets the signals itself.
process.chdir(root)
const { register } = await import('tsx/esm/api')
register()
await import('../server/main.ts')
