// Shared by every fragment shader that knows its place in the world: the sun, its shadows, the air, and room for the camera.
uniform vec3 _WorldSpaceCameraPos;
uniform vec4 _MainLightPosition;        // towards the sun
uniform vec4 _MainLightColor;
uniform vec4 _ScreenSize;               // of the drawn picture, in pixels; then one pixel's share
uniform vec3 _SkyLight;
uniform vec3 _GroundLight;
uniform vec3 _Zenith;
uniform vec3 _Horizon;
uniform vec4 _SunHaze;                  // last: how quickly things pale with distance

#ifdef _STATIC_SHADOWS
uniform sampler2DShadow _StaticShadowMap;
uniform mat4 _StaticShadowMatrix;
#endif
#ifdef VEL_CASCADE_ATLAS
uniform sampler2DShadow _CustomShadowMap0;
uniform mat4 _CustomShadowMatrix0;
uniform vec4 _CascadeScale;             // from the near cascade's place in the atlas to the far one's
uniform vec4 _CascadeOffset;
#endif
#ifdef _LAMPS
uniform vec4 _Lamps[2];                 // place, and 1 over the square of the reach
uniform vec4 _LampColors[2];
#endif

#if defined(_STATIC_SHADOWS) && !defined(_CLOUDSHADOWS_OFF)
#define CLOUDS
in float daylight;
#endif
#ifdef GGX_BAKED_LIGHTMAPS
uniform sampler2D _GGXBakedLightmap;
uniform vec4 _GGXBakedLightmapEncoding; // metres that it covers, the light that white stands for
#endif
uniform vec4 _WaterLineSettings;        // 1 over the depth, the height of the surface
uniform vec4 _WaterLineColor;
#ifdef _GIVES_WAY
uniform float _Clearing;                // metres around the camera
uniform float _ClearingShare = 1.0;     // of it, for this thing; metres if negative, which only whom the camera follows has
uniform float _FreeSight;               // around the middle of the picture, as a share of its height

// Even grain without rows: the eye, and the filter that softens edges, take it for transparency.
float net() { return fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))); }
#endif

// What comes too near to the camera thins out like a net and is gone. Only such things pay for the test.
void giveWay(vec3 world) {
#ifdef _GIVES_WAY
    float reach = _Clearing * _ClearingShare, grain = net();
    if (_ClearingShare < 0.0) {
        // The nearer the camera comes to whom it follows, the more of him it must not stand in.
        reach = -_ClearingShare * (2.5 - 1.5 * min(_Clearing / (-5.0 * _ClearingShare), 1.0));
        // Nor does he hide what he aims at: a veil of him is left there.
        float off = distance(gl_FragCoord.xy, _ScreenSize.xy * 0.5) / (_FreeSight * _ScreenSize.y + 0.01);
        if (grain > clamp(off * 1.5 - 0.5, 0.25, 1.0)) discard;
    }
    if (distance(world, _WorldSpaceCameraPos) < reach * (0.86 + 0.14 * grain)) discard;
#endif
}

// Colours are authored in sRGB; squaring is close enough to linear and nearly free.
vec3 linear(vec3 c) { return c * c; }

vec3 submerge(vec3 albedo, vec3 world) {
    return albedo * mix(vec3(1.0), _WaterLineColor.rgb, clamp((_WaterLineSettings.y - world.y) * _WaterLineSettings.x, 0.0, 1.0));
}

// Hewn stone keeps some of its flat triangles.
vec3 facet(vec3 world, vec3 n, float share) {
    vec3 flat_ = normalize(cross(dFdx(world), dFdy(world)));
    return normalize(mix(n, flat_ * sign(dot(flat_, n)), share));
}

vec3 air(vec3 dir) {
    float up = max(dir.y, 0.0);
    float toSun = max(dot(dir, _MainLightPosition.xyz), 0.0);
    vec3 c = mix(_Horizon, _Zenith, 1.0 - exp(-up * 3.2));
    float glow = toSun * toSun; glow *= glow;
    return c + _SunHaze.rgb * (glow * 0.42 * (1.0 - up * 0.7));
}

vec3 ambient(vec3 n) { return mix(_GroundLight, _SkyLight, n.y * 0.5 + 0.5); }

// How much of the sun reaches a place.
float sunlit(vec3 world, vec3 n) {
    float lit = 1.0;
#if defined(_STATIC_SHADOWS) || defined(VEL_CASCADE_ATLAS)
    vec4 p = vec4(world + n * 0.09, 1.0);
#endif
#ifdef _STATIC_SHADOWS
    lit = texture(_StaticShadowMap, (_StaticShadowMatrix * p).xyz);
#endif
#ifdef VEL_CASCADE_ATLAS
    // The near cascade fills the left half of the atlas; what lies outside it is looked up in the right half.
    vec3 s = (_CustomShadowMatrix0 * p).xyz;
    bool isFar = max(abs(s.x - 0.25) * 2.0, abs(s.y - 0.5)) > 0.498;
    s = isFar ? s * _CascadeScale.xyz + _CascadeOffset.xyz : s;
    bool isOutside = isFar && max(abs(s.x - 0.75) * 2.0, abs(s.y - 0.5)) > 0.498;
    lit *= max(texture(_CustomShadowMap0, s), float(isOutside));
#endif
#ifdef CLOUDS
    lit *= daylight;
#endif
    return lit;
}

vec3 lampLight(vec3 world, vec3 n) {
    vec3 sum = vec3(0.0);
#ifdef GGX_BAKED_LIGHTMAPS
    // What glows lies on the ground: its light fades on the way up the cliffs.
    float strength = _GGXBakedLightmapEncoding.y * clamp(1.2 - world.y * 0.1, 0.0, 1.0);
    // The picture is fine and its light soft, so the nearest pixel will do, at a quarter of the cost.
    vec2 share = clamp(world.xz / _GGXBakedLightmapEncoding.x + 0.5, 0.0, 0.999);
    sum = texelFetch(_GGXBakedLightmap, ivec2(share * vec2(textureSize(_GGXBakedLightmap, 0))), 0).rgb * strength;
#endif
#ifdef _LAMPS
    for (int i = 0; i < 2; i++) {
        vec3 d = _Lamps[i].xyz - world;
        float q = dot(d, d), f = max(1.0 - q * _Lamps[i].w, 0.0);
        sum += _LampColors[i].rgb * (f * f * (0.4 + 0.6 * max(dot(d, n) * inversesqrt(q), 0.0)));
    }
#endif
    return sum;
}

// Distance haze in the colour of the sky's foot, warm towards the sun. No exp here: it runs for every pixel.
vec3 haze(vec3 colour, vec3 world) {
    vec3 d = world - _WorldSpaceCameraPos;
    float q = dot(d, d), r = inversesqrt(q), near = 1.0 / (1.0 + max(q * r - 14.0, 0.0) * _SunHaze.w);
    float toSun = max(dot(d, _MainLightPosition.xyz) * r, 0.0); toSun *= toSun;
    return mix(_Horizon * 0.86 + _SunHaze.rgb * (toSun * toSun * 0.36), colour, near);
}

// Filmic curve and a vignette, done in place so that no extra pass is needed.
vec3 finish(vec3 c) {
    vec2 v = gl_FragCoord.xy * _ScreenSize.zw - 0.5;
    c *= 1.06 - dot(v, v) * 0.70;
    c = (c * (2.51 * c + 0.03)) / (c * (2.43 * c + 0.59) + 0.14);
    c = mix(vec3(dot(c, vec3(0.3, 0.6, 0.1))), c, 1.14);
    return sqrt(clamp(c, 0.0, 1.0));
}
