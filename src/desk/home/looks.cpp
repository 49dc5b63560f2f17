#include "desk/home/looks.h"

#include "desk/home/card_areas.h"
#include "desk/home/home.h"
#include "desk/home/places.h"
#include "device/level_access.h"
#include "device/prefs.h"
#include "editing/choices.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/storage/preferences.h"
#include "kit/button.h"
#include "kit/layers.h"
#include "kit/window.h"
#include "table/rules/levels.h"

using engine::Color;
using engine::Input;
using engine::Object;
using engine::Preferences;
using engine::Ref;
using Levels = PoolLevelAccessRequirements;

namespace {

bool IsAtDeskHome() { return bool(engine::FindFirst<DeskHome>()); }

// A picture over the dimmed home. It comes where it was last, as large as it was: drag it, and turn the wheel over it.
class LobbyPopup final : public engine::Component, public ui::PointerTarget {
public:
    explicit LobbyPopup(std::string key) : key(std::move(key)) {}
    void Awake() override
    {
        auto& pose = Owner().transform;
        const engine::Vec2 usual = pose.SizeDelta();
        pose.SetAnchoredPosition({Preferences::GetFloat(key + "_PX", 0), Preferences::GetFloat(key + "_PY", 0)});
        pose.SetSizeDelta({Preferences::GetFloat(key + "_SX", usual.x), Preferences::GetFloat(key + "_SY", usual.y)});
    }
    void Close() const { engine::Destroy(Owner().Parent()); }
    void OnEnable() override { Input::OpenScreen(this); }
    void OnDisable() override { Input::CloseScreen(this); }
    void Update() override
    {
        if (Input::TakeBack(this)) return Close();
        constexpr float KeptEvery = 0.35f;
        if (engine::Time::Unscaled() - keptAt >= KeptEvery) Keep();
        constexpr float Smallest = 300, Largest = 2600, Step = 1.05f;
        const float notches = ui::WheelOver(Owner()).y;
        if (notches == 0) return;
        const engine::Vec2 size = Owner().transform.SizeDelta() * (notches > 0 ? Step : 1 / Step);
        if (size.x >= Smallest && size.x <= Largest) Owner().transform.SetSizeDelta(size);
    }
    void OnDestroy() override { Keep(); }
    void Keep()
    {
        keptAt = engine::Time::Unscaled();
        const auto& pose = Owner().transform;
        VRXPrefsV1::SetFloat(key + "_PX", pose.AnchoredPosition().x);
        VRXPrefsV1::SetFloat(key + "_PY", pose.AnchoredPosition().y);
        VRXPrefsV1::SetFloat(key + "_SX", pose.SizeDelta().x);
        VRXPrefsV1::SetFloat(key + "_SY", pose.SizeDelta().y);
        VRXPrefsV1::Save();
    }
    bool TakesDrag() const override { return true; }
    void Drag(const ui::PointerEvent& event) override
    {
        const Object& parent = *Owner().Parent();
        const engine::Vec2 way =
            ui::ScreenToLocal(parent, event.position) - ui::ScreenToLocal(parent, event.position - event.delta);
        Owner().transform.SetAnchoredPosition(Owner().transform.AnchoredPosition() + way);
    }

private:
    std::string key;
    float keptAt = 0;
};

void OpenPopup(const char* name, const char* picture, const char* key)
{
    if (const auto other = engine::FindFirst<LobbyPopup>()) other->Close();
    const auto screen = kit::NewScreen(name, kit::layer::DeskHomePage, {desk::Width, desk::Height});
    kit::Shield(screen, "SHADE", engine::Black.WithAlpha(0.58f));
    const auto panel = ui::Build(
        screen,
        {"POPUP",
         ui::Picture{.path = std::string("PoolUI/LobbyPopups/") + picture, .keepAspect = true, .isTarget = true},
         ui::Centre{0, 0, 1459, 1078}});
    const auto popup = panel->Add<LobbyPopup>(key);
    ui::Build(panel, {"CLOSE", kit::Cross([popup] { popup->Close(); }),
                      ui::Exactly{{1, 1}, {1, 1}, {1, 1}, {-18, -18}, {72, 72}}});
}

// How far his winner points and his coins take the player towards the next level.
class ProgressBars final : public engine::Component {
public:
    void Awake() override
    {
        const auto frame = kit::Board(&Owner(), "FRAME", {0, 336, 456, 96}, Color::Hex(0x0c1c3c));
        wins = AddBar(frame, "WINS", 18, Color::Hex(0xf08a1e));
        coins = AddBar(frame, "COINS", -18, Color::Hex(0x3a86e8));
        Update();
    }
    void Update() override
    {
        const int next = rules::NearestVenue(Levels::ResolveHighestPlayableLevel() + 1);
        Fill(*wins, Levels::WinnerProgress01(next, Levels::GetWinnerBalance()));
        Fill(*coins, Levels::CoinProgress01(next, Levels::GetCoinBalance()));
    }

private:
    static constexpr float Width = 340;
    static Ref<Object> AddBar(const Ref<Object>& frame, const std::string& name, float y, const Color& color)
    {
        ui::Build(frame, {name + " WORD", ui::Label{name, 17, ui::Bold}, ui::Centre{-184, y, 78, 24}});
        const auto track =
            ui::Build(frame, {name + " TRACK", ui::Box{Color::Hex(0x050b18)}, ui::Centre{38, y, Width, 20}});
        return ui::Build(track, {name + " FILL", ui::Box{color}, ui::Fill{}});
    }
    static void Fill(Object& bar, float share) { ui::Put(bar, ui::Fill{0, 0, Width * (1 - share), 0}); }
    Ref<Object> wins, coins;
};

void ShowProgressBars(int on)
{
    constexpr const char* Name = "LEVEL STAR + WINS/C PROGRESS";
    if (const auto old = engine::FindObject(Name)) engine::Destroy(old);
    if (on) kit::NewScreen(Name, kit::layer::DeskHomePage, {desk::Narrowest, desk::Height})->Add<ProgressBars>();
}

} // namespace

void AddDeskLooks()
{
    Choices& looks = Choices::Looks();
    looks.AddOpener("Profile picture", IsAtDeskHome,
                    [] { OpenPopup("MY PROFILE OVERLAY", "ProfilePopup", "VRK_PROFILE_POPUP_RECT_V83"); });
    looks.AddOpener("Add gold", IsAtDeskHome,
                    [] { OpenPopup("ADD GOLD OVERLAY", "AddGoldPopup", "VRK_ADD_GOLD_POPUP_RECT_V83"); });
    looks.Add({.text = "Card areas",
               .arabic = "مناطق الكروت",
               .values = {"props", "pictures"},
               .isHere = IsAtDeskHome,
               .set = [](int value) { PoolTourInteractiveHotspotsV210::Show(value == 1); }});
    looks.Add({.text = "Progress bars", .arabic = "أشرطة التقدم", .isHere = IsAtDeskHome, .set = ShowProgressBars});
}
