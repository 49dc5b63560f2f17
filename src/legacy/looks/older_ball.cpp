/*
 * Draws a match's balls in earlier looks and takes small pictures of those looks for menus.
 * DressBalls lays each ball's BallVisual to rest and adds an OlderBall, which builds its pieces in
 * Awake and in LateUpdate reads from the resting BallVisual where the ball is drawn and how it
 * sinks into a pocket. Roll turns that movement into a rotation that is kept from frame to frame.
 * TakePortrait drives the same two components by hand on a ball of its own, BallVisual first,
 * since OlderBall reads its results. PortraitOf keeps the pictures and puts off taking them.
 */
#include "legacy/looks/older_ball.h"

#include "engine/core/frame.h"
#include "engine/data/log.h"
#include "engine/storage/assets.h"
#include "legacy/looks/ball_meshes.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/prototype_ball.h"
#include "match/presentation/ball_tuning.h"
#include "table/rules/levels.h"

#include <algorithm>
#include <map>
#include <set>

using engine::Assets;
using engine::Material;
using engine::Quat;

namespace {

constexpr int StudioLayer = 30, FilmPixels = 256;
constexpr float FarthestRoll = 8; // radii in a frame: beyond that the ball was put somewhere else
constexpr float GripRadius = 0.94f;

// How each look lays its shadow, in ball diameters.
struct ShadowLook {
    Vec2 offset, size;
    float alpha;
};
// Contact is a thin strip low under the ball: for a diameter of 0.5 it is 0.49 wide and 0.09 high,
// 0.215 below the middle, before tuning.
constexpr ShadowLook Soft{{0.055f, -0.115f}, {1.15f, 1.15f}, 0.62f}, Tight{{0.035f, -0.085f}, {1, 1}, 0.5f},
    Sprites{{0.03f, -0.03f}, {1.12f, 1.12f}, 0.6f}, Rolling{{0.035f, -0.045f}, {1.2f, 1.2f}, 0.34f},
    Contact{{0, -0.43f}, {0.98f, 0.18f}, 0.5f};

const ShadowLook& ShadowOf(BallStyle style)
{
    switch (style) {
    case BallStyle::Flat:
        return Tight;
    case BallStyle::NineBallSprites:
        return Sprites;
    case BallStyle::Rolling:
        return Rolling;
    case BallStyle::SixParts:
        return Contact;
    default:
        return Soft;
    }
}

// The wraps of today's balls start at another side of a mesh than of the disc that they are made for.
Quat NumberToViewer() { return BallVisual::NumberUp * glm::angleAxis(engine::Pi / 2, Vec3(0, 1, 0)); }

// Indexed by the number of the BallStyle, so the order has to follow the enum. The last line ends
// open, because DressBalls adds the level to it.
constexpr const char* LogLines[] = {
    "",
    "VANTREL V150: lit spheres with number discs.",
    "VANTREL V169: flat balls.",
    "POOL V173: spheres taken by a camera of their own.",
    "VANTREL V220B: Exact legacy nineBallHall textures applied to Cue + Balls 1..9. Physics/size/game rules unchanged.",
    "VANTREL V223: Exact pak_balls Nine Ball Hall sprites visible. Old 3D/HQ2D root disabled. Physics unchanged.",
    "VANTREL V224/V289: source rolling balls ready with one-time scene apply; continuous hierarchy scans disabled.",
    "VANTREL V332: SIX-PART BALLS + FINAL SOFT CONTACT SHADOW + CLEAN CUE BALL active for Level "};

// A ball for itself, far from the table, before a camera. It is gone at the end of the frame.
Ref<engine::RenderTarget> TakePortrait(BallStyle style, int level)
{
    // Snooker balls carry 200 plus their value as number, so the blue is 205 and is worth 5.
    constexpr int Pixels = 128, Number = 3, Blue = 205;
    constexpr Vec2 Far{-1000, 1000};
    const auto object = Object::Create("PORTRAIT");
    const auto ball = object->Add<PrototypeBall>();
    const bool isSnooker = rules::OfLevel(level).game == rules::Game::Snooker;
    ball->BallNumber = isSnooker ? Blue : Number;
    ball->SnookerValue = isSnooker ? Blue - 200 : 0;
    ball->Radius = 0.5f;
    ball->PutOnTable(Far);
    const auto today = object->Add<BallVisual>(*ball, level);
    today->Rest(style != BallStyle::Today);
    // The picture is taken at once, before the frame's own updates would come, so both are called
    // here. Today's goes first, even at rest, because the older look reads its drawn position.
    today->LateUpdate();
    if (style != BallStyle::Today) object->Add<OlderBall>(*ball, *today, style, level)->LateUpdate();

    const auto film = engine::RenderTarget::Create(Pixels, Pixels, 4);
    const auto camera = Object::Create("Camera", object)->Add<engine::Camera>();
    camera->Pose().SetPosition(Vec3(Far, -10));
    // The view is 1.24 units high and the ball 1, so the ball fills about 103 of the 128 pixels
    // and leaves a margin for its shadow.
    camera->halfHeight = 0.62f;
    camera->background = engine::Clear;
    camera->target = film;
    camera->Render();
    engine::Destroy(object);
    return film;
}

} // namespace

