// A ring of the interface that fills up. The mesh's coordinates run from -0.5 to 0.5 across the whole ring.
in vec4 spot; in vec4 tint; flat in vec4 shape;
uniform vec4 _BaseColor = vec4(1.0);
uniform vec4 _BackgroundColor;
uniform float _FillStart, _FillEnd, _FillProgress;    // shares of a turn, from the top, clockwise
uniform float _InnerCut, _OuterCut = 1.0, _Aliasing, _Parts;
out vec4 pixel;
void main() {
    float away = length(spot.xy) * 2.0, turn = atan(spot.x, spot.y) * 0.15915494;
    float soft = fwidth(away) * max(_Aliasing, 0.5);
    turn += floor(_FillEnd + 0.0001 - turn);          // the turn that lies before the end
    float edge = soft * 0.15915494 / max(away, 0.01);
    vec4 c = mix(_BaseColor, _BackgroundColor, smoothstep(-edge, edge, turn - _FillProgress)) * tint;
    float part = abs(fract((turn - _FillStart) / max(_FillEnd - _FillStart, 0.0001) * max(_Parts, 1.0)) - 0.5);
    float gap = _Parts > 1.5 ? 0.008 * _Parts : 0.0;
    c.a *= smoothstep(_InnerCut - soft, _InnerCut + soft, away) * (1.0 - smoothstep(_OuterCut - soft, _OuterCut + soft * 0.01, away));
    c.a *= 1.0 - smoothstep(0.5 - gap - 0.01, 0.5 - gap, part) * step(1.5, _Parts);
    pixel = vec4(c.rgb * c.a, c.a);
}
