uniform mat4 _SkyRays;                   // from the screen to directions
out vec3 ray;
void main() {
    vec2 corner = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    vec4 p = _SkyRays * vec4(corner, 1.0, 1.0);
    ray = p.xyz / p.w;
    gl_Position = vec4(corner, 0.99999, 1.0);
}
