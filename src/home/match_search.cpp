/*
 * Shows the search for an opponent and leads into the match. Awake builds two cards, the fees and
 * the buttons, then starts matchmaking with one callback for success and one for failure. Reveal
 * fills in the opponent and sets foundAt, which switches Update from the turning ring to the fee
 * animation. After 1.8 seconds Update enters the match, or goes back home as soon as the match is
 * gone. Cancel and OnDestroy both stop the matchmaking.
 */
#include "home/match_search.h"

#include "Localization/language_selector.h"
#include "Online/online_runtime.h"
#include "Online/session/player_identity.h"
#include "app/level_access.h"
#include "avatars/avatar_view.h"
#include "avatars/flags.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/graphics/shapes.h"
#include "engine/storage/assets.h"
#include "home/account_level.h"
#include "home/home_layout.h"

#include <algorithm>
#include <cmath>

using engine::Color;
using engine::Object;
using engine::Ref;
using engine::SmoothStep;
using engine::Texture;
using engine::Vec2;
using home::At;
using AccountLevel = PoolAccountLevelProgression;
using Levels = PoolLevelAccessRequirements;

namespace {

constexpr float CardWidth = 258, CardHeight = 434, CardScale = 0.5725f, CardY = 378;
constexpr float OwnX = 305.5f, OtherX = 575.5f, MiddleX = 440, FeeY = 477, TotalY = 414, RewardY = 366;
// FullBar is the width of a full level bar: a progress of 0.4 gives a green part 82 wide.
constexpr float FullBar = 205, RevealSeconds = 1.8f, RingDegreesPerSecond = 300;
constexpr Color CoverColor = Color::Hex(0x1d4a86);
const std::string Art = "RariviZavevivarav/", Common = "vantrelglobal/Texture2D/";

// The border is the part on each side that keeps its size when the sprite is stretched; 0 is for
// pictures shown whole. A texture that cannot be loaded gives an empty sprite.
Ref<engine::Sprite> Cut(const std::string& path, const engine::Rect& crop, float border)
{
    const auto texture = engine::Assets::Texture(path);
    if (!texture) return {};
    engine::SpriteCut cut;
    cut.rect = crop;
    cut.border = {border, border, border, border};
    return engine::Sprite::Create(texture, cut, path);
}

// A ring that fades out towards its beginning.
Ref<engine::Sprite> SearchingRing()
{
    // Drawn on the first call and kept, so later searches share one texture.
    static const auto sprite = [] {
        constexpr int Size = 128;
        const auto texture = Texture::Create(Size, Size);
        const auto pixels = texture->Edit();
        for (int y = 0; y < Size; ++y)
            for (int x = 0; x < Size; ++x) {
                // Distances are measured from the middle of the pixel to the middle of the
                // texture.
                const Vec2 d(float(x) + 0.5f - Size / 2, float(y) + 0.5f - Size / 2);
                // atan2 gives -0.5 to 0.5 of a turn. Adding 1 makes it positive, so that taking
                // off the whole part below leaves a fraction from 0 up to 1.
                const float r = glm::length(d), turn = std::atan2(d.y, d.x) / (2 * engine::Pi) + 1;
                // Solid between radius 47 and 60 with soft edges: at exactly 60 the value is 0.5,
                // and half a pixel further out it is 0.
                const float edge = engine::Clamp01(std::min(60 - r, r - 47) + 0.5f);
                // The first fifth of the turn is clear, then the ring grows denser: at 0.6 of a
                // turn it is about half opaque.
                const float arc = engine::Clamp01((turn - std::floor(turn) - 0.2f) / 0.8f);
                pixels[size_t(y * Size + x)] = {255, 255, 255, uint8_t(std::lround(255 * edge * arc))};
            }
        return engine::Sprite::Create(texture, {}, "VRX Searching ring V2");
    }();
    return sprite;
}

void ShowSliced(ui::Image& image, Ref<engine::Sprite> sprite)
{
    image.sprite = sprite;
    image.type = ui::Image::Type::Sliced;
    // White leaves the sprite's own colours unchanged.
    image.color = engine::White;
}

} // namespace