bool IsOffered(BallStyle style, int level)
{
    return (style != BallStyle::NineBallSkins && style != BallStyle::NineBallSprites) ||
           rules::OfLevel(level).game == rules::Game::NineBall;
}

// Carom's balls are drawn in another way, and stay as they are.
bool HasBallsToDress(const GameRebuildBootstrap& match) { return bool(match.cueBallBody->Owner().Get<BallVisual>()); }

// May be called again during a match, as the former OlderBall goes before a new one comes. The cue
// ball's answer in HasBallsToDress stands for all the balls. A look that the level doesn't offer
// becomes Today, which just takes the older drawing away.
void DressBalls(GameRebuildBootstrap& match, BallStyle style)
{
    if (!HasBallsToDress(match)) return;
    if (!IsOffered(style, match.currentGameLevel)) style = BallStyle::Today;
    for (const Ref<PrototypeBall>& ball : match.ballBodies) {
        const auto today = ball->Owner().Get<BallVisual>();
        if (const auto older = ball->Owner().Get<OlderBall>()) engine::Destroy(Ref<engine::Component>(older));
        today->Rest(style != BallStyle::Today);
        if (style != BallStyle::Today) ball->Owner().Add<OlderBall>(*ball, *today, style, match.currentGameLevel);
    }
    if (style == BallStyle::SixParts)
        engine::LogInfo(LogLines[size_t(style)] + std::to_string(match.currentGameLevel) + ".");
    else if (style != BallStyle::Today)
        engine::LogInfo(LogLines[size_t(style)]);
}

// The first call for a style and level returns nothing and orders the picture; calls after it has
// been taken return it. Until then the key stays in wanted, so a menu that asks in every frame
// orders it once. An entry without a film counts as not taken.
Ref<Texture> PortraitOf(BallStyle style, int level)
{
    static std::map<std::pair<BallStyle, int>, Ref<engine::RenderTarget>> taken;
    static std::set<std::pair<BallStyle, int>> wanted;
    const std::pair key(style, level);
    if (const auto found = taken.find(key); found != taken.end() && found->second) return found->second->Picture();
    if (wanted.insert(key).second)
        engine::RunOnMainThread([key] { // the interface can't take pictures while it is drawn
            wanted.erase(key);
            taken[key] = TakePortrait(key.first, key.second);
        });
    return {};
}

