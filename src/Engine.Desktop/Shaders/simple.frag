// For measuring: the cheapest picture that still tells shapes apart.
in vec3 world; in vec3 facing; in vec4 tint; in vec4 stuff; in vec2 spot;
uniform vec4 _Color = vec4(1.0);
out vec4 pixel;
void main() { pixel = vec4(tint.rgb * _Color.rgb * (0.6 + 0.4 * facing.y), _Color.a); }
