/*
 * Draws the aurora in two passes with WebGL: the light goes into a small texture, which is then
 * coloured and stretched over the canvas. Both programs draw the same triangle from one buffer and
 * come from the same linking function, which also looks up their uniforms. The texture is made by
 * the first paint and again when the wanted size changes. The painter keeps no time of its own;
 * the caller passes the moment with each paint.
 */
import { clamp } from '@/core/clamp'
import { type AuroraLook, auroraColorsAt, auroraVolumeSize } from './auroraLook'
import { displayShader, vertexShader, volumeShader } from './auroraShaders'

interface AuroraMoment {
  /** How long the light has moved. */
  seconds: number
  /** How long the colours have travelled. */
  hueSeconds: number
  /** From 0 to 1: how far the aurora has faded in. */
  presence: number
}

interface AuroraPainter {
  paint: (look: AuroraLook, moment: AuroraMoment) => void
  /** Deletes what the painter has made on the GPU. */
  release: () => void
}

type Uniforms = Record<string, number | readonly number[]>

/** Creates the programs and buffers for drawing the aurora. Returns null if the GPU refuses one of them. */
export function createAuroraPainter(gl: WebGL2RenderingContext): AuroraPainter | null {
  const volume = linkAuroraProgram(gl, volumeShader)
  const display = linkAuroraProgram(gl, displayShader)
  if (!volume || !display) return null

  const corners = gl.createBuffer()
  gl.bindBuffer(gl.ARRAY_BUFFER, corners)
  gl.bufferData(gl.ARRAY_BUFFER, new Float32Array([-1, -1, 3, -1, -1, 3]), gl.STATIC_DRAW)
  // Set up once for both programs, since each of them has its position attribute bound to place 0.
  gl.enableVertexAttribArray(0)
  gl.vertexAttribPointer(0, 2, gl.FLOAT, false, 0, 0)

  // WebGL 2 can draw into half-float textures only with an extension such as this one. Otherwise
  // the light is stored in 8 bits, and the shader adds noise of one step, 1/255, to hide the
  // banding.
  const hasHalfFloats = gl.getExtension('EXT_color_buffer_float') !== null
  const texture = gl.createTexture()
  const target = gl.createFramebuffer()
  // No wanted size is 0, so the first paint creates the texture's storage.
  let size = { width: 0, height: 0 }

  // Leaves the texture bound. The second pass depends on that: its sampler is never set and so
  // reads texture unit 0.
  function resizeVolume(width: number, height: number) {
    size = { width, height }
    gl.bindTexture(gl.TEXTURE_2D, texture)
    const [format, type] = hasHalfFloats ? [gl.RGBA16F, gl.HALF_FLOAT] : [gl.RGBA8, gl.UNSIGNED_BYTE]
    gl.texImage2D(gl.TEXTURE_2D, 0, format, width, height, 0, gl.RGBA, type, null)
    for (const filter of [gl.TEXTURE_MIN_FILTER, gl.TEXTURE_MAG_FILTER]) {
      gl.texParameteri(gl.TEXTURE_2D, filter, gl.LINEAR)
    }
    for (const edge of [gl.TEXTURE_WRAP_S, gl.TEXTURE_WRAP_T]) {
      gl.texParameteri(gl.TEXTURE_2D, edge, gl.CLAMP_TO_EDGE)
    }
    gl.bindFramebuffer(gl.FRAMEBUFFER, target)
    gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0, gl.TEXTURE_2D, texture, 0)
  }

  return {
    paint(look, { seconds, hueSeconds, presence }) {
      const { width, height } = gl.canvas
      const wanted = auroraVolumeSize(width, height, look.quality)
      if (wanted.width !== size.width || wanted.height !== size.height) resizeVolume(wanted.width, wanted.height)

      gl.bindFramebuffer(gl.FRAMEBUFFER, target)
      gl.viewport(0, 0, size.width, size.height)
      // uTexel turns texel positions into canvas pixels: 1920 / 768 = 2.5. While presence rises
      // from 0 to 1, uTime loses its extra 1.4, so the pattern drifts during the fade even if
      // `seconds` stands still. A softness of 0.5 gives a sharpness of 55.
      volume.draw({
        uView: [width, height],
        uTexel: [width / size.width, height / size.height],
        uZoom: Math.max(0.1, look.scale),
        uTime: 0.4 * seconds + 1.4 * (1 - presence),
        uTwist: look.twist,
        uWave: 0.4 * Math.max(0, look.wave),
        uSharpness: 100 - 90 * clamp(look.softness, 0, 1),
        uDither: hasHalfFloats ? 0 : 1 / 255,
      })

      const { color, highlight } = auroraColorsAt(look, hueSeconds)
      // Null stands for the canvas. Leaving the framebuffer also matters because a texture can't
      // be read while it is being drawn into.
      gl.bindFramebuffer(gl.FRAMEBUFFER, null)
      gl.viewport(0, 0, width, height)
      // The time only varies the grain here. It wraps at 1000 seconds, since the shader's floats
      // lose their fine steps as numbers grow.
      display.draw({
        uResolution: [width, height],
        uColor: color,
        uHighlight: highlight,
        uGain: 4.8 * look.brightness,
        uShine: 0.025 * look.shine,
        uPresence: presence,
        uGrain: look.grain,
        uOpacity: clamp(look.opacity, 0, 1),
        uTime: seconds % 1000,
      })
    },
    release() {
      gl.deleteTexture(texture)
      gl.deleteFramebuffer(target)
      gl.deleteBuffer(corners)
      volume.release()
      display.release()
    },
  }
}

