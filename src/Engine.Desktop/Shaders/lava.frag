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
    // Calm it is deep blue; boiling it turns the colour of sulphur.
    vec3 calm = mix(vec3(0.0, 0.05, 0.14), vec3(0.03, 0.30, 0.26), smoothstep(0.1, 0.8, away));
    vec3 c = mix(calm, mix(vec3(0.10, 0.40, 0.22), vec3(0.50, 0.42, 0.03), smoothstep(0.2, 0.8, away)), _Heat);
    c = mix(c, vec3(0.5, 0.2, 0.02), smoothstep(0.75, 1.0, away));
    float froth = smoothstep(0.40, 0.28, b.g + a.r * 0.3 - 0.12 - flares * 0.3) * _Heat + rings * 0.5;
    c = mix(mix(c, vec3(0.8, 0.78, 0.66), min(froth, 0.8)) * daylit, air(reflect(-v, n)), 0.5 * f * f);
#else
    float heat = smoothstep(0.30 + 0.3 * _Heat, 0.16, b.g) * (0.3 + 0.8 * _Heat) + (a.b - 0.3 + flares * 0.6 + rings) * 0.5 * _Heat;
    heat *= smoothstep(1.05, 0.7, spot.y);
    vec3 c = vec3(0.022, 0.016, 0.018) * (0.4 + 1.2 * b.r) * daylit + vec3(2.6, 0.26, 0.01) * heat * heat + vec3(0.0, 0.9, 0.12) * max(heat - 0.8, 0.0);
#endif
    pixel = vec4(finish(haze(c, world)), 1.0);
}
