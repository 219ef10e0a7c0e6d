import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { createSerialQueue } from '@/core/serialQueue'
import { minuteMs } from '@/core/time/durations'
import { nextFrame } from '@/core/time/nextFrame'
import type { AvatarConfig } from '../../data/avatar'
import { placedWidgets } from '../../data/roomWidgets'
import { loadSceneArt } from '../AvatarScene'
import { FramedAvatarScene } from '../FramedAvatarScene'
import { clearCanvas, newContext, paintSvg } from './paintSvg'

// A scene has some 150 shapes, and dozens of scenes keep a cheap phone busy in each frame of a scroll. So those that don't
// move are painted once and shown as pictures.

interface StillScene {
  config: AvatarConfig
  /** True while the student is not at the desk. */
  away: boolean
  /** How much more of the room is seen at each side, in scene units. */
  margin: number
}

/** The addresses of all pictures so far. One takes some 10 kB, so those of a full study room may stay. */
const pictures = new Map<string, Promise<string>>()

const inTurn = createSerialQueue()
let workshop: ReturnType<typeof openWorkshop> | undefined

/** Returns the address of the scene's picture, which is painted for an element of this width. */
export function pictureOfScene(scene: StillScene, width: number) {
  const pixels = Math.ceil(width * devicePixelRatio)
  const key = JSON.stringify([scene, pixels])
  const known = pictures.get(key)
  if (known) return known
  const picture = new Promise<string>((resolve, reject) => {
    // The next scene's turn comes when this one is painted. The browser compresses it on another thread.
    const keep = (file: Blob | null) => (file ? resolve(URL.createObjectURL(file)) : reject(new Error('No picture')))
    inTurn(async () => (await paintScene(scene, pixels)).toBlob(keep, 'image/webp', 0.95)).catch(reject)
  })
  pictures.set(key, picture)
  picture.catch(() => pictures.delete(key))
  return picture
}

async function paintScene({ config, away, margin }: StillScene, width: number) {
  const widgets = placedWidgets(config.widgets).length
  await loadSceneArt()
  // If this art can't be fetched, the scene should fail at once and not hold up the next ones.
  if (widgets > 0) await import('../../widgets/RoomWidgetLayer')
  workshop ??= openWorkshop()
  const { box, root, easel } = workshop
  flushSync(() =>
    root.render(
      <FramedAvatarScene
        // The clock on the wall reads the time when it is mounted.
        key={Math.floor(Date.now() / minuteMs)}
        config={config}
        activity={away ? 'paused' : 'focus'}
        animated={false}
        radius={0}
        wide={margin}
      />,
    ),
  )
  await widgetsDrawn(box, widgets)
  clearCanvas(easel, { width, height: Math.round((width * 200) / (240 + 2 * margin)) })
  paintSvg(easel, box.querySelector('svg')!)
  return easel.canvas
}

/**
 * React draws the scenes in a hidden box. It is in the document, since the style sheets say how the art looks at rest, but
 * the browser never lays it out.
 */
function openWorkshop() {
  const box = document.createElement('div')
  box.hidden = true
  document.body.append(box)
  return { box, root: createRoot(box), easel: newContext() }
}

/** React draws lazy art a moment later when it is the first of its kind, even if the code is there. */
async function widgetsDrawn(box: HTMLElement, count: number) {
  for (let frames = 0; box.querySelectorAll('[data-widget]').length < count; frames++) {
    if (frames > 30) throw new Error('The art of the widgets is missing')
    await nextFrame()
  }
}
