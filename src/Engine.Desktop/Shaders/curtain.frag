// A thin curtain of light that rises from the ground, with lines that climb it.
in vec3 world; in vec2 spot;
uniform vec4 _SafeZoneCrossingColor;
uniform float _Alpha = 1.0;
uniform float _LineSize = 0.1;          // the share of the curtain that its lines fill
uniform float _Time;
out vec4 pixel;
void main() {
    float low = 1.0 - spot.y;
    float line = smoothstep(_LineSize + 0.08, _LineSize, abs(fract(spot.y * 4.0 - _Time * 0.35) * 2.0 - 1.0));
    float near = clamp((length(world - _WorldSpaceCameraPos) - 4.0) * 0.15, 0.0, 1.0);
    pixel = vec4(_SafeZoneCrossingColor.rgb, _SafeZoneCrossingColor.a * _Alpha * low * (low * 0.7 + line * 0.6) * near);
}
