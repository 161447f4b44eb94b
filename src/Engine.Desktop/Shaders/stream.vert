// Triangles made anew each frame: particles, ribbons, the interface.
layout(location = 0) in vec3 position;
layout(location = 1) in vec4 coordinates;
layout(location = 2) in vec4 color;
layout(location = 3) in vec4 extra;
uniform mat4 _ViewProjection;
out vec4 spot; out vec4 tint; flat out vec4 shape;
#ifdef GRADIENT
uniform vec4 _GradientTex_ST;           // scale twice, then the middle
uniform float _GradientAngle;
out float along;
#endif
void main() {
    spot = coordinates; tint = color; shape = extra;
    gl_Position = _ViewProjection * vec4(position, 1.0);
#ifdef GRADIENT
    // The depth holds the corner's place in its rectangle.
    vec2 place = vec2(floor(position.z) * 0.01, fract(position.z) / 0.9) - _GradientTex_ST.zw;
    along = 0.5 + dot(place * _GradientTex_ST.xy, vec2(cos(radians(_GradientAngle)), sin(radians(_GradientAngle))));
#endif
}
