import { readFileSync } from 'node:fs'
import path from 'node:path'
import { gzipSync } from 'node:zlib'
import { bin, root, run } from './prepare.mjs'

const limit = 250
const out = path.join(root, 'build/size')
run(bin('vite'), ['build', '--outDir', out, '--emptyOutDir', '--manifest', '--logLevel', 'warn'])
const manifest = JSON.parse(readFileSync(path.join(out, '.vite/manifest.json'), 'utf8'))

console.log(`
What the app downloads, in kB compressed. The first line is what a first start needs before its first screen; its scripts
stay under ${limit} kB. The lines below load when they are first needed, and count only what the first start has not
brought; what two of them share counts in both.
`)

const page = readFileSync(path.join(out, 'index.html'), 'utf8')
const first = new Set([...page.matchAll(/(?:src|href)="\/(assets\/[^"]+\.(?:js|css))"/g)].map(([, file]) => file))
const scripts = weigh([...first].filter(file => file.endsWith('.js')))
print(scripts, 'first screen: scripts')
print(weigh([...first].filter(file => file.endsWith('.css'))), 'first screen: styles')
console.log()

Object.keys(manifest)
  .filter(key => manifest[key].isDynamicEntry)
  .map(key => ({ key, size: weigh([...filesOf(key)].filter(file => !first.has(file))) }))
  .filter(({ size }) => size > 0)
  .sort((one, other) => other.size - one.size)
  .forEach(({ key, size }) => {
    print(size, key.replace(/^.*node_modules\//, ''))
  })

if (scripts > limit) {
  console.log(`\nThe first screen's scripts are over ${limit} kB.`)
  process.exitCode = 1
}

function filesOf(key, files = new Set()) {
  const { file, css = [], imports = [] } = manifest[key]
  if (files.has(file)) return files
  for (const own of [file, ...css]) files.add(own)
  for (const imported of imports) filesOf(imported, files)
  return files
}

function weigh(files) {
  return files.reduce((sum, file) => sum + gzipSync(readFileSync(path.join(out, file))).length / 1000, 0)
}

function print(size, name) {
  console.log(`${size.toFixed(1).padStart(7)}  ${name}`)
}
