// Falling water. Its surface channels run across it and down.
in vec3 world; in vec3 facing; in vec4 tint; in vec4 stuff; in vec2 spot;
uniform sampler2D _Grain;
uniform vec3 _Shallow;
uniform float _Time;
uniform float _Clearing;         // metres around the camera, up to the creature that it follows
out vec4 pixel;
void main() {
    vec4 g = texture(_Grain, vec2(stuff.x * 0.55, stuff.y * 0.2 - _Time * 0.16));
    float white = smoothstep(0.42, 0.62, g.r * 0.6 + g.b * 0.4 + stuff.y * 0.1);
    vec3 c = mix(linear(_Shallow), vec3(0.9), white) * (_MainLightColor.rgb * 0.3 * (0.5 + _MainLightPosition.y) + _SkyLight);
    float edge = smoothstep(0.0, 0.2, 0.5 - abs(stuff.x - 0.5) + (g.r - 0.55) * 0.4);
    // Whoever stands below it sees the fight, and not the white of the water before his eyes.
    float away = smoothstep(_Clearing, _Clearing * 2.5 + 0.1, distance(world, _WorldSpaceCameraPos));
    pixel = vec4(finish(haze(c, world)), edge * (0.55 + 0.4 * white) * away);
}
