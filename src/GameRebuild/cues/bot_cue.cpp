#include "GameRebuild/cues/bot_cue.h"

#include "app/pref_keys.h"
#include "app/prefs.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"
#include "shop/cue_database.h"
#include "shop/shop_catalog.h"

#include <algorithm>

namespace {

constexpr size_t MostAnimated = 2;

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

} // namespace

void BotCue::EnsureBotCueChoicesV593()
{
    if (!botCueChoicesV593.empty()) return;
    for (const ShopProduct* product : VantrelGlobalShopCatalog::Products())
        if (product->enabled && product->IsCue() && product->IsAnimated()) botCueChoicesV593.push_back(product->id);
    std::sort(botCueChoicesV593.begin(), botCueChoicesV593.end(), [](const std::string& a, const std::string& b) {
        return std::pair(-BotCueVisualPriorityV593(a), engine::ToLower(a)) <
               std::pair(-BotCueVisualPriorityV593(b), engine::ToLower(b));
    });
    if (botCueChoicesV593.size() > MostAnimated) botCueChoicesV593.resize(MostAnimated);
    botCueChoicesV593.push_back(VantrelGlobalCueDatabase::StarterCue);
    activeBotCueIndexV593 =
        size_t(std::clamp(engine::Preferences::GetInt(prefs::BotCueIndex), 0, int(botCueChoicesV593.size()) - 1));
}

std::string BotCue::Current()
{
    EnsureBotCueChoicesV593();
    return botCueChoicesV593[activeBotCueIndexV593];
}

void BotCue::AdvanceBotCueV593()
{
    EnsureBotCueChoicesV593();
    Take((activeBotCueIndexV593 + 1) % botCueChoicesV593.size());
}

const std::vector<std::string>& BotCue::Choices()
{
    EnsureBotCueChoicesV593();
    return botCueChoicesV593;
}

void BotCue::SelectBotCueV593(const std::string& cueId)
{
    const auto chosen = std::ranges::find(Choices(), cueId);
    if (chosen != botCueChoicesV593.end()) Take(size_t(chosen - botCueChoicesV593.begin()));
}

void BotCue::Take(size_t index)
{
    activeBotCueIndexV593 = index;
    VRXPrefsV1::SetInt(prefs::BotCueIndex, int(activeBotCueIndexV593));
    VRXPrefsV1::Save();
}