void OlderBall::Awake()
{
    // Below the ball's object, so the pieces move with it and LateUpdate only has to add the lag
    // of the drawing.
    parts = Object::Create("OLDER BALL", &Owner());
    const int number = ball->BallNumber;
    const auto shadowPicture = Assets::Sprite("ZQOriginalSnooker/OriginalShadow");
    shadow = AddSprite("Contact Shadow", shadowPicture, BallVisual::ShadowOrder);
    shadow->color = engine::Black;
    constexpr const char* Lit = "Vantrel/RealisticBallHQ";
    // Each case has to set body, directly or through AddSphere or AddStudio, because LateUpdate
    // uses it without a check.
    switch (style) {
    case BallStyle::LitSpheres:
        // The wrap is plain because the discs carry the number. The cue ball, number 0, gets none.
        AddSphere(Lit, balls::PlainWrap(*ball, level), 64, 128);
        if (number > 0) AddNumberDiscs();
        break;
    case BallStyle::Flat: {
        const auto square = Object::Create("HQ 2D BALL", parts)->Add<engine::MeshRenderer>();
        square->mesh = engine::Mesh::Square();
        // The square itself never turns: LateUpdate hands the roll to the shader as a value.
        square->material = Material::Create("Vantrel/HQ2DBall360");
        square->material->SetTexture("_BallTex", BallVisual::WrapFor(number, level));
        square->material->SetFloat("_UseTexture", 1);
        square->material->SetFloat("_IsCueBall", number == 0);
        body = square;
        break;
    }
    case BallStyle::FineSpheres:
        AddStudio();
        break;
    case BallStyle::NineBallSprites:
        body = AddSprite("V223 EXACT PAK BALL VISUAL",
                         Assets::Sprite("OriginalVideoUI/LegacyNineBallV223/ball_" + std::to_string(number)),
                         BallVisual::BallOrder);
        break;
    case BallStyle::SixParts:
        AddSphere("Vantrel/OriginalSourceBallV320",
                  number == 0 ? balls::CleanWhite() : BallVisual::WrapFor(number, level), 20, 20);
        shine = AddSprite("Shine", Assets::Sprite("vantrelglobal/Texture2D/BallsHD/Ball_Shine2"),
                          BallVisual::BallOrder + 1);
        shine->color = {1, 1, 1, 0.25f};
        break;
    case BallStyle::NineBallSkins:
    case BallStyle::Rolling:
    default:
        AddSphere(Lit, BallVisual::WrapFor(number, level), 64, 64);
        break;
    }
    // Lit spheres start unturned, with the front disc towards the viewer. The other spheres have
    // their number in the wrap and need this first turn to show it.
    if (style != BallStyle::LitSpheres) turn = NumberToViewer();
    // Without this the first update would take the way from the origin to the ball for a roll.
    lastPosition = today->DrawnPosition();
}

// The component can go while its ball stays, as when DressBalls changes the look, so it takes its
// pieces along. The studio has no parent and would otherwise be left behind.
void OlderBall::OnDestroy()
{
    if (parts) engine::Destroy(parts);
    if (studio) engine::Destroy(studio);
    if (film) engine::RenderTarget::Destroy(film);
}

Ref<SpriteRenderer> OlderBall::AddSprite(const char* name, Ref<Sprite> sprite, int order) const
{
    const auto made = Object::Create(name, parts)->Add<SpriteRenderer>();
    made->sprite = sprite;
    made->SetSortingOrder(order);
    return made;
}

// LateUpdate scales the body by the ball's diameter, so the mesh has to be one unit across.
void OlderBall::AddSphere(const char* shader, Ref<Texture> wrap, int rings, int columns)
{
    const auto sphere = Object::Create("Sphere", parts)->Add<engine::MeshRenderer>();
    sphere->mesh = balls::Sphere(rings, columns);
    sphere->material = Material::Create(shader);
    sphere->material->SetTexture("_MainTex", wrap);
    body = sphere;
}

