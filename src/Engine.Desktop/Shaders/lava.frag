// A round pool that boils: lava under drifting crusts, or water (WATER). Flares make their surroundings burn.
in vec3 world; in vec3 facing; in vec4 tint; in vec4 stuff; in vec2 spot;   // spot.y runs from the middle to the edge
uniform sampler2D _Grain;
uniform vec4 _rndFlarePos[4];
uniform float _flareRadius[4];
uniform int _flareAmount;
uniform float _Heat = 1.0;               // 0 while it harms nobody
uniform float _Time;
out vec4 pixel;
void main() {
    vec2 drift = vec2(_Time * 0.006, _Time * 0.004);
    vec4 a = texture(_Grain, world.xz * 0.09 - drift * 2.5), b = texture(_Grain, world.xz * 0.075 + drift + a.b * 0.05);
    float flares = 0.0, rings = 0.0;
    for (int i = 0; i < 4; i++) {
        float inside = i < _flareAmount ? _flareRadius[i] - distance(world.xz, _rndFlarePos[i].xz) : 0.0;
        flares += clamp(inside * 0.6, 0.0, 1.0);
        rings += max(1.0 - abs(inside - 0.2) * 5.0, 0.0) * max(1.0 - _flareRadius[i] * 0.4, 0.0);
    }
    vec3 daylit = _MainLightColor.rgb * (_MainLightPosition.y * 0.6) + _SkyLight;
#ifdef WATER
    vec3 v = normalize(_WorldSpaceCameraPos - world);
    vec3 n = normalize(vec3(a.b - 0.5, mix(5.0, 1.2, _Heat), b.b - 0.5));
    float away = spot.y + (b.b - 0.5) * 0.3, f = 1.0 - max(dot(n, v), 0.0); f *= f;
    // Deep blue over its throat and the colour of sulphur at its edge; boiling, it turns milky and waves run outwards.
    vec3 c = mix(vec3(0.0, 0.02, 0.07), vec3(0.01, 0.13, 0.13), smoothstep(0.1, 0.7, away)) + vec3(0.03, 0.06, 0.03) * _Heat;
    c = mix(c, vec3(0.20, 0.17, 0.025), smoothstep(0.62, 0.95, away));
    float wave = abs(fract(away * 4.0 - _Time * 0.7) - 0.5);
    float froth = smoothstep(-0.06, 0.34, a.r * 0.8 + wave * 0.45 + flares * 0.15 - away * 0.42 - 0.36) * _Heat + rings * 0.25;
    c = mix(mix(c, vec3(0.6, 0.7, 0.68), min(froth * froth, 0.9)) * daylit, air(reflect(-v, n)), 0.6 * f * f);
#else
    float heat = smoothstep(0.52 + 0.24 * _Heat, 0.2, b.g) * (0.42 + 0.68 * _Heat) + (a.b - 0.3 + flares * 0.6 + rings) * 0.5 * _Heat;
    heat *= smoothstep(1.05, 0.7, spot.y);
    vec3 c = vec3(0.022, 0.016, 0.018) * (0.4 + 1.2 * b.r) * daylit + vec3(2.6, 0.26, 0.01) * heat * heat + vec3(0.0, 0.9, 0.12) * max(heat - 0.8, 0.0);
#endif
    pixel = vec4(finish(haze(c, world)), 1.0);
}
