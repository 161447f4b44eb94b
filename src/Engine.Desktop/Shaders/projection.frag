// Lines on the ground: the border of a zone, and a ring that fills up. Round for the player's side, toothed for the other.
in vec4 tint; in vec2 spot;
uniform vec4 _BaseColor;
uniform float _ProjectionAlpha;
uniform vec4 _IndicatorColor;
uniform float _IndicatorLevel;
uniform float _Pointed;
out vec4 pixel;
void main() {
    float across = 1.0 - abs(spot.y * 2.0 - 1.0);
    float tooth = abs(fract(spot.x * 72.0) * 2.0 - 1.0);
    float edge = mix(0.0, tooth * 0.8, _Pointed);
    float soft = smoothstep(edge, edge + 0.35, across);
    vec4 line = _BaseColor * vec4(1.0, 1.0, 1.0, _ProjectionAlpha);
    vec4 done = _IndicatorColor * step(spot.x, _IndicatorLevel);
    pixel = mix(line, done, done.a);
    pixel.a *= soft;
}
