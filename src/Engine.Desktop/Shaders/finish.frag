// Smooths stair-steps along edges and lays the glow over the picture.
in vec2 spot;
uniform sampler2D _MainTex;
uniform sampler2D _GlowPicture;
uniform vec4 _Step;                      // size in pixels, then how wide a pixel is that was drawn
out vec4 pixel;
float luma(vec3 c) { return dot(c, vec3(0.30, 0.59, 0.11)); }
void main() {
    ivec2 p = ivec2(spot * _Step.xy), x = ivec2(_Step.z, 0), y = x.yx;
    vec3 c = texelFetch(_MainTex, p, 0).rgb;
    vec3 north = texelFetch(_MainTex, p + y, 0).rgb, south = texelFetch(_MainTex, p - y, 0).rgb;
    vec3 east = texelFetch(_MainTex, p + x, 0).rgb, west = texelFetch(_MainTex, p - x, 0).rgb;
    float n = luma(north), s = luma(south), e = luma(east), w = luma(west), m = luma(c);
    float low = min(m, min(min(n, s), min(e, w))), high = max(m, max(max(n, s), max(e, w)));
    // Along the edge, not across it. Only from these five pixels: two filtered lookups more would cost a fifteenth of the frame.
    float level = abs(s - n) + 0.01, upright = abs(e - w) + 0.01;
    vec3 soft = ((east + west) * level + (north + south) * upright) * (0.5 / (level + upright));
    c = mix(c, soft, smoothstep(0.04, 0.12, high - low) * 0.6);
    pixel = vec4(c + texture(_GlowPicture, spot).rgb * (1.0 - c * 0.7) * 0.85, 1.0);
}
