#include "desk/frame_rate_notice.h"

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/ui/build.h"
#include "kit/back_key.h"
#include "kit/button.h"
#include "kit/layers.h"

using engine::Color;

namespace {

constexpr const char* RootName = "VRX 120 FPS BROWSER LIMIT NOTICE V1";
constexpr float DeafSeconds = 0.45f; // the press that opened it must not close it

const std::string Path = "Settings > Apps > Safari > Advanced > Feature Flags\n"
                         "and turn OFF  \"Prefer Page Rendering Updates near 60fps\".\n";
const std::string InAnotherBrowser =
    "On iPhone, 120 FPS works only in Safari.\nOpen the game in Safari, then go to:\n" + Path +
    "Low Power Mode must also be OFF.";
const std::string InSafari = "Safari is limiting this game to 60 FPS.\nTo allow 120 FPS go to:\n" + Path +
                             "Low Power Mode must also be OFF.\nThen close Safari completely and open the game again.";

class Notice final : public engine::Component {
public:
    void Awake() override { openedAt = engine::Time::Unscaled(); }
    void Update() override
    {
        if (engine::Time::Unscaled() - openedAt > DeafSeconds && engine::Input::PointerWentUp())
            engine::Destroy(engine::Ref<engine::Object>(&Owner()));
    }

private:
    float openedAt = 0;
};

} // namespace

void VRXFpsBrowserLimitNoticeV1::Show(int kind)
{
    if (engine::FindObject(RootName)) return;
    const auto canvas =
        ui::CreateCanvas(RootName, ui::Canvas::Scaling::MatchHeight, {1280, 720}, kit::layer::FrameRateNotice);
    const engine::Ref<engine::Object> root = &canvas->Owner();
    root->Add<Notice>();
    kit::OnBack(*root, [root] { engine::Destroy(root); });
    ui::Build(
        root,
        {{"DIM", ui::Box{{0, 0, 0, 0.62f}, ui::Touchable}, ui::Fill{}},
         {"FRAME",
          ui::Box{{0.85f, 0.85f, 0.85f}, ui::Touchable},
          ui::Centre{0, 0, 860, 470},
          {{"PANEL",
            ui::Box{{0.13f, 0.13f, 0.14f}, ui::Touchable},
            ui::Centre{0, 0, 850, 460},
            {{"TITLE", ui::Label{"120 FPS on iPhone", 36, ui::Bold, {1, 0.86f, 0.25f}}, ui::Centre{0, 180, 800, 54}},
             {"BODY", ui::Label{kind == 2 ? InAnotherBrowser : InSafari, 25}, ui::Centre{0, 5, 800, 270}},
             {"OK", ui::Press{"", "OK", [root] { engine::Destroy(root); }, 32}, ui::Centre{0, -178, 240, 70}}}}}}});
    const auto ok = root->FindBelow("OK");
    ok->Get<ui::Image>()->color = {0.19f, 0.55f, 0.29f};
    kit::AddClickSound(*ok);
}
