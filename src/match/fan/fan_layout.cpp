#include "match/fan/fan_layout.h"

#include "device/prefs.h"
#include "engine/storage/preferences.h"
#include "match/presentation/match_page.h"

#include <algorithm>
#include <cmath>

using engine::Preferences;

namespace {

constexpr float Reach = 50, PartReach = 25, LeastScale = 0.01f, MostScale = 10, FullTurn = 360;
constexpr const char* StarterLock = "VANTREL_V609_LEFT_VISIBLE_BASE_LOCK_LOCKED";

// The player's wheel is kept by the numbers at which its first picture stood.
constexpr FanPiece PlayersWheel{0.02f, -0.02f, 1.02f, 1.01f, 55.96f};

struct Spread {
    size_t upTo;
    float fan, wheel; // degrees
};
constexpr Spread Spreads[] = {
    {2, 16.6f, 18}, {9, 33.2f, 36}, {14, 66.4f, 72}, {24, 78.85f, 85.5f}, {~size_t(0), 83, 90}};
const Spread& SpreadOf(size_t count)
{
    return *std::ranges::find_if(Spreads, [&](const Spread& spread) { return count <= spread.upTo; });
}

constexpr float WidestFan = 83, HalfWidth = 29;
constexpr float TurnShare = 0.24f, MostTurn = 2; // of a single cue: a share of the step, at most so many degrees
constexpr float SlideShare = 0.04f;              // of its length: along itself, and longer or shorter

Vec2 Turned(Vec2 v, float degrees)
{
    const float angle = degrees * engine::DegToRad, sine = std::sin(angle), cosine = std::cos(angle);
    return {v.x * cosine - v.y * sine, v.x * sine + v.y * cosine};
}

void Keep(const std::string& key, float& value, float least, float most, float plus, float times)
{
    const float kept = std::clamp(value * times + plus, least, most);
    value = (kept - plus) / times;
    VRXPrefsV1::SetFloat(key, kept);
}

} // namespace

Vec2 FanPiece::Place() const { return Vec2(x, y) * MatchPage::UnitsPerWorldUnit; }

FanPiece FanPiece::Towards(const FanPiece& other, float share) const
{
    const auto mix = [&](float FanPiece::*value) { return engine::Lerp(this->*value, other.*value, share); };
    return {mix(&FanPiece::x), mix(&FanPiece::y), mix(&FanPiece::scaleX), mix(&FanPiece::scaleY),
            mix(&FanPiece::rotation)};
}

FanPiece FanPiece::Over(const FanPiece& below) const
{
    return {x + below.x, y + below.y, scaleX * below.scaleX, scaleY * below.scaleY, rotation + below.rotation};
}

// visit(key, value, least, most, plus, times): value * times + plus is what is kept.
template <class Visitor>
void FanLayout::EachOf(const std::string& name, FanPiece& p, float reach, const FanPiece& from, Visitor&& visit)
{
    const std::string key = prefix + name, place = key + (name.starts_with("CLOSE_") ? "_OFFSET" : "");
    visit(place + "_X", p.x, -reach, reach, from.x, 1.0f);
    visit(place + "_Y", p.y, -reach, reach, from.y, 1.0f);
    visit(key + "_SCALE_X", p.scaleX, LeastScale, MostScale, 0.0f, from.scaleX);
    visit(key + "_SCALE_Y", p.scaleY, LeastScale, MostScale, 0.0f, from.scaleY);
    visit(key + "_ROTATION", p.rotation, -FullTurn, FullTurn, from.rotation, 1.0f);
}

template <class Visitor>
void FanLayout::EachNumber(Visitor&& visit)
{
    if (isAtRight) {
        visit(prefix + "X", whole.x, -8.0f, 8.0f, 0.0f, 1.0f);
        visit(prefix + "Y", whole.y, -6.0f, 6.0f, 0.0f, 1.0f);
    } else {
        visit(prefix + "ALL_X", whole.x, -Reach, Reach, 0.0f, 1.0f);
        visit(prefix + "ALL_Y", whole.y, -Reach, Reach, 0.0f, 1.0f);
        visit(prefix + "ALL_SCALE_X", whole.scaleX, LeastScale, MostScale, 0.0f, 1.0f);
        visit(prefix + "ALL_SCALE_Y", whole.scaleY, LeastScale, MostScale, 0.0f, 1.0f);
    }
    EachOf("STICKS", sticks, Reach, {}, visit);
    visit(prefix + "STICKS_UNIFORM_SCALE", sticksSize, LeastScale, MostScale, 0.0f, 1.0f);
    visit(prefix + "CUE_SPACING_DEGREES", spacing, LeastSpacing, MostSpacing, 0.0f, 1.0f);
    EachOf("WHEEL", wheel, Reach, isAtRight ? FanPiece{} : PlayersWheel, visit);
    EachOf("BUTTON", tab, Reach, {}, visit);
    EachOf("BUTTON_PART1", tabJoint, PartReach, {}, visit);
    EachOf("BUTTON_TEXT", tabText, PartReach, {}, visit);
    for (size_t slot = 0; slot < cues.size(); ++slot)
        EachOf("CUE_" + std::to_string(slot), cues[slot], PartReach, {}, visit);
}

template <class Visitor>
void FanLayout::EachNumberAtRest(Visitor&& visit)
{
    EachOf("CLOSED_BUTTON", closedTab, Reach, whole, visit);
    EachOf("CLOSED_BUTTON_PART1", closedJoint, PartReach, {}, visit);
    EachOf("CLOSED_BUTTON_TEXT", closedText, Reach, closedTab.Over(whole), visit);
    EachOf("CLOSE_WHEEL", closingWheel, Reach, {}, visit);
    EachOf("CLOSE_STICKS", closingSticks, Reach, {}, visit);
}

