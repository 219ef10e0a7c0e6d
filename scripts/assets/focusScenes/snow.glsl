// Snow that falls among pines on a blue evening.

float pine(vec2 p, float height) {
  float up = p.y / height;
  if (up < 0.0 || up > 1.0) return 0.0;
  float tier = fract(up * 7.0);
  float width = 0.20 * height * (1.0 - up) * (1.12 - 0.42 * tier) + 0.0012;
  float edge = abs(p.x) + 0.006 * noise(vec2(160.0 * p.y, 90.0 * p.x));
  return smoothstep(width + 0.003, width - 0.003, edge);
}

float forest(vec2 p, float seed, float ground, float height, float spacing) {
  float base = ground + 0.03 * (noise(vec2(3.0 * p.x, seed)) - 0.5);
  float covered = smoothstep(0.004, -0.004, p.y - base);
  float column = floor(p.x / spacing);
  for (float side = -2.0; side <= 2.0; side++) {
    vec2 chance = hash2(vec2(column + side, seed));
    float middle = (column + side + 0.5 + 0.7 * (chance.x - 0.5)) * spacing;
    covered = max(covered, pine(vec2(p.x - middle, p.y - base + 0.01), height * (0.6 + 0.5 * chance.y)));
  }
  return covered;
}

float flakes(vec2 p, float rows, float steps, float size, float seed) {
  float y = p.y * rows + steps * uLoop;
  float x = p.x * rows + 0.35 * sin(turn * uLoop + 5.0 * p.y + seed) + seed;
  // After a loop the flakes have fallen by whole rows, so the rows repeat in that number.
  vec2 cell = vec2(floor(x), mod(floor(y), steps));
  vec2 middle = 0.25 + 0.5 * hash2(cell + seed);
  float radius = size * (0.5 + 0.5 * hash(cell + seed + 8.0));
  float away = length(vec2(fract(x), fract(y)) - middle);
  return smoothstep(radius, 0.15 * radius, away) * step(0.3, hash(cell + seed + 3.0));
}

void main() {
  vec2 p = gl_FragCoord.xy / uSize.y;
  vec3 haze = vec3(0.40, 0.50, 0.65);
  vec3 color = mix(haze, vec3(0.09, 0.15, 0.29), smoothstep(0.35, 1.0, p.y));
  color = mix(color, color * 1.16 + 0.03, smoothstep(0.4, 0.8, driftingClouds(vec2(2.0 * p.x, 4.0 * p.y), vec2(0.25, 0.0))));
  color += vec3(0.30, 0.22, 0.14) * exp(-6.0 * length(p - vec2(0.18, 0.46)));

  color = mix(color, vec3(0.32, 0.41, 0.55), forest(p, 2.0, 0.38, 0.13, 0.030));
  color += 0.30 * flakes(p, 21.0, 5.0, 0.14, 3.0);
  color = mix(color, vec3(0.20, 0.28, 0.41), forest(p + 5.0 * vec2(1, 0), 6.0, 0.31, 0.24, 0.062));
  color = mix(color, haze * 0.8, 0.5 * smoothstep(0.36, 0.22, p.y));
  color += 0.42 * flakes(p, 14.0, 4.0, 0.15, 11.0);
  color = mix(color, vec3(0.06, 0.10, 0.165), forest(p + 9.0 * vec2(1, 0), 12.0, 0.15, 0.42, 0.15));
  float ground = 0.13 + 0.05 * noise(vec2(4.0 * p.x, 30.0));
  vec3 snow = mix(vec3(0.13, 0.19, 0.30), vec3(0.34, 0.43, 0.57), smoothstep(ground - 0.16, ground, p.y));
  color = mix(color, snow, smoothstep(0.006, -0.006, p.y - ground));
  color += 0.55 * flakes(p, 8.0, 3.0, 0.13, 23.0) + 0.28 * flakes(p, 4.0, 2.0, 0.17, 31.0);
  paint(color);
}
