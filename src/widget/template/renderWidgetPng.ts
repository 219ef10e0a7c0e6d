import { wait } from '@/core/time/wait'
import { stageSize, widgetBaseCss } from './baseCss'
import { fillWidgetNumbers, type WidgetVars } from './fillTemplate'
import { parseWidgetHtml } from './parseWidgetHtml'
import { embedWidgetAssets } from './widgetAssets'
import { loadWidgetFonts, widgetFontFaces } from './widgetFonts'

const pictureSize = 384
const pngPrefix = 'data:image/png;base64,'
/** Embedded fonts and pictures may be drawn a moment after the picture counts as decoded. */
const settleMs = 60

/**
 * Draws a template, and returns the picture as Base64. A TypeError means that a font or an asset could not be loaded for
 * lack of a network.
 */
export async function renderWidgetPng(html: string, vars: WidgetVars) {
  const [fonts, template] = await Promise.all([loadWidgetFonts(), embedWidgetAssets(fillWidgetNumbers(html, vars))])
  if (!fonts.complete) throw new TypeError('a font weight did not load')

  const image = new Image()
  // It has to be a data URL: a canvas counts as tainted by HTML from a blob, and can't be read after that.
  image.src = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(buildSvg(template, widgetFontFaces(fonts.data)))}`
  await image.decode()
  await wait(settleMs)

  const canvas = document.createElement('canvas')
  canvas.width = pictureSize
  canvas.height = pictureSize
  const context = canvas.getContext('2d')
  if (!context) throw new Error('no canvas')
  context.drawImage(image, 0, 0, pictureSize, pictureSize)
  return canvas.toDataURL('image/png').slice(pngPrefix.length)
}

function buildSvg(template: string, fontFaces: string) {
  const serializer = new XMLSerializer()
  const markup = [...parseWidgetHtml(template).childNodes].map(node => serializer.serializeToString(node)).join('')
  return [
    `<svg xmlns="http://www.w3.org/2000/svg" width="${pictureSize}" height="${pictureSize}"`,
    ` viewBox="0 0 ${stageSize} ${stageSize}">`,
    `<foreignObject x="0" y="0" width="${stageSize}" height="${stageSize}">`,
    '<div xmlns="http://www.w3.org/1999/xhtml" class="hw-stage hw-still">',
    `<style>${escapeXml(fontFaces + widgetBaseCss)}</style>${markup}`,
    '</div></foreignObject></svg>',
  ].join('')
}

const escapeXml = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;')
