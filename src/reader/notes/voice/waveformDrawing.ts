/*
 * Turns a live audio stream into a row of bars that runs leftwards over a canvas. On animation
 * frames a level is read from the analyser and added to a bounded list, and the whole row is drawn
 * anew from that list. A resize observer keeps the canvas sharp and supplies the size that the
 * drawing works with.
 */
import { clamp } from '@/core/clamp'

const bar = { width: 3, gap: 1, radius: 1.5, minHeight: 4 }
const fadeWidth = 24
const readingGapMs = 30
/**
 * At 4 px a bar, 320 levels fill 1280 px; a wider canvas stays blank at its left.
 */
const levelsKept = 320

/** Returns the mean of the band in which speech lies. */
function readLevel(analyser: AnalyserNode) {
  const bins = new Uint8Array(analyser.frequencyBinCount)
  analyser.getByteFrequencyData(bins)
  // An fftSize of 256 gives 128 bins, so the band runs from bin 6 up to and including bin 50.
  const band = bins.subarray(Math.floor(bins.length * 0.05), Math.floor(bins.length * 0.4))
  return clamp(band.reduce((sum, value) => sum + value, 0) / band.length / 255, 0.05, 1)
}

function drawBars(pen: CanvasRenderingContext2D, levels: number[], width: number, height: number) {
  const step = bar.width + bar.gap
  pen.clearRect(0, 0, width, height)
  for (let age = 0; age < Math.min(levels.length, Math.floor(width / step)); age++) {
    const level = levels.at(-1 - age)!
    const barHeight = Math.max(bar.minHeight, level * height * 0.8)
    pen.globalAlpha = 0.4 + 0.6 * level
    pen.beginPath()
    pen.roundRect(width - (age + 1) * step, (height - barHeight) / 2, bar.width, barHeight, bar.radius)
    pen.fill()
  }
}

const fade = `min(${fadeWidth}px, 30%)`

export const edgeFadeMask = `linear-gradient(to right, transparent, #000 ${fade}, #000 calc(100% - ${fade}), transparent)`

/** Draws the stream's recent levels on the canvas, the newest at its right edge. Returns its cleanup. */
export function drawLiveLevels(canvas: HTMLCanvasElement, stream: MediaStream) {
  const pen = canvas.getContext('2d')!
  const audio = new AudioContext()
  const analyser = new AnalyserNode(audio, { fftSize: 256, smoothingTimeConstant: 0.8 })
  audio.createMediaStreamSource(stream).connect(analyser)

  let size = { width: 0, height: 0 }
  const resizing = new ResizeObserver(([entry]) => {
    size = entry!.contentRect
    const ratio = window.devicePixelRatio || 1
    // Setting the width or height resets the pen, so the scale doesn't add up over resizes, and
    // the colour has to be set again.
    canvas.width = size.width * ratio
    canvas.height = size.height * ratio
    pen.scale(ratio, ratio)
    pen.fillStyle = getComputedStyle(canvas).color
  })
  resizing.observe(canvas)

  const levels: number[] = []
  let readAt = 0
  let frame = requestAnimationFrame(function tick(now) {
    frame = requestAnimationFrame(tick)
    // At 60 frames a second, every second frame passes this check, about 33 ms after the last
    // reading.
    if (now - readAt < readingGapMs) return
    readAt = now
    levels.push(readLevel(analyser))
    if (levels.length > levelsKept) levels.shift()
    drawBars(pen, levels, size.width, size.height)
  })

  return () => {
    cancelAnimationFrame(frame)
    resizing.disconnect()
    void audio.close()
  }
}
