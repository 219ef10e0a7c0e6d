import { render } from '@testing-library/react'
import { expect, it } from 'vitest'
import { type AvatarConfig, avatarHairs, avatarSchema, avatarWears } from '../../data/avatar'
import { widgetIds } from '../../data/roomWidgets'
import { RoomWidgetLayer } from '../../widgets/RoomWidgetLayer'
import { SceneLayers } from '../SceneLayers'

const place = ['id', 'class', 'style', 'transform', 'opacity', 'clip-path', 'aria-hidden', 'pointer-events']
const paint = [
  ...['fill', 'fill-opacity', 'stroke', 'stroke-width', 'stroke-opacity'],
  ...['stroke-linecap', 'stroke-linejoin', 'stroke-dasharray'],
]
const box = ['x', 'y', 'width', 'height']

/** What `paintSvg` paints, or may pass over. */
const known: Record<string, string[]> = {
  svg: [...place, ...paint, ...box, 'viewBox', 'overflow', 'role', 'aria-label', 'data-widget'],
  g: [...place, ...paint],
  path: [...place, ...paint, 'd'],
  rect: [...place, ...paint, ...box, 'rx'],
  circle: [...place, ...paint, 'cx', 'cy', 'r'],
  ellipse: [...place, ...paint, 'cx', 'cy', 'rx', 'ry'],
  text: ['x', 'y', 'fill', 'font-size', 'font-weight', 'text-anchor', 'direction'],
  defs: [],
  clipPath: ['id'],
  pattern: ['id', 'width', 'height', 'patternUnits'],
  linearGradient: ['id', 'x1', 'y1', 'x2', 'y2'],
  radialGradient: ['id', 'cx', 'cy', 'r'],
  stop: ['offset', 'stop-color', 'stop-opacity'],
}

function unknownArt(drawing: Element) {
  return [...drawing.querySelectorAll('svg, svg *')].flatMap(({ tagName, attributes }) =>
    [...attributes].filter(({ name }) => !known[tagName]?.includes(name)).map(({ name }) => `${tagName} ${name}`),
  )
}

const furnished = avatarSchema.parse({ lamp: true, glasses: 'round', headphones: true })
const looks: AvatarConfig[] = [
  ...avatarHairs.map(hair => ({ ...furnished, hair })),
  ...avatarWears.map(wear => ({ ...furnished, wear })),
  ...(['hoodie', 'sweater', 'shirt'] as const).map(outfit => ({ ...furnished, outfit })),
  ...(['night', 'dawn', 'forest', 'ocean', 'library'] as const).map(background => ({ ...furnished, background })),
  ...(['monstera', 'cactus', 'flowers'] as const).map(plant => ({ ...furnished, plant })),
  ...(['open', 'stack', 'notebook'] as const).map(book => ({ ...furnished, book })),
]

it('knows all that the art is drawn with', () => {
  const unknown = looks.flatMap(config => {
    const scene = { config, uid: 'scene', away: false, motion: 'off', composite: false, portrait: false } as const
    const frame = { margin: 0, bounds: [0, 0, 240, 200], corner: 0, cropped: false, widgets: [] } as const
    return unknownArt(render(<SceneLayers {...scene} {...frame} />).container)
  })
  for (const layer of ['back', 'front'] as const) {
    unknown.push(...unknownArt(render(<RoomWidgetLayer framing="desk" layer={layer} widgets={widgetIds} />).container))
  }
  expect([...new Set(unknown)]).toEqual([])
})