ReferenceMatchWaitViewV178::Card ReferenceMatchWaitViewV178::BuildCard(const char* name, float x)
{
    Card card;
    card.root =
        ui::Build(root, {std::string("Reference player ") + name, ui::Empty{}, At(x, CardY, CardWidth, CardHeight)});
    card.root->transform.SetLocalScale(CardScale);
    const ui::Label nameLabel{"", 23, ui::Bold, engine::White, engine::Anchor::MiddleCenter, {}, 12};
    // The pieces are reached by their place in this list further down, so adding or moving one
    // means changing the indices too. The order also layers them: the portrait lies under the card
    // picture, and the green bar lies over the blue one.
    const auto made = ui::Build(
        card.root, {{"Reference portrait window",
                     ui::Box{engine::White},
                     ui::TopLeft{36, 37, 185, 185},
                     {{"Portrait", ui::Box{}, ui::Fill{}}}},
                    {"Original supplied blue t1 card", ui::Box{}, ui::Fill{}},
                    {"Actual country", ui::Box{engine::Clear}, ui::TopLeft{20, 27, 39, 27}},
                    {"Blue level track", ui::Box{}, ui::TopLeft{18, 245, FullBar, 39}},
                    {"Green level progress", ui::Box{}, ui::TopLeft{18, 245, 0, 39}},
                    {"Account rank star", ui::Picture{Common + "Level Start"}, ui::TopLeft{166, 229, 70, 70}},
                    {"Actual account rank", ui::Label{"", 25, ui::Bold, Color::Hex(0)}, ui::TopLeft{173, 248, 56, 32}},
                    {"Actual display name", nameLabel, ui::TopLeft{14, 308, 230, 37}}});
    made[0]->Get<ui::Image>()->sprite = engine::RoundedBox(15);
    made[0]->Get<ui::Image>()->type = ui::Image::Type::Sliced;
    // The rounded box serves only as the outline that cuts the portrait and the searching cover;
    // it is not drawn itself.
    made[0]->Add<ui::ShapeMask>()->showsImage = false;
    card.portrait = made[0]->Child(0);
    made[1]->Get<ui::Image>()->sprite = Cut(Art + "StartingMatch/t1", {10, 29, 258, 434}, 0);
    card.flag = made[2]->Get<ui::Image>();
    ShowSliced(*made[3]->Get<ui::Image>(), Cut(Art + "StartingMatch/21", {8, 6, 246, 40}, 5));
    card.progress = made[4]->Get<ui::Image>();
    ShowSliced(*card.progress, Cut(Art + "StartingMatch/22", {8, 6, 246, 40}, 5));
    card.rank = made[6]->Get<ui::Text>();
    card.name = made[7]->Get<ui::Text>();
    card.name->foreign = true;
    return card;
}

Ref<Object> ReferenceMatchWaitViewV178::BuildAmount(const char* name, const char* picture, int64_t amount, float x,
                                                    float y)
{
    const auto block = ui::Build(
        root, {name,
               ui::Empty{},
               At(x, y, 120, 30),
               {{"Coin", ui::Picture{picture, {}, true}, ui::Centre{-38, 0, 28, 28}},
                {"Amount", ui::Label{engine::Grouped(amount), 24, ui::Bold, engine::White, engine::Anchor::MiddleLeft},
                 ui::Centre{28, 0, 96, 30}}}});
    const auto shadow = block->Child(1)->Add<ui::Shadow>();
    shadow->color = {0, 0, 0, 0.9f};
    shadow->offset = {2, -2};
    // Starts hidden. Animate decides when each amount appears, and it rewrites the total through
    // Child(1), so the number has to stay the second child.
    block->SetActive(false);
    return block;
}

