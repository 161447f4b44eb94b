// Hide, horn, harness, weapons, towers.
in vec3 world; in vec3 facing; in vec4 tint; in vec4 stuff; in vec2 spot;
in vec3 rest; in vec3 restFacing; in vec3 along; in vec3 upward;
uniform sampler2D _Hide;
uniform sampler2D _Scales;
uniform sampler2D _Grain;
uniform vec4 _HideArea = vec4(1.0);         // lower corner and size of the hide's side view, in metres
uniform float _ScaleSize = 1.0;
uniform vec4 _Color = vec4(1.0);
uniform vec4 _TeamColor = vec4(1.0);
uniform float _Hit;             // flashes white-hot when wounded
uniform vec4 _RimColor;         // light along the outline; alpha is its strength
#ifdef _VANISHING
uniform float _Burnt;           // how much has burnt away, from the edges of its grain
uniform float _Veil;            // how much is let through like a net
uniform vec4 _BurnColor;
#endif
#ifdef _MAIN_TEXTURE
uniform sampler2D _MainTex;
#endif
#ifdef GGX_LIGHT_ROOM
uniform sampler2D ggx_SpecCube0;
uniform vec4 ggx_SpecCube_HDR;
#endif
out vec4 pixel;

vec3 around(vec3 dir) {
#ifdef GGX_LIGHT_ROOM
    return texture(ggx_SpecCube0, vec2(atan(dir.x, dir.z) * 0.15915494, dir.y * 0.5 + 0.5)).rgb * ggx_SpecCube_HDR.rgb;
#else
    return air(dir);
#endif
}

void main() {
    giveWay(world);
#ifdef _VANISHING
    vec2 dots = mod(floor(gl_FragCoord.xy), 4.0);
    float net = fract((dots.x * 4.0 + dots.y * 2.0 + mod(dots.x + dots.y, 2.0) * 8.0) / 16.0 + 0.03);
    float grain = texture(_Grain, rest.zy * 0.21 + rest.x * 0.13).r * 0.75 + texture(_Grain, rest.zy * 0.83).r * 0.25;
    float left = grain - (_Burnt * 1.1 - 0.05);
    if (net < _Veil || left < 0.0) discard;
#endif
    vec3 sun = _MainLightPosition.xyz, sunColor = _MainLightColor.rgb, team = _TeamColor.rgb;
    vec3 n = normalize(facing), v = normalize(_WorldSpaceCameraPos - world);
    float skin = stuff.x, sail = 1.0 - abs(skin * 2.0 - 1.0);
    vec4 painted = texture(_Hide, (rest.zy - _HideArea.xy) / _HideArea.zw);
    // Scales are laid on from the side that the surface faces most.
    vec3 side = abs(restFacing);
    bool top = side.y * 1.2 > max(side.x, side.z), front = side.z > side.x * 1.15 && !top;
    vec2 flat_ = top ? rest.zx : front ? rest.xy : rest.zy;
    vec4 scale = texture(_Scales, flat_ * _ScaleSize);
    float worn = dot(texture(_Grain, flat_ * 0.3).rb, vec2(0.25, 0.75));     // scuffs on plates, weapons and towers
    float rough = skin * (1.0 - sail) * (0.35 + 0.65 * painted.a);
    vec2 slope = (scale.xy - 0.5) * rough;
    n = normalize(n + (front ? vec3(0.0) : along * slope.x) + (top ? vec3(0.0) : upward * slope.y));
    vec3 albedo = mix(tint.rgb, painted.rgb * tint.rgb * (1.0 - rough * (0.42 - 0.50 * scale.b)), skin * (1.0 - sail));
    albedo = mix(albedo, team * (0.75 + 0.25 * tint.rgb), tint.a) * _Color.rgb;
#ifdef _MAIN_TEXTURE
    albedo *= texture(_MainTex, spot).rgb;
#endif
    albedo = linear(albedo * mix(0.70 + 0.45 * worn, 1.0, skin));
    albedo *= 1.0 - 0.85 * stuff.z;

    float lit = sunlit(world, n), toSun = dot(n, sun);
    // Wrapped light with a warm terminator: blood under skin, sunlight through a sail.
    float wrap = clamp((toSun + 0.18 * skin) / (1.0 + 0.18 * skin), 0.0, 1.0);
    vec3 light = sunColor * wrap * lit * mix(vec3(1.0), vec3(1.0, 0.93, 0.88), skin);
    light += ambient(n) * (0.25 + 0.75 * stuff.w) + lampLight(world, n);
    vec3 c = submerge(albedo, world) * light;
    c += albedo * sunColor * vec3(1.0, 0.70, 0.45) * sail * clamp(-toSun, 0.0, 1.0) * 0.45;

    vec3 h = normalize(sun + v);
    float gloss = stuff.y * (0.4 + 0.6 * scale.b * skin + 0.6 * (1.0 - skin));
    float spec = pow(max(dot(n, h), 0.0), 22.0 + 60.0 * stuff.y) * gloss;
    c += sunColor * spec * lit * mix(0.40, 0.14, skin);
    float edge = 1.0 - max(dot(n, v), 0.0);
    edge = edge * edge * edge;
    // Rim: open sky from above, the sun's own colour when it stands behind the animal, a hint of team.
    float behind = max(dot(-v, sun), 0.0);
    c += edge * stuff.w * (around(reflect(-v, n)) * (0.14 + 0.30 * max(n.y, 0.0)) + sunColor * behind * lit * 0.38 + linear(team) * 0.22);
    c += linear(mix(tint.rgb, team, tint.a)) * stuff.z * 1.5 + vec3(1.4, 0.55, 0.25) * (_Hit * _Hit * (0.04 + edge * 0.5));
    c += _RimColor.rgb * (_RimColor.a * (0.05 + 1.6 * edge));
#ifdef _VANISHING
    c += _BurnColor.rgb * smoothstep(0.10, 0.0, left) * step(0.001, _Burnt) * 2.5;
#endif
    pixel = vec4(finish(haze(c, world)), _Color.a);
}
