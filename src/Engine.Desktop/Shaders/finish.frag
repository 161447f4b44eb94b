// Smooths stair-steps along edges and lays the glow over the picture.
in vec2 spot;
uniform sampler2D _MainTex;
uniform sampler2D _GlowPicture;
uniform vec4 _Step;                      // size in pixels, then one pixel's share
out vec4 pixel;
float luma(vec3 c) { return dot(c, vec3(0.30, 0.59, 0.11)); }
void main() {
    ivec2 p = ivec2(spot * _Step.xy);
    vec3 c = texelFetch(_MainTex, p, 0).rgb;
    float n = luma(texelFetch(_MainTex, p + ivec2(0, 1), 0).rgb), s = luma(texelFetch(_MainTex, p - ivec2(0, 1), 0).rgb);
    float e = luma(texelFetch(_MainTex, p + ivec2(1, 0), 0).rgb), w = luma(texelFetch(_MainTex, p - ivec2(1, 0), 0).rgb), m = luma(c);
    float low = min(m, min(min(n, s), min(e, w))), high = max(m, max(max(n, s), max(e, w)));
    // Along the edge, not across it.
    vec2 way = vec2(s - n, e - w);
    way = clamp(way / (min(abs(way.x), abs(way.y)) + 0.02), -2.0, 2.0) * _Step.zw;
    vec3 soft = (texture(_MainTex, spot + way * 0.42).rgb + texture(_MainTex, spot - way * 0.42).rgb) * 0.5;
    c = mix(c, soft, smoothstep(0.04, 0.12, high - low));
    pixel = vec4(c + texture(_GlowPicture, spot).rgb * (1.0 - c * 0.7) * 0.85, 1.0);
}
