// The lines on the ground at a safe zone: the outer one whole, the inner one in dashes. A material has one of the two colours.
in vec2 spot;
uniform vec4 _InZoneColor, _OutZoneColor;
out vec4 pixel;
void main() {
    pixel = _OutZoneColor + _InZoneColor * vec4(1.0, 1.0, 1.0, step(0.4, fract(spot.x * 48.0)));
    pixel.a *= smoothstep(0.0, 0.5, 1.0 - abs(spot.y * 2.0 - 1.0));
}
