// Slow dark crusts over glowing cracks. Flares make their surroundings burn.
in vec3 world; in vec3 facing; in vec4 tint; in vec4 stuff; in vec2 spot;
uniform sampler2D _Grain;
uniform vec4 _rndFlarePos[4];
uniform float _flareRadius[4];
uniform int _flareAmount;
uniform float _Alpha = 1.0;
uniform float _Time;
out vec4 pixel;
void main() {
    vec2 drift = vec2(_Time * 0.006, _Time * 0.004);
    vec4 a = texture(_Grain, world.xz * 0.05 + drift), b = texture(_Grain, world.xz * 0.11 - drift * 1.7);
    float heat = smoothstep(0.42, 0.20, a.g * 0.6 + b.g * 0.5) + 0.25 * b.b;
    for (int i = 0; i < 4; i++) if (i < _flareAmount) heat += smoothstep(max(_flareRadius[i], 0.01), 0.0, distance(world.xz, _rndFlarePos[i].xz));
    vec3 c = mix(vec3(0.10, 0.06, 0.06), vec3(1.0, 0.28, 0.04), clamp(heat, 0.0, 1.0));
    c = mix(c, vec3(1.0, 0.85, 0.45), clamp(heat - 0.9, 0.0, 1.0));
    pixel = vec4(c, _Alpha);
}
