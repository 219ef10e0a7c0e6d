// Renders the brand videos and the poster from the vector art. Needs ffmpeg: nice npx tsx scripts/assets/brandVideos.ts
import { execFileSync } from 'node:child_process'
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { chromium } from 'playwright-core'
import { createElement, type ReactElement } from 'react'
import { renderToStaticMarkup } from 'react-dom/server'
import { createServer } from 'vite'
import { cycleSeconds, flickerSeconds } from '../../src/ui/brand/burn/burnCycle'
import { findChromium, root } from '../prepare.mjs'

interface Film {
  name: string
  art: ReactElement
  /** The part of the drawing space that the video shows. */
  viewBox: string
  width: number
  height: number
  seconds: number
  hasPoster?: boolean
}

const framesPerSecond = 30
const folder = path.join(root, 'public/brand')

// The art imports a CSS module, which only Vite can load.
const vite = await createServer({
  root,
  configFile: false,
  optimizeDeps: { noDiscovery: true },
  server: { middlewareMode: true, ws: false, watch: null },
})
const { BurningMarkArt } = await vite.ssrLoadModule('/src/ui/brand/burn/BurningMarkArt.tsx')
const { SparkFlameArt } = await vite.ssrLoadModule('/src/ui/brand/burn/SparkFlameArt.tsx')
const { default: styles } = await vite.ssrLoadModule('/src/ui/brand/burn/burn.module.css?inline')
await vite.close()

const films: Film[] = [
  {
    name: 'burning-mark',
    art: createElement(BurningMarkArt, { size: 150, label: '' }),
    viewBox: '0 0 120 120',
    width: 300,
    height: 300,
    seconds: cycleSeconds,
    hasPoster: true,
  },
  {
    name: 'spark-flame',
    art: createElement(SparkFlameArt, { height: 56 }),
    // This is where SparkFlame places its video, so both forms put the flame on the same spot.
    viewBox: '30.4 -4.133 72.8 63.933',
    width: 208,
    height: 182,
    seconds: flickerSeconds,
  },
]

mkdirSync(folder, { recursive: true })
const browser = await chromium.launch({ executablePath: findChromium() ?? undefined })
for (const film of films) {
  const frames = mkdtempSync(path.join(tmpdir(), 'brand-frames-'))
  await drawFrames(film, frames)
  encode(film, frames)
  rmSync(frames, { recursive: true })
}
await browser.close()

async function drawFrames({ art, viewBox, width, height, seconds }: Film, frames: string) {
  const page = await browser.newPage({ viewport: { width, height } })
  const fillPage = 'body { margin: 0 } svg { display: block; width: 100vw; height: 100vh }'
  await page.setContent(`<style>${fillPage} ${styles}</style>${renderToStaticMarkup(art)}`)
  await page.evaluate(box => document.querySelector('svg')!.setAttribute('viewBox', box), viewBox)
  await page.evaluate(closeLoops, seconds)
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setDefaultBackgroundColorOverride', { color: { r: 0, g: 0, b: 0, a: 0 } })
  const count = Math.round(seconds * framesPerSecond)
  for (let frame = 0; frame < count; frame++) {
    await page.evaluate(showMoment, (frame / count) * seconds)
    const { data } = await devtools.send('Page.captureScreenshot', { optimizeForSpeed: true })
    writeFileSync(path.join(frames, `${frame}.png`), Buffer.from(data, 'base64'))
  }
  await page.close()
}

/**
 * Runs in the page. The tongues, the envelope and the embers have loops of their own lengths, and would jump where the
 * video starts again. So each is stretched to fit into the video a whole number of times, keeping its first frame.
 */
function closeLoops(seconds: number) {
  for (const loop of document.querySelectorAll('animate')) {
    const length = loop.getSimpleDuration()
    const stretch = seconds / Math.round(seconds / length) / length
    loop.setAttribute('dur', `${length * stretch}s`)
    loop.setAttribute('begin', `${Number.parseFloat(loop.getAttribute('begin')!) * stretch}s`)
  }
  for (const animation of document.getAnimations()) {
    const length = Number(animation.effect!.getTiming().duration) / 1000
    animation.playbackRate = (Math.round(seconds / length) * length) / seconds
  }
}

/** Runs in the page. */
function showMoment(seconds: number) {
  const svg = document.querySelector('svg')!
  svg.pauseAnimations()
  svg.setCurrentTime(seconds)
  for (const animation of document.getAnimations()) {
    animation.pause()
    animation.currentTime = seconds * 1000 * animation.playbackRate
  }
}

function encode({ name, hasPoster }: Film, frames: string) {
  const ffmpeg = (options: string, file: string) =>
    execFileSync('ffmpeg', [
      ...`-y -loglevel error -framerate ${framesPerSecond} -i`.split(' '),
      path.join(frames, '%d.png'),
      ...`-threads 2 ${options}`.split(' '),
      path.join(folder, file),
    ])
  // Transparent pixels are black, and the encoder would smear that into a dark fringe. So the colours are spread
  // outwards under the transparency first.
  const filters = [
    'format=rgba,split=3[a][b][c]',
    '[a]format=gbrap16le,premultiply=inplace=1,gblur=sigma=4,unpremultiply=inplace=1,format=rgb24[spread]',
    '[b]lut=a=val*16[solid]',
    '[spread][solid]overlay=format=rgb[colour]',
    '[c]alphaextract[alpha]',
    '[colour][alpha]alphamerge,scale=out_color_matrix=bt709',
  ].join(';')
  // Without the colour tags a player guesses, and the lime shifts when the video takes over from the poster.
  const tags = '-colorspace bt709 -color_primaries bt709 -color_trc iec61966-2-1'
  const vp9 = '-c:v libvpx-vp9 -pix_fmt yuva420p -b:v 0 -crf 45 -g 300 -cpu-used 2'
  ffmpeg(`-filter_complex ${filters} ${tags} ${vp9}`, `${name}.webm`)
  if (hasPoster) ffmpeg('-frames:v 1 -c:v libwebp -quality 75', `${name}.webp`)
}
