import { expect, test } from 'vitest'
import { hexToRgbChannels } from '../theme/colors'
import { gradients, type Palette, palettes } from '../theme/tokens'

const withChannels: (keyof Palette)[] = [
  'ink',
  'gold',
  'violet',
  'bg',
  'info',
  'brandText',
  'danger',
  'raised',
  'brandQuiet',
  'surfDim',
  'infoQuiet',
  'goldQuiet',
  'dangerQuiet',
  'surf',
  'sunk',
  'faint',
]

const token = (key: string) => `--vm-${key.replace(/[A-Z]|\d+/g, part => `-${part.toLowerCase()}`)}`

function block(selector: string, declarations: [string, string][]) {
  return `${selector} {\n${declarations.map(([name, value]) => `  ${name}: ${value};\n`).join('')}}\n`
}

function colors(palette: Palette): [string, string][] {
  return [
    ...Object.entries(palette).map(([key, hex]): [string, string] => [token(key), hex.toLowerCase()]),
    ...withChannels.map((key): [string, string] => [`${token(key)}-rgb`, hexToRgbChannels(palette[key])]),
  ]
}

test('the palette sheet holds the colours of the table', async () => {
  const sheet = [
    '/* Written from ui/theme/tokens.ts: after a change there run "npx vitest run --project unit palette -u". */\n',
    block(
      ':root',
      (['brand', 'ember', 'gold', 'orb'] as const).map(name => [`--vm-grad-${name}`, gradients[name].toLowerCase()]),
    ),
    block(':root,\n.dark', colors(palettes.dark)),
    block('.light,\n:root[data-study-theme="light"]:not(.dark)', colors(palettes.light)),
  ]
  await expect(sheet.join('\n')).toMatchFileSnapshot('./palette.css')
})
