// One round kernel of thirteen: small enough at this size.
in vec2 spot;
uniform sampler2D _MainTex;
uniform vec4 _Step;
out vec4 pixel;
void main() {
    vec3 c = texture(_MainTex, spot).rgb * 0.16;
    for (int i = 0; i < 6; i++) {
        float a = float(i) * 1.0472;
        vec2 d = vec2(cos(a), sin(a)) * _Step.xy;
        c += texture(_MainTex, spot + d * 1.5).rgb * 0.085 + texture(_MainTex, spot + d.yx * 3.6).rgb * 0.055;
    }
    pixel = vec4(c, 1.0);
}
