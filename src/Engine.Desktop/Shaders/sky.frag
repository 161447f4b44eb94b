in vec3 ray;
uniform sampler2D _Sky;                  // painted ahead, colours already final
uniform vec4 _ScreenSize;
out vec4 pixel;
void main() {
    vec3 d = normalize(ray);
    float up = d.y < 0.0 ? d.y : d.y * (1.0 + 0.18 * d.y * d.y);    // near enough to asin
    vec2 v = gl_FragCoord.xy * _ScreenSize.zw - 0.5;
    // The picture ends just below the horizon; what lies further down looks like its foot.
    float row = max((up + 0.10) / 1.28, 0.002);
    vec3 air = textureLod(_Sky, vec2(atan(d.x, d.z) * 0.15915494, row), 0.0).rgb * (1.02 - dot(v, v) * 0.30);
    pixel = vec4(air, 1.0);
#ifdef _MARKS
    pixel = vec4(0.0, 0.0, up < -0.2 ? 1.0 : 0.0, 1.0);     // up to there it is haze
#endif
}
