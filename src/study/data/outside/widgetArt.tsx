import { createRoot } from 'react-dom/client'
import type { AvatarConfig } from '@/avatar/data/avatar'
import { FramedAvatarScene } from '@/avatar/scene/FramedAvatarScene'
import { nextFrame } from '@/core/time/nextFrame'
import { wait } from '@/core/time/wait'
import { getNativeWidgetArtKey, setNativeWidgetArt } from '../timer/nativeTimer'

// The Android home-screen widget shows the student's avatar at the desk or away from it. This module renders both.

type Activity = 'focus' | 'break'

const width = 480
const height = 267

/** The exported SVG has no access to the page's style sheets, so these properties are copied into inline styles. */
const carriedStyles = ['opacity', 'visibility', 'display', 'transform', 'transform-origin', 'transform-box', 'color']

async function renderWidgetArtSvg(config: AvatarConfig, activity: Activity): Promise<string> {
  const container = document.createElement('div')
  container.setAttribute('aria-hidden', 'true')
  container.style.cssText = `position:fixed;left:-10000px;top:0;width:${width}px;height:${height}px;pointer-events:none;contain:strict`
  document.body.append(container)
  const root = createRoot(container)
  try {
    root.render(<FramedAvatarScene config={config} activity={activity} animated={false} wide className="size-full" />)
    await wait(1200)
    await nextFrame()
    await nextFrame()
    const scene = container.querySelector('svg')
    if (!scene) throw new Error('no scene')
    return copyWithStyles(scene)
  } finally {
    root.unmount()
    container.remove()
  }
}

function copyWithStyles(scene: SVGSVGElement) {
  const copy = scene.cloneNode(true) as SVGSVGElement
  const copied = [copy, ...copy.querySelectorAll<SVGElement>('*')]
  for (const [index, element] of [scene, ...scene.querySelectorAll('*')].entries()) {
    if (!element.hasAttribute('class')) continue
    const target = copied[index]!
    const styles = getComputedStyle(element)
    for (const name of carriedStyles) {
      const value = styles.getPropertyValue(name)
      // The values none and auto need no copying, except for `display`, where none must keep the element hidden.
      const says = value && (name === 'display' || (value !== 'none' && value !== 'auto'))
      if (says) target.style.setProperty(name, value)
    }
    target.removeAttribute('class')
  }
  copy.setAttribute('xmlns', 'http://www.w3.org/2000/svg')
  copy.setAttribute('width', String(width))
  copy.setAttribute('height', String(height))
  copy.setAttribute('preserveAspectRatio', 'xMidYMid slice')
  return new XMLSerializer().serializeToString(copy)
}

/** Returns the picture as a Base64-encoded PNG. */
async function renderWidgetArtPng(config: AvatarConfig, activity: Activity): Promise<string> {
  const image = new Image()
  image.src = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(await renderWidgetArtSvg(config, activity))}`
  await image.decode()
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const context = canvas.getContext('2d')
  if (!context) throw new Error('no canvas')
  context.drawImage(image, 0, 0, width, height)
  return canvas.toDataURL('image/png').replace('data:image/png;base64,', '')
}

/** Sends new pictures to the widget, unless those it has were drawn from the same avatar. */
export async function updateWidgetArt(config: AvatarConfig, isCancelled: () => boolean) {
  const key = `1:${JSON.stringify(config)}`
  if ((await getNativeWidgetArtKey()) === key) return
  const seated = await renderWidgetArtPng(config, 'focus')
  const away = await renderWidgetArtPng(config, 'break')
  if (!isCancelled()) await setNativeWidgetArt({ seated, away, key })
}
