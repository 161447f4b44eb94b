in vec3 world; in vec3 facing; in vec4 tint; in vec4 stuff; in vec2 spot;
uniform sampler2D _MainTex;
uniform vec4 _Color = vec4(1.0);
uniform float _Glow;
out vec4 pixel;
void main() {
    giveWay(world);
    pixel = texture(_MainTex, spot) * vec4(tint.rgb * (1.0 + _Glow), 1.0) * _Color;
}
