// Every mesh in the world: placed by one matrix, by bones, or as one of many copies.
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 color;
layout(location = 3) in vec4 surface;
#ifdef SKINNED
layout(location = 4) in vec4 bones;
layout(location = 5) in vec4 weights;
uniform vec4 _Pose[120];                // three rows for each bone
#elif defined(INSTANCED)
layout(location = 6) in vec4 place;     // where, how large
layout(location = 7) in vec4 spin;      // sine, cosine, shade, phase
#else
uniform mat4 _World;
#endif
layout(location = 8) in vec2 coordinates;
uniform mat4 _ViewProjection;
uniform float _Time;
#ifndef DEPTH
out vec3 world; out vec3 facing; out vec4 tint; out vec4 stuff; out vec2 spot;
#if defined(_STATIC_SHADOWS) && !defined(_CLOUDSHADOWS_OFF)
#define CLOUDS
uniform sampler2D _CloudOcclusion;
uniform vec4 _CloudOcclusionUV;         // scale twice, then the offset
uniform vec4 _CloudOcclusionSettings = vec4(1.0);
out float daylight;
#endif
#ifdef DETAILED
out vec3 rest; out vec3 restFacing; out vec3 along; out vec3 upward;
#endif
#endif

void main() {
#ifdef SKINNED
    ivec4 b = ivec4(bones) * 3;
#ifdef FEWER_WEIGHTS
    // The strongest bones come first.
    vec2 share = weights.xy / (weights.x + weights.y);
    vec4 r0 = _Pose[b.x] * share.x + _Pose[b.y] * share.y;
    vec4 r1 = _Pose[b.x + 1] * share.x + _Pose[b.y + 1] * share.y;
    vec4 r2 = _Pose[b.x + 2] * share.x + _Pose[b.y + 2] * share.y;
#else
    vec4 r0 = _Pose[b.x] * weights.x + _Pose[b.y] * weights.y + _Pose[b.z] * weights.z + _Pose[b.w] * weights.w;
    vec4 r1 = _Pose[b.x + 1] * weights.x + _Pose[b.y + 1] * weights.y + _Pose[b.z + 1] * weights.z + _Pose[b.w + 1] * weights.w;
    vec4 r2 = _Pose[b.x + 2] * weights.x + _Pose[b.y + 2] * weights.y + _Pose[b.z + 2] * weights.z + _Pose[b.w + 2] * weights.w;
#endif
    vec4 q = vec4(position, 1.0);
    vec3 p = vec3(dot(r0, q), dot(r1, q), dot(r2, q));
    vec3 n = vec3(dot(r0.xyz, normal), dot(r1.xyz, normal), dot(r2.xyz, normal));
#elif defined(INSTANCED)
    vec3 p = position * place.w;
    p = vec3(p.x * spin.y + p.z * spin.x, p.y, p.z * spin.y - p.x * spin.x) + place.xyz;
    vec3 n = vec3(normal.x * spin.y + normal.z * spin.x, normal.y, normal.z * spin.y - normal.x * spin.x);
#ifdef SWAY
    float gust = sin(_Time * 1.7 + place.x * 0.21 + place.z * 0.17) + 0.5 * sin(_Time * 4.1 + spin.w);
    p.xz += vec2(0.06, 0.04) * gust * surface.z * place.w;
#endif
#else
    vec3 p = (_World * vec4(position, 1.0)).xyz;
    vec3 n = mat3(_World) * normal;
#endif
    gl_Position = _ViewProjection * vec4(p, 1.0);
#ifndef DEPTH
    world = p;
    facing = n;
    stuff = surface;
    spot = coordinates;
    tint = color;
#ifdef CLOUDS
    // Their shadows are so soft that one lookup for each corner is enough.
    float clear = textureLod(_CloudOcclusion, p.xz * _CloudOcclusionUV.xy + _CloudOcclusionUV.zw, 0.0).r;
    daylight = mix(_CloudOcclusionSettings.x, _CloudOcclusionSettings.y, clear);
#endif
#ifdef INSTANCED
#ifdef GRASS
    vec3 ground = floor(spin.z / vec3(65536.0, 256.0, 1.0));    // the ground's colour, packed
    tint = vec4(color.rgb * (ground - vec3(0.0, ground.x, ground.y) * 256.0) * (1.2 / 255.0), 1.0);
#else
    tint = vec4(color.rgb * spin.z, color.a);
#endif
#endif
#ifdef DETAILED
    rest = position;
    restFacing = normal;
#ifdef SKINNED
    along = vec3(r0.z, r1.z, r2.z);
    upward = vec3(r0.y, r1.y, r2.y);
#elif defined(INSTANCED)
    along = vec3(spin.x, 0.0, spin.y);
    upward = vec3(0.0, 1.0, 0.0);
#else
    along = _World[2].xyz;
    upward = _World[1].xyz;
#endif
#endif
#endif
}
