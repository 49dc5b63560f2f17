#include "match/cosmetics/effect_shaders.h"

#include "engine/graphics/shaders.h"

#include <string>
#include <utility>

using engine::ShaderValue;

namespace {

// Soft discs: places count from a disc's middle to its rim, and what is no disc stays at the middle. Light adds to what
// lies below and covers nothing. Worked out anew, they cost less than a picture of them.
constexpr std::string_view LightNames[] = {"Vantrel/AddedLight"}, SoftShadeNames[] = {"Vantrel/SoftShade"};
constexpr std::string_view LightFragment = R"(
in vec2 at;
in vec4 tint;
out vec4 result;
void main() {
    float left = max(1.0 - length(at), 0.0);
#ifdef COVERS
    result = vec4(tint.rgb, 1.0) * (tint.a * left * left);
#else
    result = vec4(tint.rgb * (tint.a * left * left), 0.0);
#endif
}
)";

// Lamps over a finished picture: it darkens and shines in their colours, whatever it shows. Half an alpha leaves it as
// opaque as it is.
constexpr std::string_view LampNames[] = {"Vantrel/LampLight"};
constexpr std::string_view LampFragment = R"(
in vec4 tint;
out vec4 result;
void main() { result = vec4(tint.rgb, 0.502); }
)";

// Bodies of the celebrations' films, in a studio of their own: a soft window above, blue light from the left, amber
// from the right, and sometimes a fire. A colour's alpha tells what it is: matt, satin, lacquer, metal or a lamp.
constexpr ShaderValue FilmValues[] = {{"_FirePlace"}, {"_FireColor"}, {"_MainTex", true}};
constexpr auto FireLitFilmValues = std::span(FilmValues).first<2>();
constexpr std::string_view FilmNames[] = {"VRXCinematicsV2/VRXCinematicLitV2"};
constexpr std::string_view FireLitFilmNames[] = {"Vantrel/Cinematic Fire Lit V2"};   // no picture on it
constexpr std::string_view BareFilmNames[] = {"Vantrel/Cinematic Soft Metallic V2"}; // and no fire near
constexpr std::string_view FilmVertex = R"(
out vec2 at;
out vec3 facing, world;
flat out vec3 paint;
flat out float gloss, edge, metal, lamp;
flat out vec2 shine; // how strongly it reflects the windows, and the lights at its sides
void main() {
    vec4 p = placeMatrix * vec4(place, 1.0);
    world = p.xyz;
    facing = mat3(placeMatrix) * normal;
    at = uv;
    gl_Position = viewMatrix * p;

    float finish = floor(color.a * 4.0 + 0.5);
    paint = color.rgb * color.rgb;
    metal = step(2.5, finish);
    lamp = step(3.5, finish);
    gloss = min(finish * 0.5, 1.0);
    edge = 0.5 / mix(0.20, 0.022, gloss);
    shine = vec2(mix(0.10, 1.0, gloss * gloss) * (1.0 - lamp));
    shine.x *= 1.0 - 0.8 * smoothstep(0.3, 0.8, min(paint.r, min(paint.g, paint.b))); // white shows no reflections
}
)";
constexpr std::string_view FilmFragment = R"(
in vec2 at;
in vec3 facing, world;
flat in vec3 paint;
flat in float gloss, edge, metal, lamp;
flat in vec2 shine;
uniform sampler2D _MainTex;
uniform vec4 _FirePlace, _FireColor;
out vec4 result;
float window(vec2 p, vec2 center, vec2 half_) {
    vec2 d = clamp(0.5 - (abs(p - center) - half_) * edge, 0.0, 1.0);
    float seen = d.x * d.y;
    return seen * seen * (3.0 - 2.0 * seen);
}
void main() {
    vec3 own = paint;
#ifdef PICTURE
    vec3 picture = texture(_MainTex, at).rgb;
    own *= picture * picture;
#endif
    vec3 n = normalize(facing);
    if (n.z > 0.15) n = -n; // a sheet's other side; less is the very edge of a body
    float above = clamp(dot(n, vec3(-0.25, 0.475, -0.475)) + 0.28, 0.0, 1.0);
    vec3 light = vec3(1.06, 1.0, 0.92) * above + vec3(0.10, 0.13, 0.20) * (1.0 - 0.5 * n.y);
    light = mix(light, vec3(max(0.12 + 1.1 * smoothstep(0.0, 0.8, n.y), lamp)), metal);

    vec2 p = vec2(n.x, n.y + n.x * n.x * 0.35);
    float windows = window(p, vec2(-0.26, 0.62), vec2(0.21, 0.07)) * 0.85
                  + window(p, vec2(-0.06, -0.04), vec2(0.11, 0.12)) * 0.04;
    vec3 strip = n.x < 0.0 ? vec3(0.12, 0.34, 0.85) : vec3(0.85, 0.41, 0.12);
    float rim = (1.0 + n.z) * (1.0 + n.z) * smoothstep(0.35, 0.95, abs(n.x));
    vec3 color = own * light + vec3(1.0, 0.97, 0.92) * (windows * shine.x) + strip * (rim * shine.y);
#ifdef FIRE
    vec3 r = vec3(-2.0 * n.z * n.xy, 1.0 - 2.0 * n.z * n.z);
    vec3 way = _FirePlace.xyz - world;
    float far = dot(way, way);
    way *= inversesqrt(far + 0.0001);
    float lit = clamp(dot(n, way) * 0.75 + 0.25, 0.0, 1.0), spot = max(dot(r, way), 0.0);
    spot *= spot;
    spot *= spot;
    float sharp = spot * spot; // to the eighth; then to the 40th
    spot = mix(spot, sharp * sharp * sharp * sharp * sharp, gloss);
    color += _FireColor.rgb * (own * lit * 1.6 + gloss * (0.05 * lit + 0.8 * spot)) * (1.0 - lamp) / (0.5 + 0.45 * far);
#endif
    result = vec4(min(sqrt(color), vec3(1.0)), 1.0);
}
)";

