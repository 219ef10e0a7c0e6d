// A canvas keeps the compositor's copy of its last picture even after it is cleared, until the garbage collector takes
// the canvas. The collector doesn't see how large that copy is and would let hundreds pile up, so canvases are reused.
// A 2D context frees its picture at once, but drawing into it costs frames while scrolling.

const spares: HTMLCanvasElement[] = []
const mostSpares = 8

/** Returns an empty canvas that fills its parent. */
export const takeCanvas = () =>
  spares.pop() ??
  Object.assign(document.createElement('canvas'), { width: 0, height: 0, className: 'size-full [object-fit:inherit]' })

export function showBitmap(canvas: HTMLCanvasElement | null, bitmap: ImageBitmap) {
  if (!canvas) return bitmap.close()
  resize(canvas, bitmap.width, bitmap.height)
  canvas.getContext('bitmaprenderer')?.transferFromImageBitmap(bitmap)
}

export function returnCanvas(canvas: HTMLCanvasElement) {
  canvas.remove()
  if (canvas.width > 0) {
    // Clearing fills the canvas with a blank picture of its size, so it is shrunk first.
    resize(canvas, 1, 1)
    canvas.getContext('bitmaprenderer')?.transferFromImageBitmap(null)
    resize(canvas, 0, 0)
  }
  if (spares.length < mostSpares) spares.push(canvas)
}

function resize(canvas: HTMLCanvasElement, width: number, height: number) {
  canvas.width = width
  canvas.height = height
}
