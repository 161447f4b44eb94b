in vec3 ray;
uniform sampler2D _Sky;                  // painted ahead, colours already final
uniform vec4 _ScreenSize;
uniform vec3 _WorldSpaceCameraPos;
uniform vec4 _SunHaze;                   // last: how quickly things pale with distance
uniform vec4 _Underside;                 // the light within land; last: the height of the ground there, or far below all
uniform sampler2D _Ground;               // of the land that the camera stands in
uniform sampler2D _Soil;
uniform float _Half;
out vec4 pixel;
void main() {
    vec3 d = normalize(ray);
    float up = d.y < 0.0 ? d.y : d.y * (1.0 + 0.18 * d.y * d.y);    // near enough to asin
    vec2 v = gl_FragCoord.xy * _ScreenSize.zw - 0.5;
    // The picture ends just below the horizon; what lies further down looks like its foot.
    float row = max((up + 0.10) / 1.28, 0.002);
    vec3 air = textureLod(_Sky, vec2(atan(d.x, d.z) * 0.15915494, row), 0.0).rgb * (1.02 - dot(v, v) * 0.30);
    pixel = vec4(air, 1.0);
    // Under a cliff the land has no bottom: there the ground goes on, until it pales.
    if (_Underside.w > -100.0 && up < 0.0) {
        float away = (_Underside.w - _WorldSpaceCameraPos.y) / d.y;
        vec2 spot = _WorldSpaceCameraPos.xz + d.xz * away;
        vec3 ground = textureLod(_Ground, spot / (2.0 * _Half) + 0.5, 0.0).rgb * (0.6 + 0.8 * textureLod(_Soil, spot * 0.15, 1.0).g);
        float seen = max(abs(spot.x), abs(spot.y)) < _Half ? 1.0 / (1.0 + max(away - 14.0, 0.0) * _SunHaze.w) : 0.0;
        pixel.rgb = mix(pixel.rgb, _Underside.rgb * ground, seen);
    }
#ifdef _MARKS
    pixel = vec4(0.0, 0.0, up < -0.2 ? 1.0 : 0.0, 1.0);     // up to there it is haze
#endif
}
