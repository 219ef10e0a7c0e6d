import path from 'node:path'
import { compressBuild } from './compress.mjs'
import { bin, installPackages, root, run } from './prepare.mjs'

installPackages()
run(bin('vite'), ['build', '--logLevel', 'warn'])
await compressBuild(path.join(root, 'dist'))
run(bin('tsx'), ['server/main.ts', ...process.argv.slice(2)])
