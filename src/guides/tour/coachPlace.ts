/** A rectangle in viewport coordinates, in px. */
export interface Rect {
  x: number
  y: number
  width: number
  height: number
}

/** The lit area around a target, with its corner radius. */
export interface Hole extends Rect {
  radius: number
}

export interface View {
  width: number
  height: number
  /** The heights that the system bars cover. */
  insetTop: number
  insetBottom: number
}

export interface CardPlace {
  x: number
  y: number
  side: 'top' | 'bottom' | 'center'
  /** The arrow's distance from the card's left edge, or null when it would point at nothing. */
  arrow: number | null
}

const gap = 14
const margin = 16
const arrowRoom = 24

export const coachCardWidth = (view: Pick<View, 'width'>) => Math.min(340, view.width - 2 * margin)

interface HoleShape {
  pad?: number
  shape?: 'circle' | 'pill'
}

export function holeAround(target: Rect, radius: number, view: View, { pad = 6, shape }: HoleShape): Hole {
  const x = Math.max(0, target.x - pad)
  const y = Math.max(0, target.y - pad)
  const width = Math.max(0, Math.min(view.width, target.x + target.width + pad) - x)
  const height = Math.max(0, Math.min(view.height, target.y + target.height + pad) - y)
  return { x, y, width, height, radius: shape ? Math.min(width, height) / 2 : radius + pad }
}

const clamp = (value: number, min: number, max: number) => Math.max(min, Math.min(value, Math.max(min, max)))

/** Places the card above or below the hole, on a side where it fits. Without a hole the card is centred. */
export function placeCoachCard(
  hole: Hole | null,
  card: { width: number; height: number },
  view: View,
  preferred?: 'top' | 'bottom',
): CardPlace {
  const top = view.insetTop + margin
  const bottom = view.height - view.insetBottom - margin
  const keepY = (y: number) => clamp(y, top, bottom - card.height)
  const keepX = (x: number) => clamp(x, margin, view.width - margin - card.width)
  if (!hole) {
    const x = keepX((view.width - card.width) / 2)
    return { x, y: keepY((view.height - card.height) / 2), side: 'center', arrow: null }
  }

  const holeEnd = hole.y + hole.height
  const room = { bottom: bottom - (holeEnd + gap), top: hole.y - gap - top }
  const wanted = preferred ?? 'bottom'
  const other = wanted === 'bottom' ? 'top' : 'bottom'
  const roomier = room.bottom >= room.top ? 'bottom' : 'top'
  const side = [wanted, other].find(side => room[side as keyof typeof room] >= card.height) ?? preferred ?? roomier

  const middle = hole.x + hole.width / 2
  const x = keepX(middle - card.width / 2)
  const y = keepY(side === 'bottom' ? holeEnd + gap : hole.y - gap - card.height)
  const isOver = side === 'bottom' ? y < holeEnd : y + card.height > hole.y
  return {
    x,
    y,
    side: side as 'top' | 'bottom',
    arrow: isOver ? null : clamp(middle - x, arrowRoom, card.width - arrowRoom),
  }
}
