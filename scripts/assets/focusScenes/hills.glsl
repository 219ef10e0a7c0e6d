// Evening clouds over hills, with mist between them.

float ridge(float x, float seed, float height, float roughness) {
  return height + roughness * (noise(vec2(2.1 * x, seed)) - 0.5) + 0.3 * roughness * (noise(vec2(6.7 * x, seed + 5.0)) - 0.5);
}

void main() {
  vec2 p = gl_FragCoord.xy / uSize.y;
  vec3 color = mix(vec3(0.90, 0.60, 0.46), vec3(0.45, 0.38, 0.56), smoothstep(0.36, 0.62, p.y));
  color = mix(color, vec3(0.10, 0.15, 0.30), smoothstep(0.52, 0.98, p.y));
  color += vec3(0.42, 0.22, 0.06) * exp(-14.0 * length((p - vec2(0.36, 0.40)) * vec2(0.7, 1.2)));

  float high = driftingClouds(vec2(2.0 * p.x, 5.4 * p.y) + 3.0, vec2(0.34, 0.0));
  float low = driftingClouds(vec2(2.6 * p.x, 8.0 * p.y) + 9.0, vec2(0.52, 0.0));
  vec3 lit = mix(vec3(1.0, 0.72, 0.58), vec3(0.50, 0.46, 0.66), smoothstep(0.42, 0.86, p.y));
  color = mix(color, 0.72 * lit, 0.75 * smoothstep(0.46, 0.74, high));
  color = mix(color, lit, 0.72 * smoothstep(0.48, 0.74, low) * smoothstep(0.34, 0.5, p.y));

  for (int layer = 0; layer < 5; layer++) {
    float near = float(layer) / 4.0;
    float top = ridge(p.x + 3.0 * near, 3.0 + 7.0 * near, 0.42 - 0.32 * near, 0.10 + 0.07 * near);
    vec3 hill = mix(vec3(0.42, 0.36, 0.50), vec3(0.035, 0.075, 0.10), pow(near, 0.6));
    float mist = driftingClouds(vec2(2.2 * p.x, 6.0 * p.y) + 20.0 * near, vec2(0.3 + 0.3 * near, 0.0));
    float depth = clamp((top - p.y) / 0.15, 0.0, 1.0);
    hill = mix(hill, vec3(0.62, 0.50, 0.56) * (1.0 - 0.62 * near), 0.75 * depth * smoothstep(0.3, 0.75, mist));
    color = mix(color, hill, smoothstep(0.0, 0.0035, top - p.y));
  }
  paint(color);
}
