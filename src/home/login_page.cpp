/*
 * Builds a full-screen picture with a notice on it, then switches between two states above them.
 * AskToSignIn puts up the button, the logo and the footer; ShowLoading removes these and starts
 * the preloader. FinishLoading fills the logo and keeps a callback, which Update runs a quarter of
 * a second later. Both states ask for the same dance pictures ahead of time.
 */
#include "home/login_page.h"

#include "engine/core/time.h"
#include "engine/graphics/gpu.h"
#include "engine/storage/assets.h"
#include "engine/ui/build.h"
#include "kit/button.h"
#include "kit/layers.h"
#include "kit/looks.h"

#include <cmath>

using engine::Assets;
using engine::Time;

namespace {

constexpr float StepsPerSecond = 24, FillSeconds = 2.8f, MostWhileWaiting = 0.95f, FullSeconds = 0.25f;
constexpr int Steps = 29;
const std::string Art = "VantrelGlobalLogin/", Dance = "VantrelGlobalStart/DonorPreloader/";

// Middles on a page of 1920 x 1080, y down.
constexpr ui::Centre At(float x, float y, float w, float h) { return {x - 960, 540 - y, w, h}; }

} // namespace

void LoginPage::Awake()
{
    const auto canvas =
        ui::CreateCanvas("LOGIN PAGE", ui::Canvas::Scaling::MatchHeight, {1920, 1080}, kit::layer::SignIn);
    root = engine::Ref<engine::Object>(&canvas->Owner());
    ui::Build(root, {"Login Page Background", ui::Picture{.path = Art + "Login Page Background", .isTarget = true},
                     ui::Fill{}});
    const ui::Label line{"", 28, ui::Bold, engine::Color::Hex(0xe1e1e1)};
    notice = ui::Build(root, {"Notice", ui::Box{}, At(960, 708, 1030, 84), {{"Status", line, ui::Fill{35, 4, 35, 4}}}});
    kit::Wear(*notice, kit::looks::Board); // lamps, cloths and balls lie behind
    status = notice->Child(0)->Get<ui::Text>();
    ShowStatus("");
}

// An empty text hides the board too, so no bare frame is left on the page.
void LoginPage::ShowStatus(const std::string& text)
{
    status->SetValue(text);
    notice->SetActive(!text.empty());
}

void LoginPage::OnDestroy()
{
    // The page lives on a canvas of its own and not under this component's owner, so it has to be
    // destroyed here.
    if (root) engine::Destroy(root);
}

void LoginPage::AskToSignIn(std::function<void()> begin)
{
    LoadDanceAhead();
    if (loading) engine::Destroy(loading);
    // When the button already stands, it stays as it is, with the callback it was built with.
    if (button) return;
    ui::Build(
        root,
        {{"Login Footer",
          ui::Box{engine::Color::Hex(0x2f2f2f)},
          ui::Exactly{{0, 0}, {1, 0}, {0.5f, 0}, {0, 0}, {0, 150}},
          {{"Edge", ui::Box{engine::Color::Hex(0xcc9e42)}, ui::Exactly{{0, 1}, {1, 1}, {0.5f, 0}, {0, 0}, {0, 3}}}}},
         {"Footer Text", ui::Label{"© 2026 VANTREL. Play fair, play calm.", 28, ui::Bold},
          ui::Exactly{{0.5f, 0}, {0.5f, 0}, {0.5f, 0}, {0, 54}, {900, 42}}}});
    ui::Build(root, {"VANTREL Logo", ui::Fitted(Art + "Filling Logo"), At(960, 234, 515, 212)});
    button = ui::Build(
        root, {"Continue with Google Button",
               ui::Press{Art + "Google Login Button", "", std::move(begin)},
               At(960, 538, 475, 76),
               {{"Label", ui::Label{"Continue with Google", 32, ui::Bold, engine::Color::Hex(0x1f1f1f)}.ShrinksTo(16),
                 ui::Fill{116, 4, 54, 2}}}});
    button->Child(0)->Get<ui::Text>()->wraps = false; // long ones get smaller, not two lines
    kit::AddClickSound(*button);
}

// While the player still chooses an account.
void LoginPage::LoadDanceAhead()
{
    std::vector<std::string> pictures{Dance + "Empty Logo", Dance + "Filling Logo"};
    for (int i = 0; i < Steps; ++i) pictures.push_back(Dance + std::to_string(i));
    Assets::LoadAhead(pictures);
}

void LoginPage::ShowLoading()
{
    LoadDanceAhead();
    if (button) engine::Destroy(button);
    // Named one by one because the background and the notice hang on the same root and must stay.
    // A piece may be absent when loading starts without the button having been shown, hence the
    // check.
    for (const char* ofSignIn : {"VANTREL Logo", "Login Footer", "Footer Text"})
        if (const auto piece = root->Find(ofSignIn)) engine::Destroy(piece);
    ShowStatus("");
    // Starts at the number already held, so a second call adds no duplicates and the list stays at
    // 29 steps.
    for (int i = int(dance.size()); i < Steps; ++i) dance.push_back(Assets::Sprite(Dance + std::to_string(i)));
    loading = ui::Build(root, {"PRELOADER",
                               ui::Empty{},
                               ui::Fill{},
                               {{"CHARACTER", ui::Fitted(Dance + "0"), At(960, 426, 429, 638)},
                                {"EMPTY LOGO", ui::Fitted(Dance + "Empty Logo"), At(960, 698, 364, 150)},
                                {"FILLING LOGO", ui::Picture{Dance + "Filling Logo"}, At(960, 698, 364, 150)}}});
    mascot = loading->Child(0)->Get<ui::Image>();
    logo = loading->Child(2)->Get<ui::Image>();
    logo->type = ui::Image::Type::Filled;
    logo->fill = ui::Image::Fill::Vertical;
    loadingSince = Time::Unscaled();
    // Negative means the logo is not full yet.
    fullSince = -1;
}

// Call it after ShowLoading, which resets fullSince. The callback runs from Update, never from
// here.
void LoginPage::FinishLoading(std::function<void()> then)
{
    fullSince = Time::Unscaled();
    whenFull = std::move(then);
}

void LoginPage::Update()
{
    // Also protects the indexing below: dance is empty until ShowLoading has filled it.
    if (!loading) return;
    const float t = Time::Unscaled() - loadingSince;
    // After 1.5 seconds 36 steps have passed, and 36 % 29 gives picture 7. One round takes about
    // 1.2 seconds.
    const auto& step = dance[size_t(t * StepsPerSecond) % Steps];
    if (step && engine::Gpu::IsOnCard(*step->Picture())) mascot->sprite = step; // else he waits a little
    // While waiting, the logo fills ever more slowly: about 0.60 after 2.8 seconds and 0.82 after
    // 5.6. It stays below 0.95, so a full logo appears only after FinishLoading.
    logo->fillAmount = fullSince >= 0 ? 1 : MostWhileWaiting * (1 - std::exp(-t / FillSeconds));
    // The callback is taken out of the member before it runs. It therefore runs once, and it may
    // destroy this page while it is running.
    if (fullSince >= 0 && Time::Unscaled() - fullSince >= FullSeconds && whenFull) std::exchange(whenFull, nullptr)();
}
