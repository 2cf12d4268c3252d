/** Covers the whole canvas. */
export const VERT_SRC = `#version 300 es
in vec2 a_position;
void main() {
  gl_Position = vec4(a_position, 0.0, 1.0);
}`;

/** Veils of colour that drift over black, drawn from noise and a clock alone. */
export const FRAG_SRC = `#version 300 es
precision mediump float;
uniform float u_time;
uniform vec2 u_resolution;
uniform vec2 u_grainResolution;
uniform float u_lightCore;
uniform float u_lightHalo;
out vec4 color;

const vec3 BLUE = vec3(40.0, 86.0, 142.0) / 255.0;
const vec3 WARM = vec3(206.0, 200.0, 187.0) / 255.0;
const vec2 LIGHT = vec2(0.72, 0.45);

vec3 wrap(vec3 x) { return x - floor(x / 289.0) * 289.0; }
vec4 wrap(vec4 x) { return x - floor(x / 289.0) * 289.0; }
vec4 permute(vec4 x) { return wrap((34.0 * x + 1.0) * x); }

// Simplex noise in three dimensions, about -1 to 1.
float noise(vec3 point) {
  vec3 cell = floor(point + dot(point, vec3(1.0 / 3.0)));
  vec3 x0 = point - cell + dot(cell, vec3(1.0 / 6.0));

  // The order of the coordinates says which tetrahedron of the cell the point is in.
  vec3 greater = step(x0.yzx, x0.xyz);
  vec3 less = 1.0 - greater;
  vec3 corner1 = min(greater.xyz, less.zxy);
  vec3 corner2 = max(greater.xyz, less.zxy);
  vec3 x1 = x0 - corner1 + 1.0 / 6.0;
  vec3 x2 = x0 - corner2 + 1.0 / 3.0;
  vec3 x3 = x0 - 0.5;

  cell = wrap(cell);
  vec4 hash = permute(permute(permute(
      cell.z + vec4(0.0, corner1.z, corner2.z, 1.0))
    + cell.y + vec4(0.0, corner1.y, corner2.y, 1.0))
    + cell.x + vec4(0.0, corner1.x, corner2.x, 1.0));

  // Gradients lie on a grid of 7 by 7, folded onto an octahedron.
  vec4 place = hash - 49.0 * floor(hash / 49.0);
  vec4 column = floor(place / 7.0);
  vec4 row = place - 7.0 * column;
  vec4 gx = column * (2.0 / 7.0) + 0.5 / 7.0 - 1.0;
  vec4 gy = row * (2.0 / 7.0) + 0.5 / 7.0 - 1.0;
  vec4 gz = 1.0 - abs(gx) - abs(gy);
  vec4 fold = step(gz, vec4(0.0));
  vec4 foldedX = gx - fold * (2.0 * floor(gx) + 1.0);
  vec4 foldedY = gy - fold * (2.0 * floor(gy) + 1.0);
  vec3 g0 = vec3(foldedX.x, foldedY.x, gz.x);
  vec3 g1 = vec3(foldedX.y, foldedY.y, gz.y);
  vec3 g2 = vec3(foldedX.z, foldedY.z, gz.z);
  vec3 g3 = vec3(foldedX.w, foldedY.w, gz.w);
  vec4 size = vec4(dot(g0, g0), dot(g1, g1), dot(g2, g2), dot(g3, g3));
  vec4 unit = 1.79284291400159 - 0.85373472095314 * size;

  vec4 reach = max(0.6 - vec4(dot(x0, x0), dot(x1, x1), dot(x2, x2), dot(x3, x3)), 0.0);
  reach *= reach;
  vec4 slope = unit * vec4(dot(g0, x0), dot(g1, x1), dot(g2, x2), dot(g3, x3));
  return 42.0 * dot(reach * reach, slope);
}

float veil(vec2 point, float time) { return 0.6 * noise(vec3(point, time)); }

float grain(vec2 cell) {
  vec3 q = fract(cell.xyx * 0.1031);
  q += dot(q, q.yzx + 33.33);
  return fract((q.x + q.y) * q.z);
}

void main() {
  float t = u_time;
  float aspect = u_resolution.x / u_resolution.y;
  vec2 uv = gl_FragCoord.xy / u_resolution;
  vec2 s = 1.05 * vec2(aspect * uv.x, uv.y) + vec2(-1.05, -0.32);

  // The field swirls along the noise's slope, turned by a quarter, and drifts nowhere.
  float e = 0.02;
  float n0 = noise(vec3(0.8 * s, 0.04 * t));
  float nx = noise(vec3(0.8 * (s + vec2(e, 0.0)), 0.04 * t));
  float ny = noise(vec3(0.8 * (s + vec2(0.0, e)), 0.04 * t));
  vec2 flow = 0.036 * vec2(n0 - ny, nx - n0) / e;
  vec2 u = s + flow;

  vec2 w1 = 0.6 * vec2(veil(0.6 * u, 0.06 * t), veil(0.6 * u + 5.2, 0.06 * t + 1.3));
  vec2 w2 = 0.5 * vec2(veil(0.7 * (u + w1) + 1.7, 0.05 * t + 3.1), veil(0.7 * (u + w1) + 9.2, 0.05 * t + 5.7));
  float f = veil(0.5 * (u + w1 + w2), 0.04 * t);
  float swirl = 0.5 + 0.5 * noise(vec3(0.8 * u + 1.5 * f, 0.035 * t));
  float density = 0.5 + 0.5 * f;

  vec3 c = mix(vec3(0.0), BLUE, smoothstep(0.35, 0.65, density + 0.25 * swirl));
  c = mix(c, WARM, 0.55 * smoothstep(0.6, 0.85, swirl));
  c = mix(c, vec3(0.0), 0.35 * smoothstep(0.5, 0.8, density * swirl));

  vec2 cell = floor((uv * u_grainResolution + flow * u_grainResolution.y) / 5.0);
  c += 0.005 * (2.0 * grain(cell) - 1.0);

  float bright = smoothstep(0.33, 0.77, dot(c, vec3(0.299, 0.587, 0.114)));
  c += 0.48 * bright * (0.85 * c + vec3(0.15, 0.145, 0.13));

  float away = length((uv - LIGHT) * vec2(aspect, 1.0));
  c += vec3(1.0, 0.97, 0.9) * exp(-4.5 * away * away) * u_lightCore;
  c += vec3(0.72, 0.8, 1.0) * exp(-1.8 * away) * u_lightHalo;

  float middle = 1.0 - smoothstep(0.35, 0.75, distance(uv, vec2(0.5)));
  color = vec4(mix(0.91 * c, c, middle), 1.0);
}`;