function linkAuroraProgram(gl: WebGL2RenderingContext, fragmentShader: string) {
  const program = gl.createProgram()
  const shaders = [
    [gl.VERTEX_SHADER, vertexShader],
    [gl.FRAGMENT_SHADER, fragmentShader],
  ] as const
  for (const [type, source] of shaders) {
    const shader = gl.createShader(type)
    // Creating one fails only when the context is lost, and then the link fails too.
    if (!shader) continue
    gl.shaderSource(shader, source)
    gl.compileShader(shader)
    gl.attachShader(program, shader)
    // It goes with its program.
    gl.deleteShader(shader)
  }
  // Takes effect only at the next link, so it has to come before it.
  gl.bindAttribLocation(program, 0, 'aPosition')
  gl.linkProgram(program)
  // Covers compile errors too, because a program with a shader that didn't compile can't be
  // linked.
  if (!gl.getProgramParameter(program, gl.LINK_STATUS)) {
    gl.deleteProgram(program)
    return null
  }

  // Looked up once, as asking WebGL for places on each frame is slow. Uniforms that the linker
  // dropped aren't listed.
  const places = new Map<string, WebGLUniformLocation | null>()
  const count: number = gl.getProgramParameter(program, gl.ACTIVE_UNIFORMS)
  for (let index = 0; index < count; index++) {
    const name = gl.getActiveUniform(program, index)?.name
    if (name) places.set(name, gl.getUniformLocation(program, name))
  }

  return {
    draw(uniforms: Uniforms) {
      // biome-ignore lint/correctness/useHookAtTopLevel: a call to WebGL, not a React hook
      gl.useProgram(program)
      for (const [name, value] of Object.entries(uniforms)) {
        // WebGL silently ignores a value for a null place, so a uniform the shader doesn't use
        // does no harm.
        const place = places.get(name) ?? null
        // The length picks the type: a number is a float, two values a vec2, and anything else is
        // taken for a vec3.
        if (typeof value === 'number') gl.uniform1f(place, value)
        else if (value.length === 2) gl.uniform2fv(place, value)
        else gl.uniform3fv(place, value)
      }
      gl.drawArrays(gl.TRIANGLES, 0, 3)
    },
    release: () => gl.deleteProgram(program),
  }
}
