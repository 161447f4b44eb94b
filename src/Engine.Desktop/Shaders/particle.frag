in vec4 spot; in vec4 tint; flat in vec4 shape;
uniform sampler2D _MainTex;
uniform vec4 _Color = vec4(1.0);
uniform vec3 _Heat;                     // added where the picture is densest: the white heart of fire and light
out vec4 pixel;
void main() {
    vec4 stamp = texture(_MainTex, spot.xy), color = tint * _Color;
    float heart = stamp.r * stamp.r, light = max(color.r, max(color.g, color.b));
    pixel = stamp * color + vec4(_Heat * (heart * heart * light * light), 0.0);     // premultiplied; alpha 0 adds light
}
