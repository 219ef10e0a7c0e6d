// A window at night: drops on the glass, and the lights of the street behind it.

vec3 street(vec2 p, float blur) {
  vec3 color = mix(vec3(0.075, 0.085, 0.16), vec3(0.02, 0.035, 0.085), smoothstep(0.15, 0.95, p.y));
  color += vec3(0.22, 0.10, 0.05) * exp(-5.0 * abs(p.y - 0.30));
  for (int light = 0; light < 26; light++) {
    float number = float(light);
    vec2 place = hash2(vec2(number, 4.0));
    place = vec2(0.62 * place.x - 0.03, 0.10 + 0.52 * place.y * (0.5 + 0.5 * hash(vec2(number, 6.0))));
    float kind = hash(vec2(number, 12.0));
    vec3 hue = kind < 0.5 ? vec3(1.0, 0.62, 0.26) : kind < 0.7 ? vec3(1.0, 0.36, 0.30) : kind < 0.88 ? vec3(0.35, 0.72, 0.86) : vec3(0.95, 0.88, 0.72);
    float radius = 0.018 + 0.034 * hash(vec2(number, 15.0));
    float glow = 0.78 + 0.22 * sin(turn * (uLoop + hash(vec2(number, 17.0))));
    color += 0.40 * hue * glow * smoothstep(radius + blur, radius - blur, length(p - place));
  }
  return color;
}

// Where a drop bends the view, and how much of the glass it covers.
vec3 drop(vec2 away, float radius) {
  float reach = length(away) / radius;
  return vec3(away / radius * smoothstep(1.0, 0.2, reach), smoothstep(1.0, 0.82, reach));
}

vec3 restingDrops(vec2 p, float count) {
  vec2 cell = floor(p * count);
  vec2 middle = 0.25 + 0.5 * hash2(cell);
  float age = fract(uLoop + hash(cell + 5.0));
  float size = smoothstep(0.0, 0.25, age) * smoothstep(1.0, 0.7, age) * hash(cell + 9.0);
  return drop(fract(p * count) - middle, 0.04 + 0.24 * size * size) * step(0.2, size);
}

// Drops that run down, each in its own column, and the beads they leave behind.
vec3 runningDrops(vec2 p, float columns, float rows, float steps) {
  float column = floor(p.x * columns);
  float y = p.y * rows + steps * uLoop + 9.0 * hash(vec2(column, 1.0));
  // After a loop the column has moved by whole rows, so the rows repeat in that number.
  float row = mod(floor(y), steps);
  vec2 chance = hash2(vec2(column, row) + 40.0);
  if (chance.x < 0.35) return vec3(0.0);
  float age = fract(uLoop + chance.y);
  vec2 shape = vec2(1.0 / columns, 1.0 / rows);
  float wander = 0.16 * sin(9.0 * p.y + turn * chance.x) + 0.05 * sin(23.0 * p.y);
  vec2 head = vec2(0.5 + wander, 0.32 + 0.2 * sin(turn * age) + 0.07 * sin(2.0 * turn * age));
  vec2 away = (vec2(fract(p.x * columns), fract(y)) - head) * shape;
  vec3 found = drop(away * vec2(1.0, 0.78), 0.0115 + 0.006 * chance.y);
  float above = away.y / shape.y;
  float bead = 0.0052 * smoothstep(0.62, 0.05, above) * step(0.03, above);
  vec2 place = vec2(away.x, (fract(p.y * 46.0) - 0.5) / 46.0);
  found += drop(place, max(bead, 0.0001)) * step(0.001, bead);
  return found;
}

void main() {
  vec2 p = gl_FragCoord.xy / uSize.y;
  vec3 water = restingDrops(p, 26.0) + restingDrops(p + 3.3, 15.0);
  water += runningDrops(p, 8.0, 2.4, 2.0) + runningDrops(p + 0.37, 12.0, 3.2, 3.0);
  float covered = clamp(water.z, 0.0, 1.0);

  vec3 fogged = street(p, 0.016) * 0.86 + vec3(0.018, 0.024, 0.036);
  vec3 clear = street(vec2(p.x, p.y + 0.03) - 0.16 * water.xy, 0.006) * 1.12;
  // The sky shines on the upper edge of a drop.
  clear += vec3(0.30, 0.38, 0.50) * smoothstep(0.05, 0.6, water.y);
  paint(mix(fogged, clear, covered));
}
