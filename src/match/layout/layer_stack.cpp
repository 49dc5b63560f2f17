/*
 * Arranges the draw order of a match's sprites and keeps it as JSON settings, apart for phone and
 * desk. GetLayerableRenderers lists the pictures that take part, bottom to top, and moves work out
 * new places against that list. Changes go through Put, which notes the built place before the
 * first one, and then SaveAll writes the whole stack anew. ApplySaved goes the other way and hands
 * each saved place to a picture with the same stable key.
 */
#include "match/layout/layer_stack.h"

#include "device/doors.h"
#include "device/pref_keys.h"
#include "engine/data/record.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"
#include "match/core/prototype_ball.h"
#include "match/hud/hud_build.h"
#include "match/layout/design_element.h"
#include "match/layout/piece_keys.h"
#include "match/layout/saved_record.h"
#include "match/presentation/ball_visual.h"
#include "table/rules/levels.h"

#include <algorithm>
#include <cstdio>
#include <deque>
#include <map>

using engine::Preferences;
using Layers = RuntimeEditorGlobalLayers;
using Renderers = std::vector<Ref<SpriteRenderer>>;

namespace {

constexpr int MinDesignOrder = -30000, MaxDesignOrder = 30000;

struct LayerState {
    std::string key;
    int sortingLayerId = 0, sortingOrder = 0;
    RECORD(LayerState, key, sortingLayerId, sortingOrder)
};
struct LayerRecord {
    int level = 0;
    std::vector<LayerState> items;
    RECORD(LayerRecord, level, items)
};

// What stands before the first bar gives way to a star, so a saved "Match|Root/Coin" becomes
// "*|root/coin", the form that GetStableKey makes. Without a bar the key is only trimmed and
// lowered.
std::string NormalizeKey(std::string_view key)
{
    const size_t bar = key.find('|');
    const std::string lower = engine::ToLower(engine::Trim(key.substr(bar == key.npos ? 0 : bar)));
    return bar == key.npos ? lower : "*" + lower;
}

bool IsLayerableRenderer(const SpriteRenderer& picture)
{
    using Owner = RuntimeEditorOwnership::Owner;
    const Object& object = picture.Owner();
    if (!picture.Enabled() || !object.IsActiveInHierarchy() || object.GetAbove<PrototypeBall>()) return false;
    if (object.Layer() == HudBuild::HiddenLayer) return false; // a step past it would change nothing
    const Owner owner = RuntimeEditorOwnership::GetOwner(object);
    if (owner != Owner::F10 && owner != Owner::F11 && !object.Get<RuntimeDesignElement>()) return false;
    if (RuntimeEditorOwnership::IsTechnicalAimOrHelper(object)) return false;
    const std::string path = RuntimeEditorOwnership::GetHierarchyPathLower(object),
                      name = path.substr(path.rfind('/') + 1);
    const auto has = [](const std::string& text, const char* word) { return text.find(word) != text.npos; };
    // These words count only in the object's own name. Those below count anywhere in the path,
    // which also rules out what hangs under such an object.
    for (const char* word : {"hit area", "click hit", "debug", "helper", "selection"})
        if (has(name, word)) return false;
    for (const char* word : {"real 3d ball", "source ball shadow", "contact shadow"})
        if (has(path, word)) return false;
    return !name.ends_with(" hit");
}

// Where the game had a picture before an author's order moved it.
struct BuiltLayer final : engine::Component {
    BuiltLayer(int layer, int order) : layer(layer), order(order) {}
    const int layer, order;
};

void Put(SpriteRenderer& picture, int layer, int order)
{
    // Must come before the change below, or the moved place would be remembered as the built one.
    // Later moves find the note and leave it, so Reset goes back past all of them.
    if (!picture.Owner().Get<BuiltLayer>())
        picture.Owner().Add<BuiltLayer>(picture.sortingLayer, picture.SortingOrder());
    picture.sortingLayer = layer;
    picture.SetSortingOrder(std::clamp(order, MinDesignOrder, MaxDesignOrder));
}

void ApplySavedFromLevel(int level)
{
    const std::string setting = Layers::PrefKey(level), text = Preferences::GetString(setting);
    const auto record = engine::FromJson<LayerRecord>(text);
    if (!record.error.type.empty()) {
        engine::LogWarning("The setting " + setting + " can't be read: " + record.error.message);
        KeepDamaged(setting, text);
    }
    if (!record) return;
    std::map<std::string, std::deque<LayerState>> waiting; // several pictures may share a name
    for (const LayerState& state : record->items)
        if (!engine::IsBlank(state.key)) waiting[NormalizeKey(state.key)].push_back(state);
    // Pictures with one name take its saved places in turn. The list runs bottom to top, as it did
    // when saved: with 5 and 9 saved for two coins, the one that now lies lower gets 5 and the
    // other 9.
    for (const auto& picture : Layers::GetLayerableRenderers()) {
        auto& states = waiting[Layers::GetStableKey(picture->Owner())];
        if (states.empty()) continue;
        Put(*picture, states.front().sortingLayerId, states.front().sortingOrder);
        states.pop_front();
    }
}

} // namespace

std::string Layers::PrefKey(int level)
{
    char digits[8];
    std::snprintf(digits, sizeof digits, "%02d", rules::NearestVenue(level));
    return (IsPhone() ? prefs::LayerStack : prefs::LayerStackAtDesk) + std::string(digits);
}

