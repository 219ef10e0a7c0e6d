/** Passes the one triangle on. It is larger than the canvas, so every pixel of the canvas lies in it. */
export const vertexShader = `#version 300 es
in vec2 aPosition;
void main() {
  gl_Position = vec4(aPosition, 0.0, 1.0);
}`

const hash = `
float hash(vec2 p) {
  p = fract(p * vec2(123.34, 456.21));
  p += dot(p, p + 45.32);
  return fract(p.x * p.y);
}`

/**
 * The first pass, in a small texture: follows a ray for each texel through a twisted, waving tube of light, and stores
 * how much light it met (red) and how much of that belongs to the lighter bands (green). Square roots keep the faint
 * light apart in 8 bits.
 */
export const volumeShader = `#version 300 es
precision highp float;
uniform vec2 uView;
uniform vec2 uTexel;
uniform float uZoom;
uniform float uTime;
uniform float uTwist;
uniform float uWave;
uniform float uSharpness;
uniform float uDither;
out vec4 outColor;
${hash}

void main() {
  vec2 centred = (gl_FragCoord.xy * uTexel - 0.5 * uView) / uZoom;
  vec3 direction = normalize(vec3(centred, uView.y));
  float travelled = 0.0;
  float density = 0.0;
  float band = 0.0;

  for (int i = 0; i < 44; i++) {
    vec3 start = vec3(0.0, 0.0, -4.0) + travelled * direction;
    vec3 p = start;
    float drift = p.y - uTime;
    p.x += uWave * (1.0 + p.y) * sin(drift + 0.1 * p.x) * cos(0.34 * drift + 0.05 * p.x);
    // The odd offsets make this nearly a rotation, which bends the tube's corners.
    float angle = p.y * uTwist - uTime;
    p.xz *= mat2(cos(angle), cos(angle + 11.0), cos(angle + 33.0), cos(angle));

    vec2 squared = p.xz * p.xz;
    float shell = abs(sqrt(length(squared)) - 0.25 * (5.0 + start.y)) / 3.0;
    float stride = shell + 0.0008;
    travelled += stride;
    float phase = start.y + 0.5 * p.z + start.z - length(start - p);
    float light = (1.0 + sin(phase + 8.0)) * exp(-shell * uSharpness) * stride;
    density += light;
    band += light * (0.5 + 0.5 * sin(0.5 * phase + 1.0));
  }

  vec2 stored = sqrt(vec2(density / (1.0 + density), band / (1.0 + band)));
  vec2 texel = gl_FragCoord.xy;
  stored += (vec2(hash(texel), hash(texel.yx + 17.0)) - 0.5) * uDither;
  outColor = vec4(stored, 0.0, 1.0);
}`

/**
 * The second pass, on the canvas: gives the light its colours, lets the brightest turn white, and adds a little grain.
 * Where there is no light the canvas stays transparent.
 */
export const displayShader = `#version 300 es
precision highp float;
uniform sampler2D uVolume;
uniform vec2 uResolution;
uniform vec3 uColor;
uniform vec3 uHighlight;
uniform float uGain;
uniform float uShine;
uniform float uPresence;
uniform float uGrain;
uniform float uOpacity;
uniform float uTime;
out vec4 outColor;
${hash}

void main() {
  vec2 stored = clamp(texture(uVolume, gl_FragCoord.xy / uResolution).rg, 0.0, 0.9995);
  vec2 squared = stored * stored;
  vec2 light = squared / (1.0 - squared);
  float density = light.r * uGain * uPresence;
  float band = clamp(light.g / max(light.r, 0.00001), 0.0, 1.0);

  vec3 tint = mix(uColor, uHighlight, 0.35 * band);
  vec3 hdr = tint * density + uHighlight * density * density * uShine;
  float peak = max(hdr.r, max(hdr.g, hdr.b));
  float level = 1.0 - exp(-peak);
  vec3 color = mix(hdr / max(peak, 0.0001) * level, vec3(level), 0.6 * smoothstep(1.0, 3.0, peak));
  color = pow(color, vec3(1.0 / 2.2));

  float grain = (hash(gl_FragCoord.xy + fract(uTime * 7.31) * 113.0) - 0.5) * uGrain;
  color = clamp(color + grain * level, 0.0, 1.0) * uOpacity;
  outColor = vec4(color, max(color.r, max(color.g, color.b)));
}`
