// A shield of light made of plates: clear in the middle, bright at its rim. It comes and bursts plate by plate.
in vec3 world; in vec3 facing; in vec2 spot;
uniform vec4 _FresnelColor;             // alpha: how strong it is
uniform float _Pointed;                 // plates with three corners in place of six
uniform float _Burst;                   // from 0 to 1: how many plates are gone
out vec4 pixel;
// Answers the distance to the rim in x, and the plate in yz.
vec3 plate(vec2 p) {
    if (_Pointed > 0.5) {
        vec3 way = vec3(p.y, dot(p, vec2(0.8660254, 0.5)), dot(p, vec2(-0.8660254, 0.5))) * 0.7698;
        vec3 rim = 0.5 - abs(fract(way) - 0.5), row = floor(way);
        return vec3(min(rim.x, min(rim.y, rim.z)) * 1.3, row.x + row.y * 7.0, row.y - row.z * 5.0);
    }
    const vec2 step = vec2(1.0, 1.7320508);
    vec2 a = mod(p, step) - step * 0.5, b = mod(p - step * 0.5, step) - step * 0.5;
    vec2 own = dot(a, a) < dot(b, b) ? a : b, q = abs(own);
    return vec3(0.5 - max(dot(q, step * 0.5), q.x), p - own);
}
void main() {
    float edge = 1.0 - abs(dot(normalize(facing), normalize(_WorldSpaceCameraPos - world)));
    // Narrower rows towards the poles would squeeze the plates: they get fewer there.
    float rows = abs(spot.y - 0.5) * 2.0, across = 48.0 * (rows < 0.45 ? 1.0 : rows < 0.75 ? 0.66667 : 0.33333);
    vec3 cell = plate(vec2(spot.x * across, spot.y * 24.0));
    float chance = fract(sin(dot(cell.yz, vec2(12.9898, 78.233))) * 43758.5453);
    float here = smoothstep(0.0, 0.12, chance * 0.88 + 0.12 - _Burst);
    float flash = _Burst > 0.0 ? 1.0 - smoothstep(0.0, 0.25, abs(chance * 0.88 + 0.12 - _Burst)) : 0.0;
    float net = 1.0 - smoothstep(0.02, 0.07, cell.x);
    float near = clamp((length(_WorldSpaceCameraPos - world) - 1.0) * 0.3, 0.0, 1.0);
    vec3 color = _FresnelColor.rgb + edge * 0.25 + flash * 0.5;
    pixel = vec4(color, here * near * _FresnelColor.a * (0.06 + 0.60 * edge * edge * edge + 0.28 * net + 0.5 * flash));
}
