// Ruins and rocks (STONE), paving (STONE and FLAT), and all that grows.
in vec3 world; in vec3 facing; in vec4 tint; in vec4 stuff; in vec2 spot;
uniform sampler2D _Masonry;      // laid blocks, weathered stone
out vec4 pixel;
void main() {
    giveWay(world);
    vec3 n = normalize(facing), sun = _MainLightPosition.xyz;
    vec3 albedo = tint.rgb;
#if defined(FLAT) && !defined(LESS_DETAIL)
    albedo *= 0.55 + 0.9 * texture(_Masonry, world.xz * 0.16).g;
#elif defined(STONE) && !defined(LESS_DETAIL)
    n = facet(world, n, 0.7);
    bool isTop = abs(n.y) > 0.7;
    vec2 g = texture(_Masonry, (isTop ? world.xz : abs(n.x) > abs(n.z) ? world.zy : world.xy) * 0.19).rg;
    albedo *= 0.55 + 0.9 * mix(g.y, g.x, isTop ? 0.0 : stuff.x);
#endif
    albedo = linear(albedo);
    float lit = sunlit(world, n), toSun = dot(n, sun);
#ifdef STONE
    albedo = submerge(albedo, world);
    vec3 light = _MainLightColor.rgb * max(toSun, 0.0) * lit + ambient(n) * stuff.w;
#else
    // Leaves let light through from behind, and never lie in full shadow.
    vec3 through = 0.3 * max(dot(normalize(world - _WorldSpaceCameraPos), sun), 0.0) * vec3(1.0, 1.1, 0.5);
    vec3 light = _MainLightColor.rgb * (max(toSun, 0.0) * 0.85 + 0.1 + through) * (lit * 0.88 + 0.12) + ambient(n) * stuff.w;
#endif
    light += lampLight(world, n);
#ifdef CLEAR
    // A leaf right before the lens would tint half of the picture.
    float away = smoothstep(1.5, 5.0, distance(world, _WorldSpaceCameraPos));
    pixel = vec4(finish(haze(albedo * light, world)), 0.38 * away);
#else
    pixel = vec4(finish(haze(albedo * light, world)), 1.0);
#endif
}