void ReferenceMatchWaitViewV178::Awake()
{
    root = ui::Build(Ref<Object>(&Owner()), {"VRX REFERENCE MATCH SEARCH V178", ui::Empty{}, ui::Fill{}});
    own = BuildCard("local", OwnX);
    other = BuildCard("opponent", OtherX);
    PoolAvatarHudView::TryAttach(own.portrait);
    own.name->SetValue(PlayerIdentity::Name());
    ZQOriginalFlags::Show(*own.flag, PlayerIdentity::CountryCode());
    own.rank->SetValue(std::to_string(AccountLevel::ResolveAccountLevel()));
    own.progress->Pose().SetSizeDelta({FullBar * AccountLevel::GetWinnerProgressToNextAccountLevel01(), 39});
    BuildSearchingCover();

    // A negative cost counts as no fee. The total starts with a single fee as well, because that
    // is what it shows when the first one arrives.
    const int64_t fee = std::max(Levels::GetEntryCoinCost(level), 0);
    const std::string coin = Art + "WeeklyCoin";
    own.fee = BuildAmount("Local entry fee", coin.c_str(), fee, OwnX, FeeY);
    other.fee = BuildAmount("Opponent entry fee", coin.c_str(), fee, OtherX, FeeY);
    total = BuildAmount("Combined entry fees", coin.c_str(), fee, MiddleX, TotalY);
    reward = BuildAmount("Actual Winner reward", (Common + "Winning symbol").c_str(),
                         std::max(Levels::GetWinWinnerReward(level), 0), MiddleX, RewardY);

    const auto button = [this](const char* name, const char* caption, float x, std::function<void()> click) {
        const auto object = ui::Build(root, {name, ui::Press{"", caption, std::move(click), 44}, At(x, 663, 300, 96)});
        // Built at double size and halved, so it appears as 150 by 48. The borders of the sliced
        // picture and the caption shrink with it.
        object->transform.SetLocalScale(0.5f);
        ShowSliced(*object->Get<ui::Image>(), Cut(Art + "MatchResult/Return", {5, 8, 327, 108}, 32));
        home::AddClickSound(*object);
        return object;
    };
    cancel = button("Cancel opponent search", "Cancel", OwnX, [this] { Cancel(); });
    quickMatch = button("Quick match down", "Quick Match", OtherX, [this] {
        PoolOnlineRuntime::Ensure()->AskForQuickMatch();
        // The request can be made once per search.
        quickMatch->Get<ui::Button>()->interactable = false;
    });
    status = ui::Build(root, {"Search state", ui::Label{"", 24, ui::Bold}, At(MiddleX, 712, 480, 40)})->Get<ui::Text>();

    // Comes last because the callbacks use the cards, buttons and cover built above.
    PoolOnlineRuntime::Ensure()->BeginMatchmaking(
        level,
        [self = Ref<ReferenceMatchWaitViewV178>(this)](const PoolOnlinePacket& found) {
            // The answer may come after this view is gone; the Ref is then empty and nothing
            // happens.
            if (self) self->Reveal(found);
        },
        [self = Ref<ReferenceMatchWaitViewV178>(this)](const std::string& reason) {
            if (self) self->doors.backToHome(reason);
        });
}

void ReferenceMatchWaitViewV178::BuildSearchingCover()
{
    other.name->SetValue(VantrelGlobalLanguageSelectorV172::LocalizeForExternalGui("Searching..."));
    // Placed in the portrait's window, not in the portrait. It is cut to the same rounded shape,
    // lies over the picture, and can be destroyed without harming it.
    cover = ui::Build(other.portrait->Parent(), {"VRX Searching cover V2",
                                                 ui::Box{CoverColor},
                                                 ui::Fill{},
                                                 {{"VRX Searching ring V2", ui::Box{}, ui::Centre{0, 0, 110, 110}}}});
    ring = cover->Child(0);
    ring->Get<ui::Image>()->sprite = SearchingRing();
}

// Sets foundAt first, which ends the searching branch in Update. The opponent's data then replaces
// the cover and the placeholder name.
void ReferenceMatchWaitViewV178::Reveal(const PoolOnlinePacket& found)
{
    foundAt = engine::Time::Unscaled();
    // A level below 1 in the packet means none was given, so the requested one stays. Anything
    // above 16 becomes 16.
    level = found.level >= 1 ? std::min(found.level, 16) : level;
    engine::Destroy(cover);
    PoolAvatarHudView::TryAttachOpponent(other.portrait);
    // Keeps the received level within the range the progress calculation and the card expect.
    const int rank = std::clamp(found.opponentAccountLevel, 1, AccountLevel::MaxAccountLevel);
    other.name->SetValue(engine::IsBlank(found.opponentName) ? "Online Player" : found.opponentName);
    ZQOriginalFlags::Show(*other.flag, found.opponentCountry);
    other.rank->SetValue(std::to_string(rank));
    other.progress->Pose().SetSizeDelta(
        {FullBar * AccountLevel::GetWinnerProgressToNextAccountLevel01(rank, found.opponentWinner), 39});
    quickMatch->SetActive(false);
    // Cancel takes the middle now that the other button is hidden. MiddleX counts from the left
    // edge and anchored positions from the middle of the home, hence half the width is taken off.
    cancel->transform.SetAnchoredPosition({MiddleX - home::Width / 2, cancel->transform.AnchoredPosition().y});
}

