in vec3 world; in vec3 facing; in vec4 tint; in vec4 stuff; in vec2 spot;   // stuff.w carries the depth of the water, 0 to 1
uniform sampler2D _Grain;
uniform vec3 _Shallow, _Deep;
uniform float _Time;
out vec4 pixel;
void main() {
    vec3 v = normalize(_WorldSpaceCameraPos - world), sun = _MainLightPosition.xyz;
    vec4 a = texture(_Grain, world.xz * 0.05 + vec2(_Time * 0.011, _Time * 0.004));
    vec4 b = texture(_Grain, world.zx * 0.085 - vec2(_Time * 0.013, _Time * 0.018) + a.b * 0.12);
    vec3 n = normalize(vec3((a.b - 0.5) * 0.5 + (b.r - 0.5) * 0.3, 1.0, (a.r - 0.5) * 0.3 + (b.b - 0.5) * 0.5));
    float f = 1.0 - max(dot(n, v), 0.0); f *= f; f = 0.03 + 0.65 * f * f * f;
    float lit = sunlit(world, vec3(0.0, 1.0, 0.0)) * 0.65 + 0.35;     // water scatters light into its shadows
    float depth = smoothstep(0.02, 0.6, stuff.w);
    vec3 c = linear(mix(_Shallow, _Deep, depth)) * (_MainLightColor.rgb * 0.3 * lit + _SkyLight * 0.6);
    // The net of light that ripples throw onto the bed.
    c += linear(_Shallow) * ((smoothstep(0.50, 0.30, b.g) * 0.4 + smoothstep(0.5, 0.62, a.b) * 0.14) * lit * (1.0 - 0.55 * depth));
    vec3 r = reflect(-v, n); r.y = abs(r.y);
    c = mix(c, mix(_Horizon, _Zenith, min(r.y * 3.0, 1.0)), f);
    c += _MainLightColor.rgb * (smoothstep(0.992, 0.999, dot(r, sun)) * smoothstep(0.55, 0.7, b.r) * lit);
    float foam = smoothstep(0.06, 0.035, stuff.w + (b.b - 0.5) * 0.16 + 0.012 * sin(_Time * 1.3 + world.x));
    c = mix(c, vec3(0.8, 0.85, 0.82) * lit, foam * 0.7);
    pixel = vec4(finish(haze(c, world)), clamp(0.3 + depth * 0.58 + f + foam * 0.3, 0.0, 1.0) * min(stuff.w * 60.0, 1.0));
}
