// Stretches the drawn corner of a picture over the whole target.
in vec2 spot;
uniform sampler2D _MainTex;
uniform vec4 _ViewportScale;
out vec4 pixel;
void main() { pixel = vec4(texture(_MainTex, spot * _ViewportScale.xy).rgb, 1.0); }
