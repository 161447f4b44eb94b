// Under a cliff the land has no bottom. Whoever stands in there sees the ground go on, in the shade.
uniform vec4 _Underside;         // the light within land; last: the height of the ground there, or far below all
uniform sampler2D _Ground;       // the colour of the soil; alpha: how overgrown it is
uniform sampler2D _Soil;         // grass, pebbles, rock, broad noise
uniform float _Half;             // half the side of the land

// Where a way from the camera, which points down, meets that ground.
vec3 meetGround(vec3 from, vec3 way) { return from + way * ((_Underside.w - from.y) / way.y); }

vec3 shadedGround(vec2 spot) {
    vec3 soil = textureLod(_Ground, spot / (2.0 * _Half) + 0.5, 0.0).rgb;
    return _Underside.rgb * soil * (0.6 + 0.8 * textureLod(_Soil, spot * 0.15, 1.0).g);
}
