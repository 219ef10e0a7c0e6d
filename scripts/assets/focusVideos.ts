// Draws the focus videos, their previews and their posters. Needs ffmpeg, and some minutes for each:
//   nice npx tsx scripts/assets/focusVideos.ts [scene ...]
import { execFileSync, spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdirSync, readdirSync, readFileSync } from 'node:fs'
import path from 'node:path'
import { chromium, type Page } from 'playwright-core'
import { findChromium, root } from '../prepare.mjs'

const width = 720
const height = 1280
const framesPerSecond = 20
const seconds = 12
const scenes = path.join(import.meta.dirname, 'focusScenes')
const folder = path.join(root, 'server/media/files')

const readScene = (name: string) => readFileSync(path.join(scenes, `${name}.glsl`), 'utf8')
const allScenes = readdirSync(scenes).map(file => path.parse(file).name)
const asked = process.argv.slice(2)
const wanted = asked.length ? asked : allScenes.filter(name => name !== 'common')

mkdirSync(folder, { recursive: true })
const browser = await chromium.launch({
  executablePath: findChromium() ?? undefined,
  args: ['--use-angle=swiftshader', '--enable-unsafe-swiftshader'],
})
for (const name of wanted) {
  const page = await browser.newPage()
  await page.evaluate(prepareScene, { source: readScene('common') + readScene(name), width, height })
  await film(page, path.join(folder, name))
  await page.close()
}
await browser.close()

/** The frames go straight into the encoder: a minute of them would fill gigabytes. */
async function film(page: Page, file: string) {
  const raw = `-f rawvideo -pix_fmt rgba -s ${width}x${height} -r ${framesPerSecond} -i -`
  const vp9 = '-an -pix_fmt yuv420p -c:v libvpx-vp9 -b:v 0 -row-mt 1 -threads 4 -g 300'
  const tags = '-colorspace bt709 -color_primaries bt709 -color_trc bt709'
  const encoder = spawn(
    'ffmpeg',
    [
      ...`-y -loglevel error ${raw} -filter_complex`.split(' '),
      // WebGL's rows begin at the bottom.
      'vflip,scale=out_color_matrix=bt709,split[full][small];[small]scale=360:-2[preview]',
      ...`-map [full] ${tags} ${vp9} -crf 38 -cpu-used 2`.split(' '),
      `${file}.webm`,
      ...`-map [preview] ${tags} ${vp9} -crf 40 -cpu-used 2`.split(' '),
      `${file}-preview.webm`,
    ],
    { stdio: ['pipe', 'inherit', 'inherit'] },
  )
  const count = seconds * framesPerSecond
  for (let frame = 0; frame < count; frame++) {
    const pixels = Buffer.from(await page.evaluate(drawFrame, frame / count), 'base64')
    if (!encoder.stdin.write(pixels)) await once(encoder.stdin, 'drain')
  }
  encoder.stdin.end()
  const [code] = await once(encoder, 'exit')
  if (code !== 0) throw new Error(`ffmpeg ended with ${code}`)
  execFileSync('ffmpeg', [
    ...`-y -loglevel error -i ${file}.webm -frames:v 1 -vf scale=540:-2 -c:v libwebp -quality 72 ${file}.webp`.split(
      ' ',
    ),
  ])
}

/** Runs in the page. */
function prepareScene({ source, width, height }: { source: string; width: number; height: number }) {
  const gl = new OffscreenCanvas(width, height).getContext('webgl2', { preserveDrawingBuffer: true })!
  const program = gl.createProgram()
  const corners = `#version 300 es
    void main() { gl_Position = vec4(vec2(gl_VertexID & 1, gl_VertexID >> 1) * 4.0 - 1.0, 0.0, 1.0); }`
  for (const [type, text] of [
    [gl.VERTEX_SHADER, corners],
    [gl.FRAGMENT_SHADER, source],
  ] as const) {
    const shader = gl.createShader(type)!
    gl.shaderSource(shader, text)
    gl.compileShader(shader)
    const trouble = gl.getShaderInfoLog(shader)
    if (trouble) throw new Error(trouble)
    gl.attachShader(program, shader)
  }
  gl.linkProgram(program)
  // biome-ignore lint/correctness/useHookAtTopLevel: a call to WebGL, not a React hook
  gl.useProgram(program)
  gl.uniform2f(gl.getUniformLocation(program, 'uSize'), width, height)
  Object.assign(window, { gl, loop: gl.getUniformLocation(program, 'uLoop') })
}

/** Runs in the page. Returns the frame's pixels in base64. */
async function drawFrame(share: number) {
  const { gl, loop } = window as unknown as { gl: WebGL2RenderingContext; loop: WebGLUniformLocation }
  gl.uniform1f(loop, share)
  gl.drawArrays(gl.TRIANGLES, 0, 3)
  const pixels = new Uint8Array(4 * gl.drawingBufferWidth * gl.drawingBufferHeight)
  gl.readPixels(0, 0, gl.drawingBufferWidth, gl.drawingBufferHeight, gl.RGBA, gl.UNSIGNED_BYTE, pixels)
  const reader = new FileReader()
  const isRead = new Promise(resolve => {
    reader.onload = resolve
  })
  reader.readAsDataURL(new Blob([pixels]))
  await isRead
  return String(reader.result).split(',')[1]!
}