// A private room for each ball, far from the table.
void OlderBall::AddStudio()
{
    studio = Object::Create("BALL STUDIO " + std::to_string(ball->BallNumber));
    studio->SetLayer(StudioLayer);
    // Neighbouring ids stand 4 units apart, 7 at 1028 and 8 at 1032, while a camera sees about 1
    // unit, so no ball gets into another's picture. Portraits are taken at x = -1000, away from
    // all rooms.
    studio->transform.SetPosition({1000 + 4 * float(ball->Owner().InstanceId() % 1000), 1000, 0});
    const auto sphere = Object::Create("Sphere", studio)->Add<engine::MeshRenderer>();
    sphere->mesh = balls::Sphere(64, 128);
    sphere->material = Material::Create("Vantrel/RealisticBallHQ");
    sphere->material->SetTexture("_MainTex", BallVisual::WrapFor(ball->BallNumber, level));
    sitter = sphere;
    film = engine::RenderTarget::Create(FilmPixels, FilmPixels, 4);
    camera = Object::Create("Camera", studio)->Add<engine::Camera>();
    camera->Pose().SetLocalPosition({0, 0, -5});
    camera->halfHeight = 0.52f;
    camera->background = engine::Clear;
    // Only the studio's layer, so that nothing from the table gets on the film.
    camera->layers = 1u << StudioLayer;
    camera->target = film;
    camera->SetEnabled(false); // it works when it is asked to
    // The film shows 1.04 units, twice the camera's half height, in 256 pixels. With the same
    // ratio the sprite is 1.04 units wide and the sphere in it exactly 1, which is why LateUpdate
    // doesn't divide by this sprite's size.
    const auto shown = AddSprite("Display", Sprite::Create(film->Picture(), {.pixelsPerUnit = FilmPixels / 1.04f}),
                                 BallVisual::BallOrder);
    body = shown;
}

// One in front and one behind. Their numbers are texts, which no shader cuts: each shows while it faces the viewer.
void OlderBall::AddNumberDiscs()
{
    // A snooker ball shows its value: number 205 with value 5 reads 5.
    const int number = ball->SnookerValue > 0 ? ball->SnookerValue : ball->BallNumber;
    const std::string label = std::to_string(number);
    for (int i = 0; i < 2; ++i) {
        // Hung on the sphere, so the plates turn and grow with it. AddSphere must have set body
        // before.
        const auto plate = Object::Create(i ? "Number Patch Back V148" : "Number Patch Front V148", &body->Owner());
        // The viewer looks from negative z, so that side is the front. The back plate is turned
        // half round to face outwards.
        plate->transform.SetLocalPosition({0, 0, i ? 0.49f : -0.49f});
        if (i) plate->transform.SetLocalAngles({0, 180, 0});
        const auto disc = plate->Add<engine::MeshRenderer>();
        disc->mesh = balls::Disc();
        disc->material = Material::Create("Sprites/Default");
        disc->material->SetColor("_Color", {0.965f, 0.955f, 0.915f});
        disc->SetSortingOrder(BallVisual::BallOrder + 1);
        const auto text = Object::Create("Ball Number " + label, plate)->Add<engine::WorldText>();
        text->fontSize = 64;
        // Two digits get smaller letters, 0.034 against 0.044, to fit the same disc.
        text->characterSize = (label.size() == 1 ? 0.175f : 0.135f) * 0.25f;
        text->color = engine::Black;
        text->bold = true;
        text->anchor = text->alignment = engine::Anchor::MiddleCenter;
        text->SetText(label);
        text->SetSortingOrder(BallVisual::BallOrder + 2);
        discs[size_t(i)] = {disc, text};
    }
}

void OlderBall::ShowDiscs(bool shown) const
{
    for (const Disc& disc : discs) {
        if (!disc.plate) continue;
        // Positive or near zero means turned away or seen edge on. The plates face opposite ways,
        // so at most one shows, and neither within about 6 degrees of the rim.
        const bool facesViewer = disc.plate->Pose().DirectionToWorld({0, 0, -1}).z < -0.1f;
        disc.plate->SetEnabled(shown && facesViewer);
        disc.number->SetEnabled(shown && facesViewer);
    }
}

// The flat ball, and 9-ball's lit ones in both their skins, are drawn as authors have set it. The others know one look.
const HQ2DBallTuningSettings& OlderBall::Tuning() const
{
    // Static, because a reference to it is returned.
    static constexpr HQ2DBallTuningSettings Usual;
    const bool isLit = style == BallStyle::LitSpheres || style == BallStyle::NineBallSkins,
               isNineBall = rules::OfLevel(level).game == rules::Game::NineBall;
    return style == BallStyle::Flat || (isLit && isNineBall) ? HQ2DBallTuningSettings::Now() : Usual;
}

