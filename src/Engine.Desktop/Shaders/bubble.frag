// A shield of light: clear in the middle, bright at its rim.
in vec3 world; in vec3 facing; in vec2 spot;
uniform vec3 _WorldSpaceCameraPos;
uniform vec4 _FresnelColor;             // alpha: how strong it is
out vec4 pixel;
void main() {
    float edge = 1.0 - abs(dot(normalize(facing), normalize(_WorldSpaceCameraPos - world)));
    vec3 cell = abs(fract(world * 1.1) * 2.0 - 1.0);
    float net = smoothstep(0.90, 0.98, max(cell.x, max(cell.y, cell.z)));
    pixel = vec4(_FresnelColor.rgb + edge * 0.25, _FresnelColor.a * (0.10 + 0.75 * edge * edge + 0.20 * net));
}