// Fire. Places count in radii: x runs back along the tail, y across. The colour tells the tail's length, where to begin
// in the noise, and how strong it burns.
constexpr ShaderValue FireValues[] = {{"_MainTex", true}};
constexpr std::string_view FireNames[] = {"Vantrel/Fire"}, BlastNames[] = {"Vantrel/Blast"};
constexpr std::string_view FireFragment = R"(
in vec2 at;
in vec4 tint;
uniform sampler2D _MainTex;
uniform float time;
out vec4 result;
#ifdef BLAST
float burning() {
    float d = length(at), round = atan(at.y, at.x) * 0.15915494;
    float lobes = texture(_MainTex, vec2(round * 2.0, time * 0.15 + tint.g)).g;
    float q = d / (0.70 + 0.50 * lobes);
    if (q > 1.15) discard; // nothing burns there, and the rest is costly
    float threads = texture(_MainTex, vec2(round * 2.0 + 0.3, d * 0.45 - time * 0.7)).r;
    float far = q * 1.16, heat = 1.45 * exp(-far * far * sqrt(far)) - (1.0 - threads) * (0.80 + 0.85 * q);
    return max(heat, 0.0) * (1.0 - smoothstep(0.80, 1.15, q)) + exp(-d * d * 11.0) * 0.62;
}
#else
float burning() {
    float tail = tint.r * 16.0, t = clamp(at.x / tail, 0.0, 1.0);
    float bend = texture(_MainTex, vec2(at.x * 0.08 - time * 0.9, at.y * 0.07 + tint.g)).g - 0.5;
    float y = at.y + bend * 2.4 * mix(sqrt(t), t, 0.4);
    float noise = texture(_MainTex, vec2(at.x * 0.10 - time * 1.7, y * 0.19 + tint.g)).r;
    float left = sqrt(1.0 - t), wide = max(1.06 * mix(left, 1.0 - t, 0.24) + 0.10 * t, 0.02);
    float off = length(vec2(min(at.x, 0.0), y)) / wide;
    float shape = exp(-off * off * sqrt(off)) * left, core = dot(at, at) / 0.77;
    if (shape < 0.11 && core > 1.75) discard; // nothing burns there, and the rest is costly
    float thread = 1.0 - abs(2.0 * noise - 1.0);
    float heat = shape * (1.42 + 0.10 * thread) - (1.0 - noise) * (0.62 + 0.72 * t) - 0.16 * (1.0 - thread);
    return max(heat, 0.0) * (1.0 - smoothstep(0.80, 1.0, t)) + exp(-core * core * core) * 0.66 * (noise + 0.34);
}
#endif
void main() {
    float heat = min(burning() * tint.a, 1.5), root = sqrt(heat), fourth = sqrt(root);
    vec3 light = vec3(1.33, 0.76, 0.32) * vec3(root * fourth, heat * fourth, heat * heat * root);
    result = vec4(min(light, vec3(1.0)), min(heat * 1.304, 1.0) * 0.86);
}
)";

} // namespace

void AddEffectShaders()
{
    static bool areThere = false;
    if (std::exchange(areThere, true)) return; // from an earlier run
    static const std::string softShade = "#define COVERS\n" + std::string(LightFragment),
                             fireLitFilm = "#define FIRE\n" + std::string(FilmFragment),
                             fullFilm = "#define PICTURE\n" + fireLitFilm,
                             blast = "#define BLAST\n" + std::string(FireFragment);
    const engine::ShaderSource all[] = {{LightNames, {}, LightFragment, {}},
                                        {SoftShadeNames, {}, softShade, {}},
                                        {LampNames, {}, LampFragment, {}, true},
                                        {FilmNames, FilmVertex, fullFilm, FilmValues},
                                        {FireLitFilmNames, FilmVertex, fireLitFilm, FireLitFilmValues},
                                        {BareFilmNames, FilmVertex, FilmFragment, {}},
                                        {BlastNames, {}, blast, FireValues},
                                        {FireNames, {}, FireFragment, FireValues}};
    for (const engine::ShaderSource& shader : all) engine::AddShader(shader);
}
