// Hide, horn, harness, weapons, towers.
in vec3 world; in vec3 facing; in vec4 tint; in vec4 stuff; in vec2 spot;
in vec3 rest; in vec3 restFacing; in vec3 along; in vec3 upward;
uniform sampler2D _Hide;
uniform sampler2D _Scales;
uniform sampler2D _Grain;
uniform vec4 _HideArea = vec4(1.0);         // lower corner and size of the hide's picture, in metres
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
    // Scales are laid on from the side that the surface faces most.
    vec3 side = abs(restFacing);
    bool top = side.y * 1.2 > max(side.x, side.z), front = side.z > side.x * 1.15 && !top;
    vec2 flat_ = top ? rest.zx : front ? rest.xy : rest.zy;
    // The hide is a side view, with a view from above where that has only ground. The jump between them must not blur it.
    vec2 onHide = vec2(rest.z, top && restFacing.y > 0.0 && rest.y > 0.5 ? -0.4 - abs(rest.x) : rest.y);
    float blur = log2(length(fwidth(rest)) * 400.0 / _HideArea.z);
    vec4 painted = textureLod(_Hide, (onHide - _HideArea.xy) / _HideArea.zw, blur);
    float hide = skin * (1.0 - sail), glow = stuff.z + hide * max(1.0 - 2.0 * painted.a, 0.0);
    vec4 scale = texture(_Scales, flat_ * _ScaleSize);
    float worn = dot(texture(_Grain, flat_ * 0.3).rb, vec2(0.25, 0.75));     // scuffs on plates, weapons and towers
    float rough = hide * max(1.3 * painted.a - 0.3, 0.0);
    vec2 slope = (scale.xy - 0.5) * rough;
    n = normalize(n + (front ? vec3(0.0) : along * slope.x) + (top ? vec3(0.0) : upward * slope.y));
    vec3 albedo = mix(tint.rgb, painted.rgb * tint.rgb * (1.0 - rough * (0.36 - 0.46 * scale.b)), hide);
    albedo = mix(albedo, team * (0.75 + 0.25 * tint.rgb), tint.a) * _Color.rgb;
#ifdef _MAIN_TEXTURE
    albedo *= texture(_MainTex, spot).rgb;
#endif
    vec3 own = linear(albedo);
    float wear = mix(0.76 + 0.28 * worn, 1.0, skin);
    albedo = own * wear * wear * (1.0 - 0.85 * glow);

    float lit = sunlit(world, n), toSun = dot(n, sun);
    // Wrapped light with a warm terminator: blood under skin, sunlight through a sail.
    float wrap = clamp((toSun + 0.18 * skin) / (1.0 + 0.18 * skin), 0.0, 1.0);
    vec3 light = sunColor * wrap * lit * mix(vec3(0.80, 0.86, 0.95), vec3(0.70, 0.74, 0.84), skin);
    // A player mostly sees the side that the sun doesn't: it gets a soft light from the camera, as strong as the sky is bright.
    float facingEye = max(dot(n, v), 0.0);
    vec3 fill = vec3(1.45, 1.20, 0.85) * _SkyLight.g * facingEye * facingEye * (1.0 - 0.8 * wrap * lit);
    light += (ambient(n) + fill) * (0.25 + 0.75 * stuff.w) + lampLight(world, n);
    vec3 c = submerge(albedo, world) * light;
    c += albedo * sunColor * vec3(1.0, 0.70, 0.45) * sail * clamp(-toSun, 0.0, 1.0) * 0.45;

    vec3 h = normalize(sun + v);
    float gloss = stuff.y * (0.4 + 0.6 * scale.b * skin + 0.6 * (1.0 - skin));
    float spec = pow(max(dot(n, h), 0.0), 22.0 + 60.0 * stuff.y) * gloss;
    c += sunColor * spec * lit * mix(0.06 + own * 0.8, vec3(0.10), skin);
    float edge = 1.0 - facingEye;
    edge = edge * edge * edge;
    // Rim: open sky from above, the sun's own colour when it stands behind the animal, a hint of team.
    float behind = max(dot(-v, sun), 0.0);
    vec3 mirrored = reflect(-v, n), sky = around(mirrored);
    c += edge * stuff.w * (sky * (0.08 + 0.14 * max(n.y, 0.0)) + sunColor * behind * lit * (0.12 + own) + linear(team) * 0.14 * skin);
    // Polished metal mirrors the sky in its own colour, and so shows its curves even in the shade.
    float polish = (1.0 - skin) * clamp(stuff.y * 4.0 - 2.2, 0.0, 1.0);
    c = c * (1.0 - 0.45 * polish) + albedo * (sky + 0.5 * _Horizon) * polish * smoothstep(-0.25, 0.25, mirrored.y);
    c += own * glow * 1.7 + vec3(1.4, 0.55, 0.25) * (_Hit * _Hit * (0.04 + edge * 0.5));
    c += _RimColor.rgb * (_RimColor.a * (0.05 + 1.6 * edge));
#ifdef _VANISHING
    c += _BurnColor.rgb * smoothstep(0.10, 0.0, left) * step(0.001, _Burnt) * 2.5;
#endif
#ifdef CRYSTAL
    pixel = vec4(finish(haze(c * 0.7 + own * 0.45, world)), min(0.28 + 0.8 * (1.0 - facingEye * facingEye) * (1.0 - 0.5 * facingEye) + spec, 1.0));
#else
    pixel = vec4(finish(haze(c, world)), _Color.a);
#endif
}
