// Pictures, letters and plain rectangles with round corners.
in vec4 spot; in vec4 tint; flat in vec4 shape;      // shape: half the size, radius of the corners
uniform sampler2D _MainTex;
uniform vec4 _ClipCorners, _ClipRadius;              // the window's left, bottom, right, top; cut at its upper left and lower right corner
#ifdef GRADIENT
in float along;
uniform sampler2D _GradientTex;
uniform vec4 _Color = vec4(1.0);
#endif
out vec4 pixel;
void main() {
    vec4 c = texture(_MainTex, spot.xy, -0.5) * tint;    // of two copies the larger one: the other would be stretched
#ifdef GRADIENT
    c *= texture(_GradientTex, vec2(along, 0.5)) * _Color;
#endif
    if (shape.z > 0.0) {
        vec2 q = abs(spot.zw) - shape.xy + shape.z;
        c.a *= clamp(0.5 - (length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - shape.z), 0.0, 1.0);
    }
    if (_ClipRadius.x > 0.0) {
        vec2 upper = max(vec2(_ClipCorners.x - gl_FragCoord.x, gl_FragCoord.y - _ClipCorners.w) + _ClipRadius.x, 0.0);
        vec2 lower = max(vec2(gl_FragCoord.x - _ClipCorners.z, _ClipCorners.y - gl_FragCoord.y) + _ClipRadius.x, 0.0);
        c.a *= clamp(_ClipRadius.x + 0.5 - max(length(upper), length(lower)), 0.0, 1.0);
    }
    pixel = vec4(c.rgb * c.a, c.a);
}
