/*
 * Registers three fragment shaders for drawing older balls, two on a mesh and one on a square.
 * Each table of values names the uniforms of the fragment beside it, so a uniform that is added or
 * renamed must change in both. All three discard what lies outside the visible ball and write
 * colour already multiplied by alpha.
 */
#include "legacy/looks/ball_shaders.h"

#include "engine/graphics/shaders.h"

using engine::ShaderValue;

namespace {

// A mesh, lit by a key light at the upper right, a fill light and a rim light behind it. There is no depth: the far
// side is left out. Its outline has the card's edges, and is as smooth as the screen's samples make it.
constexpr ShaderValue LitValues[] = {{"_MainTex", true},
                                     {"_Color", false, {1, 1, 1, 1}},
                                     {"_Smoothness", false, {0.965f, 0, 0, 0}},
                                     {"_ClearCoat", false, {0.82f, 0, 0, 0}},
                                     {"_EdgeShade", false, {0.4f, 0, 0, 0}},
                                     {"_Eye"}}; // the viewer's place, when that isn't straight above
constexpr std::string_view LitNames[] = {"OriginalVideoUI/Balls3D360/RealisticBallHQ", "Vantrel/RealisticBallHQ"};
// The viewer looks along +z unless _Eye.w is above 0.5; then the look runs from the eye to the
// point. 1 + away is 0 where the surface faces the viewer and 1 at the outline, so an _EdgeShade
// of 0.4 leaves 0.6 of the light there. A _Smoothness of 0.965 makes the gleam's exponent 8 + 152
// * 0.965, about 155. The sum is capped at 1 before alpha is multiplied in, so no channel exceeds
// alpha.
constexpr std::string_view LitFragment = R"(
in vec2 at;
in vec3 facing, world;
uniform sampler2D _MainTex;
uniform vec4 _Color, _Smoothness, _ClearCoat, _EdgeShade, _Eye;
out vec4 result;
void main() {
    vec3 n = normalize(facing), look = _Eye.w > 0.5 ? normalize(world - _Eye.xyz) : vec3(0.0, 0.0, 1.0);
    float away = dot(n, look);
    if (away > 0.0) discard;
    vec3 key = normalize(vec3(0.356, 0.309, -0.882)), fill = normalize(vec3(-0.506, -0.469, 0.723)),
         rim = normalize(vec3(-0.346, 0.574, 0.742));
    vec3 light = vec3(0.34) + vec3(1.0, 0.965, 0.92) * 0.78 * max(dot(n, key), 0.0)
               + vec3(0.86, 0.91, 1.0) * 0.2 * max(dot(n, fill), 0.0) + vec3(0.72, 0.82, 1.0) * 0.24 * max(dot(n, rim), 0.0);
    light *= 1.0 - _EdgeShade.x * pow(1.0 + away, 2.0);
    vec3 halfway = normalize(key - look);
    float gleam = pow(max(dot(n, halfway), 0.0), mix(8.0, 160.0, _Smoothness.x)) * _ClearCoat.x;
    vec4 paint = texture(_MainTex, at) * _Color;
    result = vec4(min(paint.rgb * light + gleam * _Color.rgb, vec3(1.0)) * _Color.a, _Color.a);
}
)";

constexpr ShaderValue PlainValues[] = {{"_MainTex", true}, {"_Color", false, {1, 1, 1, 1}}};
constexpr std::string_view PlainNames[] = {"OriginalSourceBallsV320/OriginalVantrelBall",
                                           "Vantrel/OriginalSourceBallV320"};
// There is no eye here: the look is along +z, and a normal with z above 0 is on the far side. The
// shade falls from 1 in the middle to 0.65 at the outline.
constexpr std::string_view PlainFragment = R"(
in vec2 at;
in vec3 facing;
uniform sampler2D _MainTex;
uniform vec4 _Color;
out vec4 result;
void main() {
    vec3 n = normalize(facing);
    if (n.z > 0.0) discard;
    float shade = 1.0 - 0.35 * pow(1.0 + n.z, 2.0);
    result = vec4(texture(_MainTex, at).rgb * _Color.rgb * shade * _Color.a, _Color.a);
}
)";

// The square never turns; the wrap rolls on it by three angles.
constexpr ShaderValue FlatValues[] = {
    {"_BallTex", true}, {"_UseTexture"}, {"_BaseColor", false, {1, 1, 1, 1}}, {"_StateColor", false, {1, 1, 1, 1}},
    {"_Roll"},          {"_IsCueBall"}};
constexpr std::string_view FlatNames[] = {"OriginalVideoUI/Balls2D360/HQ2DBall360", "Vantrel/HQ2DBall360"};
// Each pixel of the disc is lifted onto a unit sphere and turned back by z, then y, then x;
// another order would show another side of the ball. The point then becomes a longitude and a
// latitude on the wrap. The longitude jumps at the seam, where automatic derivatives would pick a
// far too coarse mip and draw a line, so the gradients are worked out from r instead. The
// outline's cover is 0.5 at r = 1 and fades over about one pixel.
constexpr std::string_view FlatFragment = R"(
in vec2 at;
uniform sampler2D _BallTex;
uniform vec4 _UseTexture, _BaseColor, _StateColor, _Roll, _IsCueBall;
out vec4 result;
vec2 turned(vec2 v, float a) { return vec2(v.x * cos(a) - v.y * sin(a), v.x * sin(a) + v.y * cos(a)); }
void main() {
    vec2 disc = at * 2.0 - 1.0;
    float r = length(disc), cover = clamp((1.0 - r) / fwidth(r) + 0.5, 0.0, 1.0);
    if (cover <= 0.0) discard;
    vec3 b = vec3(disc, sqrt(max(1.0 - r * r, 0.0)));
    b.xy = turned(b.xy, -_Roll.z);
    b.xz = turned(b.xz, _Roll.y);
    b.yz = turned(b.yz, -_Roll.x);
    vec2 uv = vec2(atan(b.x, b.z) * 0.15915494 + 0.25, asin(clamp(b.y, -1.0, 1.0)) * 0.31830989 + 0.5);
    vec2 step = vec2(0.15915494, 0.31830989) * fwidth(r) * 1.2;
    vec3 paint = mix(_BaseColor.rgb, textureGrad(_BallTex, uv, vec2(step.x, 0.0), vec2(0.0, step.y)).rgb, _UseTexture.x);
    float shade = 1.0 - mix(0.22, 0.12, _IsCueBall.x) * smoothstep(0.75, 1.0, r);
    float a = cover * _StateColor.a;
    result = vec4(paint * _StateColor.rgb * shade * a, a);
}
)";

} // namespace

void AddOlderBallShaders()
{
    engine::AddShader({LitNames, {}, LitFragment, LitValues});
    engine::AddShader({PlainNames, {}, PlainFragment, PlainValues});
    engine::AddShader({FlatNames, {}, FlatFragment, FlatValues});
}
