// A thin curtain of light that rises from the ground.
in vec3 world; in vec2 spot;
uniform vec3 _WorldSpaceCameraPos;
uniform vec4 _SafeZoneCrossingColor;
uniform float _Alpha;
out vec4 pixel;
void main() {
    float up = 1.0 - spot.y;
    float stripes = 0.6 + 0.4 * smoothstep(0.3, 0.7, abs(fract(spot.x * 90.0 + spot.y * 2.0) * 2.0 - 1.0));
    float near = clamp((length(world - _WorldSpaceCameraPos) - 2.0) * 0.25, 0.0, 1.0);
    pixel = vec4(_SafeZoneCrossingColor.rgb, _Alpha * up * up * stripes * near);
}
