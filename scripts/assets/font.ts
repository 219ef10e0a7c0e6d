// Cuts the app's font down to what Persian pages use: npx tsx scripts/assets/font.ts
// fonts.css says which characters that are. Any other one makes the browser fetch the whole font.
import { readFileSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import subsetFont from 'subset-font'

const root = path.resolve(import.meta.dirname, '../..')
const styles = readFileSync(path.join(root, 'src/ui/styles/fonts.css'), 'utf8')
const [, ranges = ''] = /persian\.woff2.*?unicode-range: ([^;]+)/s.exec(styles) ?? []
const characters = ranges.split(',').map(range => {
  const [first = 0, last = first] = range
    .trim()
    .slice('U+'.length)
    .split('-')
    .map(code => Number.parseInt(code, 16))
  return String.fromCodePoint(...Array.from({ length: last - first + 1 }, (_, index) => first + index))
})

const font = readFileSync(path.join(root, 'node_modules/vazirmatn/fonts/webfonts/Vazirmatn[wght].woff2'))
const part = await subsetFont(font, characters.join(''), {
  targetFormat: 'woff2',
  // The app uses no thinner weight.
  variationAxes: { wght: { min: 400, max: 900 } },
})
writeFileSync(path.join(root, 'src/ui/styles/persian.woff2'), part)
