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
/** A target should stay this far from the top and the bottom of the window, where bars cover the page. */
const edge = { top: 64, bottom: 96 }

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
  // A card that fits on neither side lies over the target. It covers the end, since the beginning says what it is.
  const roomier = room.top > room.bottom && room.top > card.height / 2 ? 'top' : 'bottom'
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

/**
 * Returns where the top of the target should be in the window, so that the card has room beside it. A target that is
 * well in view stays where it is if the card fits, and otherwise moves to the middle, or as far up or down as needed.
 * `reach` says how far the page can be scrolled to move it up and down.
 */
export function seatTarget(
  target: Rect,
  card: { width: number; height: number },
  view: View,
  step: HoleShape & { side?: 'top' | 'bottom' },
  reach: { up: number; down: number },
): number {
  const highest = edge.top
  const lowest = view.height - edge.bottom - target.height
  const isInView = (y: number) => y >= highest && y <= lowest
  const leavesRoom = (y: number) =>
    placeCoachCard(holeAround({ ...target, y }, 0, view, step), card, view, step.side).arrow !== null
  const keepY = (y: number) => clamp(y, target.y - reach.up, target.y + reach.down)

  if (isInView(target.y) && leavesRoom(target.y)) return target.y
  const seats = [(view.height - target.height) / 2, highest, lowest].map(keepY)
  const seat = seats.find(y => isInView(y) && leavesRoom(y)) ?? seats.find(leavesRoom)
  if (seat !== undefined) return seat
  // The card has to lie over the target. A long list that begins in view needn't move for that.
  const isLong = target.height > view.height && target.y >= highest && target.y < view.height / 2
  return isLong ? target.y : keepY(highest)
}
