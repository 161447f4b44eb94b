// Ruins and rocks (STONE), trees and ferns, grass (GRASS).
in vec3 world; in vec3 facing; in vec4 tint; in vec4 stuff; in vec2 spot;
uniform sampler2D _Grain;
out vec4 pixel;
void main() {
    giveWay(world);
    vec3 n = normalize(facing), sun = _MainLightPosition.xyz;
    vec3 albedo = tint.rgb;
#ifdef LESS_DETAIL
    albedo *= 0.9;
#elif defined(STONE)
    vec4 g = texture(_Grain, (abs(n.y) > 0.6 ? world.xz : abs(n.x) > abs(n.z) ? world.zy : world.xy) * 0.23);
    albedo *= 0.66 + 0.30 * g.g + 0.28 * g.r;
    n = normalize(n + vec3(g.r - 0.5, 0.0, g.g - 0.5) * 0.25);
#elif !defined(GRASS)
    // Clumps of leaves.
    vec4 g = texture(_Grain, (abs(n.y) > 0.6 ? world.xz : world.xy + world.z) * 0.30);
    albedo *= 0.45 + 0.95 * g.g + 0.25 * (g.r - 0.5);
    n = normalize(n + vec3(g.g - 0.4, g.r - 0.5, g.b - 0.5) * 0.9);
#endif
    albedo = linear(albedo);
    float lit = sunlit(world, n), toSun = dot(n, sun);
#ifdef STONE
    vec3 light = _MainLightColor.rgb * max(toSun, 0.0) * lit + ambient(n) * stuff.w;
#else
    // Leaves let light through from behind.
    vec3 through = 0.45 * max(dot(normalize(world - _WorldSpaceCameraPos), sun), 0.0) * vec3(1.0, 1.1, 0.5);
    vec3 light = _MainLightColor.rgb * (max(toSun, 0.0) * 0.85 + 0.15 + through) * lit + ambient(n) * stuff.w;
#endif
    light += lampLight(world, n);
    pixel = vec4(finish(haze(albedo * light, world)), 1.0);
}
