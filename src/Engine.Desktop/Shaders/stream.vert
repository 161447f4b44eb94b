// Triangles made anew each frame: particles, ribbons, the interface.
layout(location = 0) in vec3 position;
layout(location = 1) in vec4 coordinates;
layout(location = 2) in vec4 color;
layout(location = 3) in vec4 extra;
uniform mat4 _ViewProjection;
out vec4 spot; out vec4 tint; flat out vec4 shape;
void main() { spot = coordinates; tint = color; shape = extra; gl_Position = _ViewProjection * vec4(position, 1.0); }
