#include "lobby/match_card.h"

#include "avatars/avatar_view.h"
#include "device/account_level.h"
#include "device/flags.h"
#include "device/level_access.h"
#include "device/player_identity.h"
#include "engine/data/text.h"
#include "engine/graphics/painting.h"
#include "engine/storage/assets.h"
#include "kit/home_layout.h"
#include "kit/looks.h"

#include <cmath>

using engine::Color;
using engine::Object;
using engine::Ref;
using home::At;
using AccountLevel = PoolAccountLevelProgression;

namespace {

const std::string Art = "RariviZavevivarav/", Common = "vantrelglobal/Texture2D/";

} // namespace

void ShowPlate(ui::Image& image, const std::string& path, const engine::Rect& part, float border)
{
    const auto texture = engine::Assets::Texture(path);
    if (!texture) return;
    image.sprite = engine::Sprite::Create(texture, {.rect = part, .border = {border, border, border, border}}, path);
    image.type = ui::Image::Type::Sliced;
    image.color = engine::White;
}

MatchCard BuildMatchCard(Ref<Object> parent, const char* name, float x)
{
    MatchCard card;
    card.root = ui::Build(parent, {std::string("Reference player ") + name, ui::Empty{},
                                   At(x, MatchCard::Y, MatchCard::Width, MatchCard::Height)});
    card.root->transform.SetLocalScale(MatchCard::Scale);
    const auto nameLabel = ui::Label{"", 40, ui::Bold}.ShrinksTo(28);
    const auto made = ui::Build(
        card.root, {{"Reference portrait window",
                     ui::Box{engine::White},
                     ui::TopLeft{36, 37, 185, 185},
                     {{"Behind", ui::Box{Color::Hex(0x1d4a86)}, ui::Fill{}}, {"Portrait", ui::Box{}, ui::Fill{}}}},
                    {"Original supplied blue t1 card", ui::Box{}, ui::Fill{}},
                    {"Actual country", ui::Box{}, ui::TopLeft{20, 27, 39, 27}},
                    {"Blue level track", ui::Box{}, ui::TopLeft{18, 245, card.bar.x, card.bar.y}},
                    {"Green level progress", ui::Box{}, ui::TopLeft{18, 245, 0, card.bar.y}},
                    {"Account rank star", ui::Picture{Common + "Level Start"}, ui::TopLeft{166, 229, 70, 70}},
                    {"Actual account rank", ui::Label{"", 25, ui::Bold, Color::Hex(0)}, ui::TopLeft{173, 248, 56, 32}},
                    {"Actual display name", nameLabel, ui::TopLeft{12, 334, 234, 92}}});
    kit::CutRound(*made[0], 15);
    card.portrait = made[0]->Child(1);
    ShowPlate(*made[1]->Get<ui::Image>(), Art + "StartingMatch/t1", {10, 29, 258, 434}, 0);
    card.flag = made[2]->Get<ui::Image>();
    ShowPlate(*made[3]->Get<ui::Image>(), Art + "StartingMatch/21", {8, 6, 246, 40}, 5);
    card.progress = made[4]->Get<ui::Image>();
    ShowPlate(*card.progress, Art + "StartingMatch/22", {8, 6, 246, 40}, 5);
    card.rank = made[6]->Get<ui::Text>();
    card.name = made[7]->Get<ui::Text>();
    card.name->foreign = true;
    return card;
}

Ref<Object> BuildAmount(Ref<Object> parent, const char* name, const std::string& picture, int64_t amount, float x,
                        float y)
{
    const auto block = ui::Build(
        parent,
        {name,
         ui::Empty{},
         At(x, y, 120, 30),
         {{"Coin", ui::Fitted(picture), ui::Centre{-38, 0, 28, 28}},
          {"Amount", ui::Label{engine::Grouped(amount), 24, ui::Bold, engine::White, engine::Anchor::MiddleLeft},
           ui::Centre{28, 0, 96, 30}}}});
    const auto shadow = block->Child(1)->Add<ui::Shadow>();
    shadow->color = {0, 0, 0, 0.9f};
    shadow->offset = {2, -2};
    return block;
}

void ShowAmount(const Object& block, int64_t amount)
{
    block.Child(1)->Get<ui::Text>()->SetValue(engine::Grouped(amount));
}

void MatchCard::ShowLevel(int level, float toNext)
{
    rank->SetValue(std::to_string(level));
    progress->Pose().SetSizeDelta({bar.x * engine::Clamp01(toNext), bar.y});
}

void FillWithLocalPlayer(MatchCard& card)
{
    PoolAvatarHudView::TryAttach(card.portrait);
    card.name->SetValue(PlayerIdentity::Name());
    ZQOriginalFlags::Show(*card.flag, PlayerIdentity::ShownCountry().code);
    ShowOwnLevel(card);
}

void ShowOwnLevel(MatchCard& card)
{
    card.ShowLevel(AccountLevel::ResolveAccountLevel(), AccountLevel::GetWinnerProgressToNextAccountLevel01());
}

Ref<engine::Sprite> SearchingRing()
{
    static const auto sprite = [] {
        const auto texture = engine::Paint(128, 128, [](engine::Vec2 d) {
            const float r = glm::length(d), turn = std::atan2(d.y, d.x) / (2 * engine::Pi) + 1;
            const float edge = engine::Clamp01(std::min(60 - r, r - 47) + 0.5f);
            const float arc = engine::Clamp01((turn - std::floor(turn) - 0.2f) / 0.8f);
            return engine::White.WithAlpha(edge * arc);
        });
        return engine::Sprite::Create(texture, {}, "VRX Searching ring V2");
    }();
    return sprite;
}
