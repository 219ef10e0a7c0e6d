import { useEffect, useState } from 'react'
import type { WidgetDesign } from '../data/widgetRecords'
import { widgetBaseCss } from './baseCss'
import { fillWidgetNumbers, type WidgetVars } from './fillTemplate'
import { linkWidgetAssets } from './widgetAssets'
import { loadWidgetFonts, widgetFontFaces } from './widgetFonts'

/** Returns the HTML page for a frame that shows the design, or null while it is being built. */
export function useWidgetPreviewPage(design: WidgetDesign | null, vars: WidgetVars, still: boolean) {
  const [built, setBuilt] = useState({ of: '', page: '' })
  const wanted = design ? [design.id, design.revision, Object.values(vars), still].join() : ''
  const template = design && linkWidgetAssets(fillWidgetNumbers(design.html, vars))

  useEffect(() => {
    if (!template) return
    let left = false
    void loadWidgetFonts().then(({ urls }) => {
      if (!left) setBuilt({ of: wanted, page: buildPage(template, widgetFontFaces(urls), still) })
    })
    return () => {
      left = true
    }
  }, [wanted, template, still])

  return wanted && built.of === wanted ? built.page : null
}

const buildPage = (template: string, fontFaces: string, still: boolean) =>
  `<!doctype html><html dir="rtl"><head><meta charset="utf-8"><style>${fontFaces}${widgetBaseCss}</style></head>` +
  `<body><div class="hw-stage${still ? ' hw-still' : ''}">${template}</div></body></html>`