void OlderBall::Roll(Vec2 position, float radius)
{
    const Vec2 moved = position - lastPosition;
    // Also kept up to date when the way is too long to count, so the next frame measures from the
    // new place.
    lastPosition = position;
    const float way = glm::length(moved);
    // A ball at rest has no direction to normalize. With a radius of 0.1, a way of more than 0.8
    // is a jump and turns nothing.
    if (way < 1e-6f || way > FarthestRoll * radius) return;
    hasTurned = true;
    const float roll = Tuning().Roll();
    // Moving 0.2 to the right with radius 0.1 and a roll of 1 adds 2 radians to y.
    rollRadians += Vec3(-moved.y, moved.x, 0) / radius * roll;
    const bool slides = style == BallStyle::Rolling || style == BallStyle::SixParts;
    const float angle = way / radius * roll * (slides ? ball->Motor.Grip / GripRadius : 1);
    // The axis lies across the way, so the side towards the viewer moves with the ball. The new
    // turn is multiplied from the left to act about the table's axes, not the ball's turned ones,
    // and normalizing stops rounding errors from growing.
    turn = glm::normalize(glm::angleAxis(angle, glm::normalize(Vec3(moved.y, -moved.x, 0))) * turn);
}

void OlderBall::LateUpdate()
{
    const Vec2 drawn = today->DrawnPosition(), lag = drawn - ball->Position();
    // Comes before the return for hidden balls, so that lastPosition keeps up and no false roll
    // appears when the ball is shown again.
    Roll(drawn, ball->Radius);
    const BallVisual::PocketLook& look = today->pocketLook;
    const float diameter = 2 * ball->Radius * look.scale;
    const int order = look.underCloth ? BallVisual::UnderClothOrder : BallVisual::BallOrder;
    parts->SetActive(!look.hidden);
    if (look.hidden) return;

    parts->transform.SetLocalPosition(Vec3(lag, 0));
    body->SetSortingOrder(order);
    const Color tint{look.shade, look.shade, look.shade, today->alpha * look.fade};
    if (style == BallStyle::Flat) {
        body->Pose().SetLocalScale(diameter);
        body->material->SetVector("_Roll", {rollRadians, 0});
        body->material->SetColor("_StateColor", tint);
    } else if (auto* sprite = dynamic_cast<SpriteRenderer*>(body.Get())) {
        // Divides out the picture's own width: a sprite 2 units wide for a diameter of 0.5 gets
        // the scale 0.25.
        const float size = style == BallStyle::FineSpheres ? 1 : sprite->sprite ? sprite->sprite->Size().x : 1;
        body->Pose().SetLocalScale(diameter / size);
        sprite->color = tint;
    } else {
        body->Pose().SetLocalScale(diameter);
        body->Pose().SetLocalRotation(turn);
        body->material->SetColor("_Color", tint);
        ShowDiscs(!look.underCloth);
    }
    // The flag starts true, so a ball that has never moved is photographed too. After that a
    // resting ball costs no rendering, and a turn made while hidden waits for the first visible
    // frame.
    if (camera && std::exchange(hasTurned, false)) {
        sitter->Pose().SetLocalRotation(turn);
        camera->Render();
    }

    const ShadowLook& under = ShadowOf(style);
    const HQ2DBallTuningSettings& tuning = Tuning();
    shadow->SetEnabled(!look.underCloth && tuning.ShadowVisible);
    shadow->color.a = std::min(under.alpha * tuning.CoreWeight(), 1.0f);
    shadow->Pose().SetLocalPosition(Vec3((under.offset + tuning.ShadowShift()) * diameter, 0.02f));
    shadow->Pose().SetLocalScale(Vec3(under.size * diameter * tuning.ShadowGrowth() / shadow->sprite->Size(), 1));
    if (!shine) return;
    // Its sorting order is fixed above the balls, so it must be switched off when the body goes
    // below the cloth.
    shine->SetEnabled(!look.underCloth);
    shine->Pose().SetLocalScale(1.05f * diameter / shine->sprite->Size().x);
}
