// Ground and cliffs: a painted map where it is flat, layered rock where it is steep. LEVEL parts have no rock, and save its cost.
in vec3 world; in vec3 facing; in vec4 tint; in vec4 stuff; in vec2 spot;
uniform sampler2D _Ground;       // the colour of the soil; alpha: how overgrown it is
uniform sampler2D _Soil;         // grass, pebbles, rock, broad noise
uniform float _Half;             // half the side of the land
uniform vec3 _Moss, _Dry, _RockWarm, _RockCool, _RockCap, _RockSeam;
out vec4 pixel;

// Beds of stone: broad bands, pale caps, thin dark seams. Triangle waves, because sin is dear here.
vec3 beds(float height) {
    vec3 wave = abs(fract(height * vec3(0.247, 0.132, 0.430) + vec3(0.0, 0.16, 0.06)) * 2.0 - 1.0);
    vec3 rock = mix(_RockWarm, _RockCool, clamp(wave.x * 1.9 - 0.55, 0.0, 1.0));
    rock = mix(rock, _RockCap, clamp(wave.y * 14.0 - 10.6, 0.0, 1.0));
    return mix(rock, _RockSeam, clamp(wave.z * 16.0 - 14.2, 0.0, 1.0) * 0.6);
}

void main() {
#ifdef _MARKS
    pixel = vec4(gl_FrontFacing ? 0.0 : 1.0, 0.0, 0.0, 1.0);
    return;
#endif
    vec3 n = normalize(facing);
#ifdef LEVEL
    const bool isWall = false;
#else
    bool isWall = n.y < 0.7;
#endif
    vec4 ground = textureLod(_Ground, world.xz / (2.0 * _Half) + 0.5, 0.0);
    vec4 g = texture(_Soil, isWall ? (abs(n.x) > abs(n.z) ? world.zy : world.xy) * vec2(0.05, 0.085) : world.xz * 0.15, -0.5);

    vec3 grass = mix(_Dry, _Moss, clamp((ground.a - 0.45) * 1.8 + (g.a - 0.5) * 0.7, 0.0, 1.0)) * (0.6 + 0.8 * g.r);
    vec3 albedo = mix(ground.rgb * (0.6 + 0.8 * g.g), grass, clamp((ground.a + (g.r - 0.5) * 0.55 - 0.37) * 14.0, 0.0, 1.0));
#ifndef LEVEL
    float steep = clamp((0.78 - n.y) * 12.5, 0.0, 1.0);
    albedo = mix(albedo, beds(world.y + (g.a - 0.5) * 0.8 + (g.b - 0.5) * 0.7) * (0.52 + 0.8 * g.b), steep);
#ifndef LESS_DETAIL
    n = facet(world, n, steep * 0.6);
#endif
#endif
    vec3 light = _MainLightColor.rgb * (max(dot(n, _MainLightPosition.xyz), 0.0) * sunlit(world, facing)) + ambient(n) * max(stuff.w, 0.3);
    pixel = vec4(finish(haze(submerge(linear(albedo), world) * (light + lampLight(world, n)), world)), 1.0);
}
