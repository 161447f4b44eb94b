// An eighth of the size each way: keeps what is brighter than paper.
in vec2 spot;
uniform sampler2D _MainTex;
uniform vec4 _Step;
out vec4 pixel;
vec3 keep(vec2 at) {
    vec3 c = texture(_MainTex, spot + _Step.xy * at).rgb;
    float top = max(c.r, max(c.g, c.b)), low = min(c.r, min(c.g, c.b));
    // Saturated light glows more than white cloud does.
    return c * clamp((top - 0.82) * 2.2 + (top - low - 0.50) * 2.0 * step(0.78, top), 0.0, 1.0);
}
void main() {
    pixel = vec4((keep(vec2(-1.0, -1.0)) + keep(vec2(1.0, -1.0)) + keep(vec2(-1.0, 1.0)) + keep(vec2(1.0, 1.0))) * 0.25, 1.0);
}
