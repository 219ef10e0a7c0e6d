/**
 * Draws a picture at the given size and encodes it, or resolves to null if the browser can't. The white ground keeps
 * transparent parts from turning black.
 */
export async function encodeOnWhite(
  picture: CanvasImageSource,
  { width, height }: { width: number; height: number },
  mediaType: string,
  quality?: number,
): Promise<Blob | null> {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const context = canvas.getContext('2d')
  if (!context) throw new Error('no 2d context')
  context.fillStyle = '#fff'
  context.fillRect(0, 0, width, height)
  context.drawImage(picture, 0, 0, width, height)
  return new Promise(resolve => canvas.toBlob(resolve, mediaType, quality))
}

/** The clipboard takes no other kind of picture than PNG. */
export async function encodeCaptureAsPng(blob: Blob): Promise<Blob> {
  const picture = await createImageBitmap(blob)
  try {
    const png = await encodeOnWhite(picture, picture, 'image/png')
    if (!png) throw new Error('png encode failed')
    return png
  } finally {
    picture.close()
  }
}
