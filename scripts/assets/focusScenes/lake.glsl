// The moon over a lake, and its light on the water.

const float horizon = 0.60;
const vec2 moon = vec2(0.35, 0.80);

vec3 sky(vec2 p) {
  vec3 color = mix(vec3(0.16, 0.38, 0.44), vec3(0.025, 0.07, 0.14), smoothstep(horizon, 1.02, p.y));
  float away = length(p - moon);
  color += vec3(0.34, 0.42, 0.36) * exp(-9.0 * away) + vec3(0.10, 0.16, 0.16) * exp(-2.6 * away);
  float veil = driftingClouds(vec2(2.2 * p.x, 7.0 * p.y), vec2(0.3, 0.0));
  color = mix(color, color * 1.25 + 0.05, smoothstep(0.45, 0.8, veil));
  return mix(color, vec3(0.98, 0.95, 0.82), smoothstep(0.043, 0.039, away) * (0.94 - 0.3 * smoothstep(0.5, 0.8, veil)));
}

float shore(float x, float seed, float height) {
  return horizon + height * (0.35 + noise(vec2(3.0 * x, seed)) + 0.25 * noise(vec2(11.0 * x, seed)));
}

// How steep the water is at a place, seen from the shore.
float slope(vec2 place) {
  float sum = 0.0;
  for (int wave = 0; wave < 9; wave++) {
    float number = float(wave);
    float angle = 1.57 + 1.5 * (hash(vec2(number, 3.0)) - 0.5);
    float pitch = 2.2 * pow(1.42, number);
    float swing = dot(place, vec2(cos(angle), sin(angle))) * pitch;
    float turns = 1.0 + floor(number / 3.0);
    float sway = 0.8 * sin(0.6 * place.x * pitch / 3.0 + number + turn * uLoop);
    sum += cos(swing + turn * (turns * uLoop + hash(vec2(number, 9.0))) + sway) / pow(1.16, number);
  }
  return sum / 4.0;
}

void main() {
  vec2 p = gl_FragCoord.xy / uSize.y;
  vec3 color = sky(p);
  color = mix(color, vec3(0.10, 0.24, 0.29), smoothstep(0.0, 0.003, shore(p.x, 2.0, 0.045) - p.y));
  color = mix(color, vec3(0.035, 0.11, 0.14), smoothstep(0.0, 0.003, shore(p.x + 4.0, 8.0, 0.02) - p.y));

  if (p.y < horizon) {
    float below = horizon - p.y;
    float distance = 1.0 / (below + 0.035);
    vec2 place = vec2((p.x - 0.28) * distance, distance) * 1.3;
    float tilt = slope(place);
    float calm = smoothstep(0.0, 0.12, below);
    float mirrored = horizon + below * 0.75 + 0.09 * tilt * calm;
    vec3 water = mix(vec3(0.14, 0.34, 0.39), vec3(0.012, 0.05, 0.085), smoothstep(horizon, horizon + 0.42, mirrored));
    float width = 0.035 + 0.22 * below;
    float path = exp(-pow((p.x - moon.x + 0.05 * tilt * below) / width, 2.0));
    float glint = smoothstep(0.12, 0.85, tilt + 0.35 * (1.0 - calm));
    water += vec3(0.86, 0.84, 0.66) * path * (0.10 + 0.85 * glint) * (1.0 - 0.75 * smoothstep(0.1, 0.6, below));
    water += vec3(0.05, 0.12, 0.13) * smoothstep(0.0, 0.9, tilt) * calm;
    color = mix(color, water, smoothstep(0.0, 0.004, below));
  }
  paint(color);
}
