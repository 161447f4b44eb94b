in vec4 spot; in vec4 tint; flat in vec4 shape;
uniform sampler2D _MainTex;
uniform vec4 _Color = vec4(1.0);
out vec4 pixel;
void main() { pixel = texture(_MainTex, spot.xy) * tint * _Color; }     // premultiplied; alpha 0 adds light