FanLayout::FanLayout(bool isAtRight)
    : prefix(isAtRight ? "VANTREL_V6_OPPONENT_CUES_F10_" : "VANTREL_V580_PLAYER_LEFT_CUES_"), isAtRight(isAtRight)
{
    const auto load = [](const std::string& key, float& value, float least, float most, float plus, float times) {
        if (Preferences::Has(key))
            value = (std::clamp(Preferences::GetFloat(key, value * times + plus), least, most) - plus) / times;
    };
    EachNumber(load);
    for (size_t slot = 0; slot < cues.size(); ++slot) isCueShown[slot] = Preferences::GetInt(ShownKey(slot), 1) != 0;
    // Nobody has arranged the closed tab yet: it begins where the open one stands, and stays there from now on.
    closedTab = tab;
    closedJoint = tabJoint;
    closedText = tabText;
    const bool isFirst = !isAtRight && !Preferences::Has(prefix + "CLOSED_BUTTON_X");
    EachNumberAtRest(load);
    if (isFirst) EachNumberAtRest(Keep);
    sticksLayer = std::clamp(Preferences::GetInt(prefix + "STICKS_LAYER_OFFSET"), -1, 1);
    tabLayer = std::clamp(Preferences::GetInt(prefix + "BUTTON_LAYER_OFFSET"), -MostLayers, MostLayers);
    isStarterLocked = !isAtRight && Preferences::GetInt(StarterLock) != 0;
}

std::string FanLayout::ShownKey(size_t slot) const { return prefix + "CUE_" + std::to_string(slot) + "_VISIBLE"; }

void FanLayout::Save()
{
    EachNumber(Keep);
    EachNumberAtRest(Keep);
    for (size_t slot = 0; slot < cues.size(); ++slot) VRXPrefsV1::SetInt(ShownKey(slot), isCueShown[slot]);
    SaveLayers();
}

void FanLayout::SaveLayers()
{
    VRXPrefsV1::SetInt(prefix + "STICKS_LAYER_OFFSET", sticksLayer);
    VRXPrefsV1::SetInt(prefix + "BUTTON_LAYER_OFFSET", tabLayer);
    if (!isAtRight) VRXPrefsV1::SetInt(StarterLock, isStarterLocked);
    VRXPrefsV1::Save();
}

// The cues are spread less if the screen is too small for them, then made smaller, and last moved back onto it.
FanFit::FanFit(const FanLayout& layout, size_t count, bool isAtRight, const Rect& room)
    : layout(layout), count(count), side(isAtRight ? -1.0f : 1.0f)
{
    if (count == 0) return;
    const float built = SpreadOf(count).fan / float(count);
    step = std::min(built * layout.spacing / FanLayout::StandardSpacing, WidestFan / float(count));
    if (layout.sticks == FanPiece{} && layout.sticksSize == 1 && layout.spacing == FanLayout::StandardSpacing) return;

    const auto fits = [&] {
        const Rect box = Box();
        return box.w <= room.w && box.h <= room.h;
    };
    if (const float wanted = step; !fits()) {
        step = 0;
        if (fits()) {
            float narrow = 0, wide = wanted;
            for (int i = 0; i < 14; ++i) {
                step = (narrow + wide) / 2;
                (fits() ? narrow : wide) = step;
            }
            step = narrow;
        } else {
            step = wanted;
            const Rect box = Box();
            shrink = std::min(room.w / box.w, room.h / box.h);
        }
    }
    const Rect box = Box();
    const auto back = [](float from, float size, float roomFrom, float roomSize) {
        return from < roomFrom ? roomFrom - from : std::min(roomFrom + roomSize - from - size, 0.0f);
    };
    shift = {back(box.x, box.w, room.x, room.w), back(box.y, box.h, room.y, room.h)};
}

float FanFit::WheelAngle() const
{
    const Spread& spread = SpreadOf(count);
    return spread.wheel + FanAngle() - spread.fan;
}

// An author's values move a cue along itself and turn it a little, but never past its neighbours or out of the fan.
FanFit::Cue FanFit::Stand(size_t slot) const
{
    const FanPiece& own = layout.cues[std::min(slot, layout.cues.size() - 1)];
    const float most = count < 2 ? MostTurn : std::min(TurnShare * step, MostTurn);
    const float angle = std::clamp(step * float(slot) + std::clamp(own.rotation, -most, most), 0.0f,
                                   step * float(std::max(count, size_t(1)) - 1));
    const float length = CueLength * std::clamp(own.scaleY, 1 - SlideShare, 1 + SlideShare);
    const float along = (WheelAngle() - FirstCue - angle) * engine::DegToRad;
    const float slide = glm::dot(own.Place(), Vec2(side * std::sin(along), std::cos(along)));
    return {FirstCue + angle, CueFrom + std::clamp(slide, -SlideShare * length, SlideShare * length), length,
            std::max(own.scaleX, LeastScale)};
}

Rect FanFit::Box() const
{
    const float size = layout.sticksSize * shrink;
    Vec2 low(1e9f, 1e9f), high = -low;
    for (size_t slot = 0; slot < count; ++slot) {
        const Cue cue = Stand(slot);
        for (const float out : {cue.out, cue.out + cue.length})
            for (const float across : {-HalfWidth, HalfWidth}) {
                Vec2 at = Turned({across * cue.width, out}, side * cue.angle);
                at = Turned(at * Vec2(layout.sticks.scaleX, layout.sticks.scaleY) * size, layout.sticks.rotation);
                at = Turned(at, -side * WheelAngle()) + layout.sticks.Place() + shift;
                low = glm::min(low, at);
                high = glm::max(high, at);
            }
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}
