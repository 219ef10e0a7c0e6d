/*
 * Makes media for a book: a sound computed sample by sample, a picture of a drawn figure, and a
 * short film of a light running along the neuron. The sound needs no browser. The picture and the
 * film each open a sheet with the figure, photograph it and close the sheet again. For the film,
 * the photograph goes back into the page as the background of a canvas, which is recorded while it
 * is drawn.
 */
import type { Browser } from 'playwright-core'
import type { SampleBook } from '../../server/library/sampleBooks'
import { drawFigure } from './figures'
import { openSheet, takePicture } from './press'

/** Six tones, an octave apart but for the last, as a sound file. */
export function playTones(): Buffer {
  // Each tone gets 8800 samples. The highest pitch, 3400, stays below 4000, half the rate, above
  // which a tone would come out as a false lower one.
  const [rate, seconds] = [8000, 1.1]
  const samples = [110, 220, 440, 880, 1760, 3400].flatMap(pitch =>
    Array.from({ length: rate * seconds }, (_, index) => {
      // The volume rises over the first 400 samples and falls to zero over the 400 before sample
      // 8000: index 200 and index 7800 both give 0.5. The last 800 samples are silent and part the
      // tones. Without the slopes each tone would start and stop with a click.
      const fade = Math.min(1, index / 400, Math.max(0, rate * (seconds - 0.1) - index) / 400)
      return Math.round(Math.sin((index / rate) * pitch * 2 * Math.PI) * fade * 9000)
    }),
  )
  const sound = Buffer.alloc(44 + samples.length * 2)
  sound.write('RIFF', 0)
  // The size in the header leaves out the first 8 bytes, which are the mark and the size itself.
  sound.writeUInt32LE(sound.length - 8, 4)
  sound.write('WAVEfmt ', 8)
  sound.writeUInt32LE(16, 16)
  sound.writeUInt16LE(1, 20)
  sound.writeUInt16LE(1, 22)
  sound.writeUInt32LE(rate, 24)
  sound.writeUInt32LE(rate * 2, 28)
  sound.writeUInt16LE(2, 32)
  sound.writeUInt16LE(16, 34)
  sound.write('data', 36)
  sound.writeUInt32LE(samples.length * 2, 40)
  for (const [index, sample] of samples.entries()) sound.writeInt16LE(sample, 44 + index * 2)
  return sound
}

export async function drawPicture(browser: Browser, book: SampleBook, figure: string): Promise<Buffer> {
  const page = await openSheet(browser, book, `<figure style="margin:0;width:540px">${drawFigure(figure)}</figure>`)
  const picture = await takePicture(page, 'figure', 1080)
  await page.close()
  return picture
}

/** A pulse that runs along the drawn neuron, filmed as it runs. */
export async function filmPulse(browser: Browser, book: SampleBook): Promise<Buffer> {
  const page = await openSheet(browser, book, `<figure style="margin:0;width:540px">${drawFigure('neuron')}</figure>`)
  // The function below runs in the browser and cannot reach variables out here, so the picture is
  // handed over as base64 text. The film comes back the same way.
  const still = (await takePicture(page, 'figure', 800)).toString('base64')
  const film = await page.evaluate(async source => {
    const picture = new Image()
    picture.src = `data:image/webp;base64,${source}`
    await picture.decode()
    const canvas = document.createElement('canvas')
    canvas.width = 800
    // The video format wants even sides, so an odd height loses one row: 451 becomes 450.
    canvas.height = Math.floor(picture.height / 2) * 2
    const brush = canvas.getContext('2d') as CanvasRenderingContext2D
    const scale = 800 / 540
    // The drawing lies 12 pixels within its frame, 400 units on 516 pixels.
    const place = (units: number) => (12 + (units * 516) / 400) * scale
    const recorder = new MediaRecorder(canvas.captureStream(24), {
      mimeType: 'video/mp4;codecs=avc1.42E01E',
      videoBitsPerSecond: 350_000,
    })
    const parts: Blob[] = []
    recorder.ondataavailable = ({ data }) => parts.push(data)
    // The handler is set before recording starts, and `ended` is awaited after the stop. The
    // recorder hands over its data before it reports the stop, so `parts` is complete when it is
    // read.
    const ended = new Promise(resolve => {
      recorder.onstop = resolve
    })
    recorder.start()
    const start = performance.now()
    await new Promise<void>(resolve => {
      const draw = () => {
        const elapsedSeconds = (performance.now() - start) / 1000
        // Painting the still again wipes out the glow of the frame before.
        brush.drawImage(picture, 0, 0)
        // The pulse goes from 100 to 370 units in two seconds and starts over, so six seconds show
        // three runs. After one second it is at 235 units, about 467 pixels on the canvas.
        const [x, y] = [place(100 + ((elapsedSeconds % 2) / 2) * 270), place(96)]
        const glow = brush.createRadialGradient(x, y, 2, x, y, 46)
        glow.addColorStop(0, '#fff')
        glow.addColorStop(0.3, '#f59e0b')
        glow.addColorStop(1, '#f59e0b00')
        brush.fillStyle = glow
        brush.fillRect(x - 50, y - 50, 100, 100)
        if (elapsedSeconds < 6) requestAnimationFrame(draw)
        else resolve()
      }
      draw()
    })
    recorder.stop()
    await ended
    const bytes = new Uint8Array(await new Blob(parts).arrayBuffer())
    // Bytes are turned into characters one by one, since passing a whole film as arguments of a
    // single call could exceed the engine's limit.
    return btoa(Array.from(bytes, byte => String.fromCharCode(byte)).join(''))
  }, still)
  await page.close()
  return Buffer.from(film, 'base64')
}
