#include "match/cues/bot_cue.h"

#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/core/time.h"
#include "engine/data/pieces.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"
#include "shop/cue_animation.h"
#include "shop/cue_database.h"
#include "shop/shop_catalog.h"

#include <algorithm>

namespace {

constexpr size_t MostAnimated = 2, MostCues = 3;
constexpr float LookAgainSeconds = 1;

int BotCueVisualPriorityV593(const std::string& id)
{
    static constexpr std::pair<const char*, int> Words[] = {{"laser", 50}, {"neon", 45}, {"fire", 40},
                                                            {"light", 35}, {"glow", 30}, {"electric", 25},
                                                            {"red", 10},   {"green", 8}};
    const std::string name = engine::ToLower(id);
    int score = 0;
    for (const auto& [word, weight] : Words)
        if (name.find(word) != std::string::npos) score += weight;
    return score;
}

void AddOnce(std::vector<std::string>& cues, std::string_view id)
{
    const std::string cue = VantrelGlobalShopCatalog::Canonical(id);
    const auto isSame = [&](const std::string& known) { return engine::EqualIgnoringCase(known, cue); };
    if (!cue.empty() && cues.size() < MostCues && std::ranges::none_of(cues, isSame)) cues.push_back(cue);
}

} // namespace

// The server's list of cues may come during the match: with fewer than two to choose from, the next look follows soon.
void BotCue::EnsureBotCueChoicesV593()
{
    const float now = engine::Time::Unscaled();
    if (botCueChoicesV593.size() > 1 || (!botCueChoicesV593.empty() && now < nextLook)) return;
    nextLook = now + LookAgainSeconds;
    botCueChoicesV593.clear();
    for (const ShopProduct* product : VantrelGlobalShopCatalog::Products())
        if (product->enabled && product->IsCue() && VantrelGlobalAtlasAnimator::IsAlive(product->id))
            botCueChoicesV593.push_back(product->id);
    std::sort(botCueChoicesV593.begin(), botCueChoicesV593.end(), [](const std::string& a, const std::string& b) {
        return std::pair(-BotCueVisualPriorityV593(a), engine::ToLower(a)) <
               std::pair(-BotCueVisualPriorityV593(b), engine::ToLower(b));
    });
    if (botCueChoicesV593.size() > MostAnimated) botCueChoicesV593.resize(MostAnimated);
    AddOnce(botCueChoicesV593, VantrelGlobalCueDatabase::StarterCue);
    activeBotCueIndexV593 =
        size_t(std::clamp(engine::Preferences::GetInt(prefs::BotCueIndex), 0, int(botCueChoicesV593.size()) - 1));
}

std::string BotCue::Current()
{
    if (!picked.empty()) return picked;
    EnsureBotCueChoicesV593();
    return botCueChoicesV593[activeBotCueIndexV593];
}

void BotCue::AdvanceBotCueV593()
{
    if (std::exchange(isPickNew, false)) return;
    EnsureBotCueChoicesV593();
    const bool beginsAnew = !std::exchange(picked, "").empty();
    activeBotCueIndexV593 = beginsAnew ? 0 : (activeBotCueIndexV593 + 1) % botCueChoicesV593.size();
    VRXPrefsV1::SetInt(prefs::BotCueIndex, int(activeBotCueIndexV593));
    VRXPrefsV1::Save();
}

void BotCue::SelectBotCueV593(const std::string& cueId)
{
    picked = VantrelGlobalShopCatalog::ResolveCueId(cueId);
    isPickNew = true;
}

const std::vector<std::string>& BotCue::Owned()
{
    if (opponentCueInventoryIdsV198.empty()) EnsureOpponentCueInventoryV198();
    return opponentCueInventoryIdsV198;
}

void BotCue::EnsureOpponentCueInventoryV198()
{
    std::vector<std::string>& owned = opponentCueInventoryIdsV198;
    for (const std::string& id : engine::Split(engine::Preferences::GetString(prefs::BotOwnedCues), '|'))
        AddOnce(owned, id);
    if (!owned.empty()) return;
    EnsureBotCueChoicesV593();
    owned = botCueChoicesV593;
    VRXPrefsV1::SetString(prefs::BotOwnedCues, engine::Join(owned, '|'));
    VRXPrefsV1::Save();
}
