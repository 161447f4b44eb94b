in vec3 world; in vec3 facing; in vec4 tint; in vec4 stuff; in vec2 spot;   // stuff.w carries the depth of the water, 0 to 1
uniform sampler2D _Grain;
uniform float _Time;
out vec4 pixel;
void main() {
    vec3 v = normalize(_WorldSpaceCameraPos - world), sun = _MainLightPosition.xyz;
    vec4 a = texture(_Grain, world.xz * 0.045 + vec2(_Time * 0.011, _Time * 0.004)), b = texture(_Grain, world.xz * 0.13 - vec2(_Time * 0.022, _Time * 0.013));
    vec3 n = normalize(vec3((a.b - 0.5) * 0.35 + (b.r - 0.5) * 0.16, 1.0, (a.r - 0.5) * 0.20 + (b.b - 0.5) * 0.30));
    float f = 1.0 - max(dot(n, v), 0.0); f = 0.03 + 0.75 * f * f * f * f;
    float lit = sunlit(world, vec3(0.0, 1.0, 0.0)) * 0.65 + 0.35;     // water scatters light into its shadows
    vec3 body = mix(linear(vec3(0.42, 0.78, 0.70)), linear(vec3(0.05, 0.33, 0.40)), smoothstep(0.05, 0.75, stuff.w));
    vec3 c = body * (_MainLightColor.rgb * (0.16 + 0.30 * lit) + _SkyLight * 0.9);
    vec3 r = reflect(-v, n); r.y = abs(r.y);
    c = mix(c, air(r) * 1.05, f);
    float glint = max(dot(r, sun), 0.0); glint *= glint; glint *= glint; glint *= glint; glint *= glint; glint *= glint; glint *= glint;
    c += _MainLightColor.rgb * glint * 2.2 * lit;
    float foam = smoothstep(0.16, 0.02, stuff.w + (b.g - 0.5) * 0.16 + 0.02 * sin(_Time * 1.3 + world.x));
    c = mix(c, vec3(0.85, 0.85, 0.80) * (0.35 + 0.75 * lit), foam * 0.75);
    pixel = vec4(finish(haze(c, world)), clamp(smoothstep(0.0, 0.35, stuff.w) * 0.75 + f + foam * 0.5 + 0.12, 0.0, 1.0));
}
