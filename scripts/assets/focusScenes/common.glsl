#version 300 es
precision highp float;

uniform vec2 uSize;
// Runs from 0 to 1 in one loop of the video. Everything that moves has to be back at 1 where it was at 0.
uniform float uLoop;
out vec4 outColor;

const float turn = 6.2831853;

float hash(vec2 p) {
  vec3 q = fract(vec3(p.xyx) * 0.1031);
  q += dot(q, q.yzx + 33.33);
  return fract((q.x + q.y) * q.z);
}

vec2 hash2(vec2 p) {
  return vec2(hash(p), hash(p + 71.7));
}

float noise(vec2 p) {
  vec2 cell = floor(p);
  vec2 part = p - cell;
  part = part * part * part * (part * (part * 6.0 - 15.0) + 10.0);
  float low = mix(hash(cell), hash(cell + vec2(1, 0)), part.x);
  float high = mix(hash(cell + vec2(0, 1)), hash(cell + vec2(1, 1)), part.x);
  return mix(low, high, part.y);
}

float clouds(vec2 p) {
  float sum = 0.0;
  float weight = 0.5;
  for (int octave = 0; octave < 5; octave++) {
    sum += weight * noise(p);
    p = mat2(0.8, 0.6, -0.6, 0.8) * p * 2.03 + 11.3;
    weight *= 0.5;
  }
  return sum;
}

// Clouds that drift by `way` in one loop. Two skies take turns, half a loop apart, and each jumps back while it is unseen.
float driftingClouds(vec2 p, vec2 way) {
  float first = fract(uLoop);
  float second = fract(uLoop + 0.5);
  float share = 1.0 - abs(2.0 * first - 1.0);
  float sky = (clouds(p - way * first) - 0.5) * share + (clouds(p + 37.0 - way * second) - 0.5) * (1.0 - share);
  // A mean of two skies is flatter than either.
  return 0.5 + sky / sqrt(share * share + (1.0 - share) * (1.0 - share));
}

// Grain hides the steps of dark gradients. It stands still, so it costs the video almost nothing.
void paint(vec3 color) {
  outColor = vec4(color + (hash(gl_FragCoord.xy) - 0.5) / 110.0, 1.0);
}
