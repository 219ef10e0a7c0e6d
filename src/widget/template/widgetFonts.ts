import { readAsDataUrl } from '@/core/readAsDataUrl'

/** Font weights, each with the address or the data URL of its file. */
type FontFiles = ReadonlyMap<number, string>

interface WidgetFonts {
  urls: FontFiles
  data: FontFiles
  /** False if a file could not be loaded. */
  complete: boolean
}

export const widgetFontWeights = [400, 700, 800, 900]

let loaded: Promise<WidgetFonts> | undefined

/** Finds the files of the app's Persian font in its own style sheets, and loads them once. */
export function loadWidgetFonts() {
  loaded ??= loadFonts().then(fonts => {
    if (!fonts.complete) loaded = undefined
    return fonts
  })
  return loaded
}

async function loadFonts(): Promise<WidgetFonts> {
  const declared = findFontFiles()
  const urls = new Map(
    widgetFontWeights.flatMap(weight => {
      const nearest = nearestWeight([...declared.keys()], weight)
      return nearest === undefined ? [] : [[weight, declared.get(nearest)!] as const]
    }),
  )
  const files = new Map<string, string>()
  const load = async (address: string) => {
    const response = await fetch(address)
    if (response.ok) files.set(address, await readAsDataUrl(await response.blob()))
  }
  await Promise.allSettled([...new Set(urls.values())].map(load))
  const data = new Map(
    [...urls].flatMap(([weight, address]) => {
      const file = files.get(address)
      return file ? [[weight, file] as const] : []
    }),
  )
  return { urls, data, complete: data.size === urls.size }
}

const nearestWeight = (weights: number[], wanted: number) =>
  weights.reduce<number | undefined>(
    (best, weight) => (best === undefined || Math.abs(weight - wanted) < Math.abs(best - wanted) ? weight : best),
    undefined,
  )

function findFontFiles(): FontFiles {
  const families = getComputedStyle(document.documentElement).getPropertyValue('--font-persian')
  const family = unquote(families.split(',')[0]!)
  const files = new Map<number, string>()
  for (const sheet of document.styleSheets) {
    for (const rule of readRules(sheet)) {
      if (!(rule instanceof CSSFontFaceRule)) continue
      const { style } = rule
      if (family && unquote(style.getPropertyValue('font-family')) !== family) continue
      // A variable font names the range of its weights. Its lowest one stands for it, since it has no other file.
      const weight = Number.parseInt(style.getPropertyValue('font-weight'), 10)
      const address = /url\(\s*["']?([^"')]+)/.exec(style.getPropertyValue('src'))?.[1]
      if (weight && address) files.set(weight, new URL(address, sheet.href ?? document.baseURI).href)
    }
  }
  return files
}

const unquote = (name: string) => name.trim().replace(/^["']|["']$/g, '')

/** The rules of a sheet from another origin can't be read. */
function readRules(sheet: CSSStyleSheet): Iterable<CSSRule> {
  try {
    return sheet.cssRules
  } catch {
    return []
  }
}

/**
 * Declares the files as the font "VmWidget". Weights that share a file share a rule: a variable font would otherwise be
 * embedded four times in every picture.
 */
export function widgetFontFaces(files: FontFiles) {
  const weightsOf = new Map<string, number[]>()
  for (const [weight, file] of files) weightsOf.set(file, [...(weightsOf.get(file) ?? []), weight])
  return [...weightsOf]
    .map(([file, weights]) => {
      const range = `${Math.min(...weights)} ${Math.max(...weights)}`
      return `@font-face { font-family: "VmWidget"; font-weight: ${range}; src: url("${file}") format("woff2") }`
    })
    .join('\n')
}