// Both fees leave their cards, the opponent's a little later, and become one amount between them.
void ReferenceMatchWaitViewV178::Animate(float elapsed)
{
    const bool hasFee = Levels::GetEntryCoinCost(level) > 0;
    // The local fee travels from 0.55 to 1.30 seconds and the opponent's from 0.72 to 1.47, so
    // both arrive before the match is entered at 1.8.
    const float arrived[] = {SmoothStep(0, 1, engine::Clamp01((elapsed - 0.55f) / 0.75f)),
                             SmoothStep(0, 1, engine::Clamp01((elapsed - 0.72f) / 0.75f))};
    const Card* cards[] = {&own, &other};
    for (const size_t i : {0, 1}) {
        // Positions come from the elapsed time alone, so a skipped frame leaves no error behind.
        const auto from = At(i == 0 ? OwnX : OtherX, FeeY, 0, 0), to = At(MiddleX, TotalY, 0, 0);
        cards[i]->fee->SetActive(hasFee && arrived[i] < 1);
        cards[i]->fee->transform.SetAnchoredPosition(engine::Lerp(Vec2(from.x, from.y), Vec2(to.x, to.y), arrived[i]));
    }
    // Appears at the moment the local fee disappears into it. With a fee of 50 it reads 50 at
    // first and 100 once the second fee has arrived.
    total->SetActive(hasFee && arrived[0] >= 1);
    const int64_t fee = Levels::GetEntryCoinCost(level);
    total->Child(1)->Get<ui::Text>()->SetValue(engine::Grouped(arrived[1] < 1 ? fee : 2 * fee));
    reward->SetActive(elapsed >= 0.35f && Levels::GetWinWinnerReward(level) > 0);
}

void ReferenceMatchWaitViewV178::Update()
{
    PoolOnlineRuntime& online = *PoolOnlineRuntime::Ensure();
    // A negative foundAt means that the search is still going on.
    if (foundAt < 0) {
        status->SetValue(online.SearchStatus());
        // The angle comes from the clock, so the speed does not depend on the frame rate. A turn
        // takes 1.2 seconds.
        if (ring) ring->transform.SetLocalRotation(engine::TurnZ(-RingDegreesPerSecond * engine::Time::Unscaled()));
        return;
    }
    status->SetValue("Starting match...");
    const float elapsed = engine::Time::Unscaled() - foundAt;
    Animate(elapsed);
    // The animation above goes on after entering, but the doors are not used a second time.
    if (entered) return;
    // Tested before the waiting time, so a match that has ended sends the player home at once and
    // not after the full reveal.
    if (!online.HasActiveMatch()) return doors.backToHome(""); // the other one left before it began
    if (elapsed < RevealSeconds) return;
    // Set before the call, so that a Cancel arriving while enter() runs already does nothing.
    entered = true;
    doors.enter();
}

// Once the opponent is there, leaving is a surrender.
void ReferenceMatchWaitViewV178::Cancel()
{
    PoolOnlineRuntime& online = *PoolOnlineRuntime::Ensure();
    if (entered) return;
    // Giving up comes first, while the match is still active; after that the search and the local
    // session are ended.
    if (online.HasActiveMatch()) online.GiveUp("MATCH FOUND CANCEL");
    online.CancelMatchmaking();
    online.EndSessionLocal();
    // An empty reason, unlike the failure callback, which passes on what went wrong.
    doors.backToHome("");
}

void ReferenceMatchWaitViewV178::OnDestroy()
{
    // Runs however the view ends, also after Cancel has made the same call, and stops a search
    // whose view is simply taken away.
    PoolOnlineRuntime::Ensure()->CancelMatchmaking();
    if (root) engine::Destroy(root);
}
