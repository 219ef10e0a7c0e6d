import { bin, installPackages, run } from './prepare.mjs'

installPackages()
run(bin('vite'), ['build', '--logLevel', 'warn'])
run(process.execPath, ['scripts/compress.mjs', 'dist'])
run(bin('tsx'), ['server/main.ts', ...process.argv.slice(2)])
