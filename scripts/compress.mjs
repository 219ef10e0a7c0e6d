// node scripts/compress.mjs dist
//
// Puts a gzipped copy beside each of a build's scripts, styles and pages, which the server then sends instead. It is no
// step of the build itself, because the Android app carries the same files and would only grow by the copies.
import { readdir, readFile, writeFile } from 'node:fs/promises'
import path from 'node:path'
import { promisify } from 'node:util'
import { gzip } from 'node:zlib'

const [folder = 'dist'] = process.argv.slice(2)
const files = (await readdir(folder, { recursive: true })).filter(file =>
  /\.(js|css|html|json|svg|wasm|ttf)$/.test(file),
)
await Promise.all(
  files.map(async name => {
    const file = path.join(folder, name)
    await writeFile(`${file}.gz`, await promisify(gzip)(await readFile(file), { level: 9 }))
  }),
)
