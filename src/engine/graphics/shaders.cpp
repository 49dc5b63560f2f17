#include "engine/graphics/shaders.h"

#include <string>
#include <vector>

namespace engine {

const std::string_view ShaderHead = R"(#version 300 es
precision highp float;
)";

// Places arrive in world units (or pixels, for the interface); meshes bring a place of their own.
const std::string_view VertexInputs = R"(
layout(location = 0) in vec3 place;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
layout(location = 3) in vec3 normal;
uniform mat4 viewMatrix, placeMatrix;
)";

const std::string_view CommonVertex = R"(
out vec2 at;
out vec4 tint;
out vec3 facing;
out vec3 world;
void main() {
    vec4 p = placeMatrix * vec4(place, 1.0);
    world = p.xyz;
    facing = mat3(placeMatrix) * normal;
    at = uv;
    tint = color;
    gl_Position = viewMatrix * p;
}
)";

namespace {

constexpr ShaderValue PlainValues[] = {{"_MainTex", true}, {"_Color", false, {1, 1, 1, 1}}};
constexpr std::string_view PlainNames[] = {"Sprites/Default", "UI/Default", "Unlit/Transparent", "Unlit/Texture"};
constexpr std::string_view PlainFragment = R"(
in vec2 at;
in vec4 tint;
uniform sampler2D _MainTex;
uniform vec4 _Color;
out vec4 result;
void main() {
    vec4 c = tint * _Color;
    result = texture(_MainTex, at) * vec4(c.rgb * c.a, c.a);
}
)";

// For masks: keeps what is more opaque than the threshold and draws nothing of it.
constexpr ShaderValue ShapeValues[] = {{"_MainTex", true}, {"_Threshold"}};
constexpr std::string_view ShapeNames[] = {"Hidden/Shape"};
constexpr std::string_view ShapeFragment = R"(
in vec2 at;
in vec4 tint;
uniform sampler2D _MainTex;
uniform vec4 _Threshold;
out vec4 result;
void main() {
    if (texture(_MainTex, at).a * tint.a <= _Threshold.x) discard;
    result = vec4(0.0);
}
)";

// A marker in one colour, whatever the picture's own: only its alpha and lightness count.
constexpr ShaderValue MarkerValues[] = {{"_MainTex", true}, {"_MarkerColor", false, {0.92f, 0.03f, 0.04f, 1}}};
constexpr std::string_view MarkerNames[] = {"Level12FoulColorMatch", "Vantrel/Level12FoulColorMatch"};
constexpr std::string_view MarkerFragment = R"(
in vec2 at;
in vec4 tint;
uniform sampler2D _MainTex;
uniform vec4 _MarkerColor;
out vec4 result;
void main() {
    float a = texture(_MainTex, at).a * tint.a * _MarkerColor.a;
    result = vec4(_MarkerColor.rgb * a, a);
}
)";

// A ball. It is drawn as a disc that faces the viewer, and every pixel works out where on the sphere it lies: the edge
// is smooth at any size, and a wrap needs no mesh. The wrap turns with the ball; light, window and the cloth's glow at
// the rim stay where the room has them.
constexpr ShaderValue BallValues[] = {
    {"_MainTex", true},
    {"_Color", false, {1, 1, 1, 1}},
    {"_ZQHighlightStrength", false, {1, 0, 0, 0}},
    {"_ZQLightColor", false, {1, 1, 1, 1}},
    {"_ClothColor", false, {0.10f, 0.30f, 0.18f, 1}},
    {"_MainTex_ST", false, {1, 1, 0, 0}},
    // Light from all around, as a probe has measured it: none.
    {"_ZQSHAr"},
    {"_ZQSHAg"},
    {"_ZQSHAb"},
    {"_ZQSHBr"},
    {"_ZQSHBg"},
    {"_ZQSHBb"},
    {"_ZQSHC"},
};
constexpr std::string_view BallNames[] = {"ZQOriginalSnooker/OriginalURPLit", "vantrelglobal/Shaders/VantrelGlobalBall",
                                          "Vantrel/VantrelGlobalBallV392"};
