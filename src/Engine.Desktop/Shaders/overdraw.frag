// Adds a little light for each layer that is drawn.
#ifndef STREAM
in vec3 world; in vec3 facing; in vec4 tint; in vec4 stuff; in vec2 spot;
#endif
uniform vec4 _Color = vec4(1.0);
out vec4 pixel;
void main() { pixel = vec4(_Color.rgb * 0.08, 0.0); }
