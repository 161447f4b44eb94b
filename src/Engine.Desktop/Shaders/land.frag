// Ground and cliffs: a painted map where it is flat, layered rock where it is steep.
in vec3 world; in vec3 facing; in vec4 tint; in vec4 stuff; in vec2 spot;
uniform sampler2D _Ground;
uniform sampler2D _Grain;        // fine noise, cracks, broad noise
uniform float _Half;             // half the side of the land
out vec4 pixel;
void main() {
    vec3 n = normalize(facing);
    float steep = clamp((0.80 - n.y) * 5.6, 0.0, 1.0);
    vec4 ground = texture(_Ground, world.xz / (2.0 * _Half) + 0.5);
    vec2 wallSide = abs(n.x) > abs(n.z) ? world.zy : world.xy;
    vec4 g = texture(_Grain, steep > 0.5 ? wallSide * vec2(0.085, 0.16) : world.xz * 0.21, -0.8);

    // Beds of stone: broad bands, pale caps, thin dark seams. Triangle waves, because sin is dear here.
    float s = world.y + (g.b - 0.5) * 1.6;
    vec3 wave = abs(fract(s * vec3(0.247, 0.132, 0.430) + vec3(0.0, 0.16, 0.06)) * 2.0 - 1.0);
    vec3 rock = mix(vec3(0.72, 0.58, 0.46), vec3(0.47, 0.41, 0.49), wave.x * wave.x * (3.0 - 2.0 * wave.x));
    rock = mix(rock, vec3(0.84, 0.74, 0.60), clamp(wave.y * 5.0 - 3.6, 0.0, 1.0));
    rock = mix(rock, vec3(0.36, 0.29, 0.38), clamp(wave.z * 9.0 - 7.6, 0.0, 1.0) * 0.7);
    rock *= (0.62 + 0.55 * g.g) * tint.rgb;

    vec3 albedo = linear(mix(ground.rgb * (0.66 + 0.26 * g.r + 0.50 * g.g), rock, steep));
#ifndef LESS_DETAIL
    // Facets: hewn stone keeps some of its flat triangles.
    vec3 flat_ = normalize(cross(dFdx(world), dFdy(world)));
    flat_ *= sign(dot(flat_, n));
    n = normalize(mix(n, flat_, steep * 0.55) + vec3(g.r - 0.5, 0.0, g.g - 0.5) * 0.22);
#endif
    float shade = mix(ground.a, stuff.w, steep);
    vec3 light = _MainLightColor.rgb * (max(dot(n, _MainLightPosition.xyz), 0.0) * sunlit(world, facing)) + ambient(n) * shade + lampLight(world, n);
    pixel = vec4(finish(haze(albedo * light, world)), 1.0);
}
