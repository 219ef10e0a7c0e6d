import { encodeOnWhite } from '../capture/encodeOnWhite'

interface JpegPage {
  jpeg: Uint8Array
  /** The size in pixels. */
  width: number
  height: number
}

/** Shrinks a picture to the given longest side and encodes it as JPEG. Rejects if it can't be decoded or encoded. */
export async function imageToJpeg(image: Blob, longestSide = 1800, quality = 0.82): Promise<JpegPage> {
  const bitmap = await createImageBitmap(image)
  try {
    const factor = Math.min(1, longestSide / Math.max(bitmap.width, bitmap.height))
    const size = { width: Math.round(bitmap.width * factor) || 1, height: Math.round(bitmap.height * factor) || 1 }
    const encoded = await encodeOnWhite(bitmap, size, 'image/jpeg', quality)
    if (!encoded) throw new Error('encode failed')
    return { jpeg: new Uint8Array(await encoded.arrayBuffer()), ...size }
  } finally {
    // A phone runs out of memory on a dozen photos if their pixels wait for the garbage collector.
    bitmap.close()
  }
}

/** The width of an A4 sheet, in points. */
const pageWidth = 595

type Piece = string | Uint8Array

/**
 * The catalogue and the page tree come first. Then each page takes three objects: itself, its content and its image.
 */
const pageObjectNumber = (index: number) => 3 + 3 * index

function pageObjects({ jpeg, width, height }: JpegPage, index: number): Piece[][] {
  const number = pageObjectNumber(index)
  const pageHeight = Math.round((height / width) * pageWidth)
  const resources = `/Resources << /XObject << /Im0 ${number + 2} 0 R >> >>`
  const content = `q ${pageWidth} 0 0 ${pageHeight} 0 0 cm /Im0 Do Q`
  const format = '/ColorSpace /DeviceRGB /BitsPerComponent 8 /Filter /DCTDecode'
  return [
    [
      `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 ${pageWidth} ${pageHeight}] ${resources} /Contents ${number + 1} 0 R >>`,
    ],
    [`<< /Length ${content.length} >>\nstream\n${content}\nendstream`],
    [
      `<< /Type /XObject /Subtype /Image /Width ${width} /Height ${height} ${format} /Length ${jpeg.length} >>\nstream\n`,
      jpeg,
      '\nendstream',
    ],
  ]
}

/** Returns a PDF file with one page for each picture. The JPEG data is copied in as it is. */
export function jpegPagesToPdf(pages: readonly JpegPage[]): Uint8Array<ArrayBuffer> {
  const kids = pages.map((_, index) => `${pageObjectNumber(index)} 0 R`).join(' ')
  const objects = [
    ['<< /Type /Catalog /Pages 2 0 R >>'],
    [`<< /Type /Pages /Kids [${kids}] /Count ${pages.length} >>`],
    ...pages.flatMap(pageObjects),
  ]

  const encoder = new TextEncoder()
  const chunks: { at: number; bytes: Uint8Array }[] = []
  let size = 0
  /** Returns the offset in bytes at which the pieces begin. */
  function write(...pieces: Piece[]) {
    const start = size
    for (const piece of pieces) {
      const bytes = typeof piece === 'string' ? encoder.encode(piece) : piece
      chunks.push({ at: size, bytes })
      size += bytes.length
    }
    return start
  }

  // The letters beyond ASCII tell other programs that the file is binary.
  write('%PDF-1.4\n%âãÏÓ\n')
  const offsets = objects.map((body, index) => write(`${index + 1} 0 obj\n`, ...body, '\nendobj\n'))
  const entries = offsets.map(offset => `${String(offset).padStart(10, '0')} 00000 n \n`)
  const table = write(`xref\n0 ${objects.length + 1}\n0000000000 65535 f \n`, ...entries)
  write(`trailer\n<< /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${table}\n%%EOF\n`)

  const file = new Uint8Array(size)
  for (const { at, bytes } of chunks) file.set(bytes, at)
  return file
}
