// A sector on the ground. Texture coordinates go around (0 is straight ahead) and from the middle outwards.
in vec2 spot;
uniform float _SectorAngle;             // degrees
uniform vec4 _SectorProjectionColor;
uniform float _SectorMinRadius;         // shares of the mesh
uniform float _SectorMaxRadius;
out vec4 pixel;
void main() {
    float off = abs(fract(spot.x + 0.5) - 0.5) * 720.0 - _SectorAngle;
    float reach = _SectorMaxRadius > 0.0 ? _SectorMaxRadius : 1.0;
    float rim = smoothstep(0.80, 1.0, spot.y / reach) + smoothstep(-6.0, 0.0, off);
    if (off > 0.0 || spot.y < _SectorMinRadius || spot.y > reach) discard;
    pixel = vec4(_SectorProjectionColor.rgb, _SectorProjectionColor.a * (0.35 + 0.6 * min(rim, 1.0)));
}
