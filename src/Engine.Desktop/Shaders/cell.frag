// A burning cell of a tower: light up to the level of its life, lines around it.
in vec3 world; in vec3 facing; in vec2 spot;
uniform vec4 _LineColor;
uniform vec4 _GridColor;
uniform float _LifeLevel;
uniform float _LifeAlpha;
uniform float _LineSize;
uniform float _Pixelization;            // 1 far away: larger cells that still read
out vec4 pixel;
void main() {
    giveWay(world);
    float cells = mix(6.0, 3.0, _Pixelization);
    vec2 grid = abs(fract(spot * cells) * 2.0 - 1.0);
    float thick = _LineSize * 0.0030;
    float line = step(1.0 - thick, max(grid.x, grid.y));
    float alive = step(floor(spot.y * cells) / cells, _LifeLevel - 0.02);
    float edge = 1.0 - abs(dot(normalize(facing), normalize(_WorldSpaceCameraPos - world)));
    vec3 dark = vec3(0.05, 0.05, 0.06) + _GridColor.rgb * 0.10 * _LifeAlpha;
    vec3 lit = mix(_GridColor.rgb * (0.75 + 0.35 * edge), _LineColor.rgb + 0.35, line);
    pixel = vec4(mix(dark + _LineColor.rgb * line * 0.25, lit, alive * _LifeAlpha), 1.0);
}