std::string Layers::GetStableKey(const Object& object)
{
    std::string names = engine::ToLower(engine::Trim(object.Name()));
    // Climbs to the root, putting each name in front. Siblings of the same name get the same key,
    // so a key alone doesn't tell them apart.
    for (auto above = object.Parent(); above; above = above->Parent())
        names = engine::ToLower(engine::Trim(above->Name())) + "/" + names;
    return "*|" + names;
}

Renderers Layers::GetLayerableRenderers()
{
    Renderers all = engine::FindAll<SpriteRenderer>();
    std::erase_if(all, [](const auto& picture) { return !IsLayerableRenderer(*picture); });
    std::ranges::stable_sort(all, {}, [](const auto& picture) {
        return std::tuple(picture->sortingLayer, picture->SortingOrder(), GetStableKey(picture->Owner()));
    });
    return all;
}

void Layers::ApplySaved(int level)
{
    // Level 1 has to come last, so that its places overwrite the level's own. The second pass
    // lists the pictures again and matches those of one name in the order that the first has left.
    ApplySavedFromLevel(level);
    if (level > 1) ApplySavedFromLevel(1);
}

void Layers::SaveAll(int level)
{
    LayerRecord record{.level = rules::NearestVenue(level)};
    // Takes down all that take part at this moment, moved or not. A picture that is hidden now
    // gets no entry in the new record.
    for (const auto& picture : GetLayerableRenderers())
        record.items.push_back({GetStableKey(picture->Owner()), picture->sortingLayer, picture->SortingOrder()});
    Preferences::SetString(PrefKey(level), engine::ToJson(record));
    Preferences::Save();
}

// The balls count as one picture. Those beyond the one that is passed give way where they lie too close.
void Layers::MoveOne(const Ref<SpriteRenderer>& selected, int direction, int level)
{
    const Renderers all = GetLayerableRenderers();
    const auto place = std::ranges::find(all, selected) - all.begin();
    if (place == std::ssize(all) || direction == 0) return;
    const int step = direction < 0 ? -1 : 1, own = selected->SortingOrder();
    const auto beyond = [&](int steps) {
        const auto at = place + steps * step;
        return at < 0 || at >= std::ssize(all) ? Ref<SpriteRenderer>{} : all[size_t(at)];
    };
    const auto passed = beyond(1);
    // With nothing left to pass, 30001 or -30001 stands in. That is further out than Put allows,
    // so the test for the balls below can still succeed.
    int order = passed ? passed->SortingOrder() : step * (MaxDesignOrder + 1);
    int near = BallVisual::ShadowOrder, far = BallVisual::BallOrder;
    if (step < 0) std::swap(near, far);
    // True when the picture lies before the balls and its neighbour beyond them: it then passes
    // the balls alone. Were the shadow at 10 and the ball at 12, a picture at 8 with its neighbour
    // at 20 would go up to 13, and one at 20 with its neighbour at 8 down to 9.
    if ((near - own) * step > 0 && (order - far) * step > 0) {
        Put(*selected, selected->sortingLayer, far + step);
    } else if (!passed) {
        return;
    } else if (std::abs(order + step) > MaxDesignOrder) { // there is no room beyond it
        Put(*selected, passed->sortingLayer, order);
        Put(*passed, passed->sortingLayer, own);
    } else {
        Put(*selected, passed->sortingLayer, order += step);
        // Pushes on those that are no longer strictly beyond, until a gap turns up. Moving up from
        // 3 past 5, with 6, 6 and 9 behind it, the picture takes 6, the next two take 7 and 8, and
        // 9 stays.
        for (int i = 2; const auto next = beyond(i); ++i) {
            if ((next->SortingOrder() - order) * step > 0) break;
            Put(*next, next->sortingLayer, order += step);
        }
    }
    SaveAll(level);
}

void Layers::MoveExtreme(const Ref<SpriteRenderer>& selected, bool toFront, int level)
{
    const Renderers all = GetLayerableRenderers();
    if (std::ranges::find(all, selected) == all.end()) return;
    const Ref<SpriteRenderer> last = toFront ? all.back() : all.front();
    const int step = toFront ? 1 : -1, balls = toFront ? BallVisual::BallOrder : BallVisual::ShadowOrder;
    // Decides whether to go one past the last picture or one past the balls. Were the ball at 12,
    // a last picture at 20 would give 21, and one at 5 would give 13.
    const bool isBeyondBalls = (last->SortingOrder() - balls) * step > 0;
    if (last == selected && isBeyondBalls) return;
    Put(*selected, last->sortingLayer, (isBeyondBalls ? last->SortingOrder() : balls) + step);
    SaveAll(level);
}

void Layers::PlaceRelative(const Ref<SpriteRenderer>& selected, const SpriteRenderer& other, bool above, int level)
{
    Put(*selected, other.sortingLayer, other.SortingOrder() + (above ? 1 : -1));
    SaveAll(level);
}

Layers::Stack Layers::Now()
{
    Stack stack;
    for (const auto& picture : GetLayerableRenderers())
        stack.push_back({picture, picture->sortingLayer, picture->SortingOrder()});
    return stack;
}

void Layers::Give(const Stack& stack, int level)
{
    for (const Place& place : stack)
        if (place.picture) Put(*place.picture, place.layer, place.order);
    SaveAll(level);
}

void Layers::Reset(const Ref<SpriteRenderer>& picture, int level)
{
    const auto built = picture->Owner().Get<BuiltLayer>();
    // Without a note Put hasn't moved the picture. Then, or when it is back in its place already,
    // nothing is saved.
    if (!built || (picture->sortingLayer == built->layer && picture->SortingOrder() == built->order)) return;
    Give({{picture, built->layer, built->order}}, level);
}