constexpr std::string_view BallVertex = R"(
out vec2 disc;
out float pixel;
flat out mat3 toBall;
void main() {
    vec3 x = placeMatrix[0].xyz, y = placeMatrix[1].xyz, z = placeMatrix[2].xyz;
    float radius = length(x) * 0.5;
    toBall = transpose(mat3(normalize(x), normalize(y), normalize(z)));
    disc = sign(place.xy) * 1.06;
    gl_Position = viewMatrix * vec4(placeMatrix[3].xyz + vec3(disc * radius, 0.0), 1.0);
}
)";
constexpr std::string_view BallFragment = R"(
in vec2 disc;
flat in mat3 toBall;
uniform sampler2D _MainTex;
uniform vec4 _Color, _ZQHighlightStrength, _ZQLightColor, _ClothColor, _MainTex_ST;
uniform vec4 _ZQSHAr, _ZQSHAg, _ZQSHAb, _ZQSHBr, _ZQSHBg, _ZQSHBb, _ZQSHC;
out vec4 result;
vec3 around(vec3 n) {
    vec4 one = vec4(n, 1.0), two = n.xyzz * n.yzzx;
    return vec3(dot(_ZQSHAr, one) + dot(_ZQSHBr, two), dot(_ZQSHAg, one) + dot(_ZQSHBg, two),
                dot(_ZQSHAb, one) + dot(_ZQSHBb, two)) + _ZQSHC.rgb * (n.x * n.x - n.y * n.y);
}
float window(vec2 p, vec2 center, vec2 half_, float soft) {
    vec2 d = abs(p - center) - half_;
    return (1.0 - smoothstep(-soft, soft, d.x)) * (1.0 - smoothstep(-soft, soft, d.y));
}
void main() {
    float r = length(disc);
    float edge = fwidth(r);
    float cover = clamp((1.0 - r) / edge + 0.5, 0.0, 1.0);
    if (cover <= 0.0) discard;
    float depth = sqrt(max(1.0 - r * r, 0.0));
    vec3 n = vec3(disc, -depth);
    vec3 b = toBall * n;
    float u = atan(b.x, -b.z) * 0.15915494 + 0.5, v = asin(clamp(b.y, -1.0, 1.0)) * 0.31830989 + 0.5;
    // The seam of the wrap must not make the card pick a tiny mip level.
    vec2 turn = vec2(0.15915494, 0.31830989) * edge * 1.2;
    turn *= _MainTex_ST.xy;
    vec4 paint = textureGrad(_MainTex, vec2(u, v) * _MainTex_ST.xy + _MainTex_ST.zw, vec2(turn.x, 0.0),
                             vec2(0.0, turn.y));

    float fromAbove = 0.5 + 0.5 * dot(n, normalize(vec3(-0.10, 0.42, -0.90)));
    float light = mix(0.28, 1.04, smoothstep(0.30, 1.0, fromAbove));
    vec3 color = paint.rgb * _Color.rgb * (_ZQLightColor.rgb * light + around(n));
    // The cloth shines up at the rim, strongest below.
    float rim = pow(1.0 - depth, 2.5);
    color += _ClothColor.rgb * _Color.rgb * rim * (0.30 + 0.25 * clamp(-disc.y, 0.0, 1.0));
    // The lamp's soft window in the upper third, three small lamps in it, and a faint sheen along the top edge. A white
    // ground reflects as much, but shows it less: a number's disc must keep its outline.
    vec2 p = disc;
    p.y += p.x * p.x * 0.28;
    float soft = window(p, vec2(0.0, 0.68), vec2(0.34, 0.07), 0.10) * 0.30;
    float lamps = exp(-dot(p - vec2(-0.21, 0.67), p - vec2(-0.21, 0.67)) * 230.0)
                + exp(-dot(p - vec2(0.0, 0.69), p - vec2(0.0, 0.69)) * 230.0)
                + exp(-dot(p - vec2(0.21, 0.67), p - vec2(0.21, 0.67)) * 230.0);
    float sheen = smoothstep(0.80, 0.97, r) * clamp(disc.y, 0.0, 1.0) * 0.22;
    float shown = 1.0 - 0.75 * smoothstep(0.45, 0.85, min(paint.r, min(paint.g, paint.b)));
    color += _ZQLightColor.rgb * (soft + lamps * 0.85 + sheen) * shown * _ZQHighlightStrength.x
             * smoothstep(0.6, 1.0, _Color.r); // no lamp reaches into a pocket
    float a = cover * _Color.a;
    result = vec4(min(color, vec3(1.0)) * a, a);
}
)";

constexpr ShaderValue FlagValues[] = {{"_MainTex", true},
                                      {"_Color", false, {1, 1, 1, 1}},
                                      {"_Speed", false, {2, 0, 0, 0}},
                                      {"_Amplitude", false, {0.03f, 0, 0, 0}},
                                      {"_Frequency", false, {6, 0, 0, 0}},
                                      {"_DepthStrength", false, {0.25f, 0, 0, 0}},
                                      {"_Brightness", false, {1, 0, 0, 0}},
                                      {"_ZQUVRect", false, {0, 0, 1, 1}}};
