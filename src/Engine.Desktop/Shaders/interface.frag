// Pictures, letters and plain rectangles with round corners.
in vec4 spot; in vec4 tint; flat in vec4 shape;      // shape: half the size, radius of the corners
uniform sampler2D _MainTex;
#ifdef GRADIENT
in float along;
uniform sampler2D _GradientTex;
uniform vec4 _Color = vec4(1.0);
#endif
out vec4 pixel;
void main() {
    vec4 c = texture(_MainTex, spot.xy) * tint;
#ifdef GRADIENT
    c *= texture(_GradientTex, vec2(along, 0.5)) * _Color;
#endif
    if (shape.z > 0.0) {
        vec2 q = abs(spot.zw) - shape.xy + shape.z;
        c.a *= clamp(0.5 - (length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - shape.z), 0.0, 1.0);
    }
    pixel = vec4(c.rgb * c.a, c.a);
}
