#include "desk/match/face_card.h"

#include "desk/match/head_line.h"
#include "engine/data/text.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/shapes.h"
#include "engine/input/input.h"
#include "engine/ui/build.h"
#include "engine/ui/painter.h"
#include "kit/layers.h"
#include "languages/reading_order.h"
#include "match/core/frame_pass.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/hud/hud_build.h"
#include "match/results/player_card_data.h"

#include <algorithm>
#include <cmath>

using engine::Input;

namespace {

constexpr Vec2 CardSize{256, 150};
constexpr float Below = 12, Edge = 6;
constexpr Color Paper{0.96f, 0.95f, 0.91f}, Ink{0.055f, 0.055f, 0.055f}, Orange{0.95f, 0.38f, 0.08f},
    Quiet{0.35f, 0.35f, 0.36f};

// 1.99K, and never 2K before the last point is won.
std::string CutShort(int64_t points)
{
    return engine::Shortened(points, [](double value, int) {
        constexpr double Lost = 1e-6; // 1.15 is a little less than that
        return engine::UpToDecimals(std::floor(value * 100 + Lost) / 100, 2);
    });
}

} // namespace

void VRXAvatarHoverInfoDriverV1::Awake()
{
    canvas =
        ui::CreateCanvas("VRX AVATAR HOVER INFO", ui::Canvas::Scaling::MatchHeight, {1920, 1080}, kit::layer::FaceCard);
    canvas->takesTouches = false;
    const Ref<Object> root = &canvas->Owner();
    const auto label = [](const char* text, float size, const Color& color) {
        return ui::Label{text, size, ui::Bold, color, engine::Anchor::MiddleLeft}.ShrinksTo(10);
    };
    card = ui::Build(
        root, {"QUICK CARD",
               ui::Box{Paper},
               ui::TopLeft{0, 0, CardSize.x, CardSize.y},
               {{"Quick Winnings Label", label("Winnings:", 23, Ink), ui::Centre{-48, 42, 128, 36}},
                {"Quick Winnings Icon", ui::Fitted("OriginalVideoUI/TurnHud/WinnerIcon"), ui::Centre{30, 42, 30, 34}},
                {"Quick Winnings Value", label("", 24, Orange), ui::Centre{86, 42, 76, 36}},
                {"Quick Trophies Label", label("Trophies:", 23, Ink), ui::Centre{-48, 2, 128, 36}},
                {"Quick Trophies Icon", ui::Fitted("vantrelglobal/Texture2D/cup 1"), ui::Centre{30, 2, 30, 34}},
                {"Quick Trophies Value", label("", 24, Orange), ui::Centre{86, 2, 76, 36}},
                {"Quick More", ui::Label{"Click for more info.", 20, false, Quiet}, ui::Centre{0, -44, 236, 30}}}});
    const auto paper = card->Get<ui::Image>();
    paper->sprite = engine::RoundedBox(14);
    paper->type = ui::Image::Type::Sliced;
    card->Add<ui::Shadow>()->offset = {0, -4};
    card->Add<ReadingOrder>();
    winnings = card->Find("Quick Winnings Value")->Get<ui::Text>();
    trophies = card->Find("Quick Trophies Value")->Get<ui::Text>();
    winnings->wraps = trophies->wraps = false; // smaller letters rather than beyond the card
    card->SetActive(false);
}

void VRXAvatarHoverInfoDriverV1::OnDestroy()
{
    if (canvas) engine::Destroy(Ref<Object>(&canvas->Owner()));
}

void VRXAvatarHoverInfoDriverV1::Show(MatchTurn side, const Rect& face)
{
    if (shownFor != side) {
        const MatchProfileData data = BuildMatchProfileData(match, side);
        winnings->SetValue(data.victoryPoints < 0 ? "--" : CutShort(data.victoryPoints));
        const std::string won = std::to_string(data.trophiesWon), total = std::to_string(data.trophiesTotal);
        trophies->SetValue(data.trophiesTotal >= 0 ? won + " / " + total : data.isBot ? "0" : "Not received");
    }
    shownFor = side;
    const float unit = canvas->ScaleFactor(), room = float(engine::Screen::Width()) / unit - CardSize.x - Edge;
    const float x = std::clamp(face.Center().x / unit - CardSize.x / 2, Edge, std::max(room, Edge));
    const float y = (float(engine::Screen::Height()) - face.y) / unit + Below;
    ui::Put(*card, ui::TopLeft{x, std::min(y, canvas->Size().y - CardSize.y - Edge), CardSize.x, CardSize.y});
}

void VRXAvatarHoverInfoDriverV1::LateUpdate()
{
    const Vec2 mouse = Input::MousePosition();
    std::optional<MatchTurn> over;
    Rect face;
    for (const MatchTurn side : {MatchTurn::Player, MatchTurn::Opponent})
        if (const Rect at = ui::ScreenBox(match.Owner().Get<DeskHeadLine>()->FaceOf(side)); at.Contains(mouse)) {
            over = side;
            face = at;
        }
    const bool pressed = Input::PointerIsHeld() || Input::RightButtonIsHeld();
    if (!over && !pressed) armed = true;
    const bool shown = armed && over && !pressed && !match.framePass.IsExclusiveGameplayUiOpen();
    if (shown)
        Show(*over, face);
    else
        shownFor.reset();
    card->SetActive(shown);
}