constexpr std::string_view FlagNames[] = {"ZQOriginalFlags/Wave"};
constexpr std::string_view FlagFragment = R"(
in vec2 at;
in vec4 tint;
uniform sampler2D _MainTex;
uniform float time;
uniform vec4 _Color, _Speed, _Amplitude, _Frequency, _DepthStrength, _Brightness, _ZQUVRect;
out vec4 result;
void main() {
    vec2 inside = (at - _ZQUVRect.xy) / _ZQUVRect.zw;
    float phase = inside.x * _Frequency.x + time * _Speed.x;
    float sway = sin(phase) * _Amplitude.x * inside.x;
    vec2 moved = vec2(inside.x, inside.y * (1.0 + 2.0 * _Amplitude.x) - _Amplitude.x + sway);
    float inY = step(0.0, moved.y) * step(moved.y, 1.0);
    vec4 c = texture(_MainTex, _ZQUVRect.xy + clamp(moved, 0.0, 1.0) * _ZQUVRect.zw) * inY;
    float shade = (1.0 + cos(phase) * _DepthStrength.x * inside.x) * _Brightness.x;
    vec4 t = tint * _Color;
    result = vec4(min(c.rgb * shade, vec3(c.a)), c.a) * vec4(t.rgb * t.a, t.a);
}
)";

// A film in the cloth. The two are mixed as light, so that neither colour swallows the other, and the film gets the
// cloth's own lamps, shadows and grain: it is woven in and no screen that lies there. It fills the bed, and what its
// shape has too much is cut off.
constexpr ShaderValue ClothFilmValues[] = {{"_MainTex", true},
                                           {"_VideoTex", true},
                                           {"_ClothBounds", false, {0, 0, 1, 1}}, // in the world: corner, 1 / size
                                           {"_ClothLight", false, {1, 0, 0, 0}},  // of the cloth's middle
                                           {"_ClothAspect", false, {1, 0, 0, 0}},
                                           {"_VideoAspect", false, {1, 0, 0, 0}},
                                           {"_Opacity"}};
constexpr std::string_view ClothFilmNames[] = {"ReferenceShop/LocalVideoPrint"};
constexpr std::string_view ClothFilmFragment = R"(
in vec2 at;
in vec4 tint;
in vec3 world;
uniform sampler2D _MainTex, _VideoTex;
uniform vec4 _ClothBounds, _ClothLight, _ClothAspect, _VideoAspect, _Opacity;
out vec4 result;
void main() {
    vec4 cloth = texture(_MainTex, at) * vec4(tint.rgb * tint.a, tint.a);
    vec3 felt = cloth.rgb / max(cloth.a, 0.004);
    vec2 p = (world.xy - _ClothBounds.xy) * _ClothBounds.zw - 0.5;
    float wider = _VideoAspect.x / _ClothAspect.x;
    vec3 film = texture(_VideoTex, p * min(vec2(1.0 / wider, wider), vec2(1.0)) + 0.5).rgb;
    float light = min(dot(felt, vec3(0.3, 0.6, 0.1)) / _ClothLight.x, 1.25);
    vec3 mixed = mix(felt * felt, film * film * light * light, _Opacity.x);
    result = vec4(sqrt(mixed) * cloth.a, cloth.a);
}
)";

// A picture that keeps only a share of its colours: what can't be had yet, or sleeps.
constexpr ShaderValue FadedValues[] = {{"_MainTex", true}, {"_Colors"}};
constexpr std::string_view FadedNames[] = {"UI/Faded"};
constexpr std::string_view FadedFragment = R"(
in vec2 at;
in vec4 tint;
uniform sampler2D _MainTex;
uniform vec4 _Colors;
out vec4 result;
void main() {
    vec4 c = texture(_MainTex, at) * vec4(tint.rgb * tint.a, tint.a);
    result = vec4(mix(vec3(dot(c.rgb, vec3(0.3, 0.59, 0.11))), c.rgb, _Colors.x), c.a);
}
)";

std::vector<ShaderSource>& Known()
{
    static std::vector<ShaderSource> all{
        {PlainNames, {}, PlainFragment, PlainValues},
        {ShapeNames, {}, ShapeFragment, ShapeValues},
        {MarkerNames, {}, MarkerFragment, MarkerValues},
        {FadedNames, {}, FadedFragment, FadedValues},
        {BallNames, BallVertex, BallFragment, BallValues},
        {FlagNames, {}, FlagFragment, FlagValues},
        {ClothFilmNames, {}, ClothFilmFragment, ClothFilmValues},
    };
    return all;
}

} // namespace

std::span<const ShaderSource> AllShaders() { return Known(); }
void AddShader(const ShaderSource& shader) { Known().push_back(shader); }

} // namespace engine
