// A page that opens shows its figures and faces at once: nothing jumps into place or changes its text a moment later.
#include "game/at_home.h"

#include "engine/ui/widgets.h"

#include <cmath>
#include <map>
#include <regex>

namespace {

using engine::Object;
using engine::Ref;

// Each visible text with its words, and each visible picture with its size on the page. Pages grow while they open, so
// a size counts beside that of the page.
std::map<std::string, std::string> Shown()
{
    std::map<std::string, std::string> shown;
    const auto path = [](const Object& object) {
        std::string names = object.Name() + std::to_string(object.SiblingIndex());
        for (auto above = object.Parent(); above; above = above->Parent()) names = above->Name() + "/" + names;
        return names;
    };
    const std::regex measured("[0-9]+(?=ms)"); // the ping is, while it is shown
    for (const auto& text : engine::FindAll<ui::Text>())
        if (text->Enabled()) shown[path(text->Owner())] = std::regex_replace(text->Value(), measured, "0");
    for (const auto& image : engine::FindAll<ui::Image>()) {
        if (!image->Enabled() || image->color.a == 0) continue;
        const float scale = std::round(image->Pose().LocalScale().x * 4) / 4;
        shown[path(image->Owner())] = (image->sprite ? "picture " : "colour ") +
                                      std::to_string(int(image->Pose().LocalRect().w * scale)) + " wide";
    }
    return shown;
}

} // namespace

class FirstFrames : public AtHome {};

TEST_F(FirstFrames, ShowWhatStaysThere)
{
    Until("what the server gives away", [] {
        const auto spin = engine::FindObject("VRX DAILY SPIN HOME BUTTON");
        return engine::FindObject("VRX FREE COINS BUBBLE") && spin->Find("Ready badge")->IsActive();
    });
    engine->Step(30);
    for (const std::string opener :
         {"APK HOME SETTINGS", "APK HOME PROFILE", "APK HOME HELP", "ORIGINAL APK TOP LEFT CUE SHOP ICON"}) {
        SCOPED_TRACE(opener);
        const auto before = Shown();
        engine::FindObject(opener)->Get<ui::Button>()->Click();
        engine->Step();
        const auto first = Shown();
        ASSERT_GT(first.size(), before.size() + 5) << "nothing opened";
        engine->Step(10);
        const auto tenth = Shown();
        for (const auto& [path, what] : tenth) {
            if (before.contains(path)) continue;
            const auto then = first.find(path);
            EXPECT_EQ(then == first.end() ? "nothing" : then->second, what) << path;
        }
        ASSERT_TRUE(engine::ScriptPlayer(*engine, "key Escape\nwait 1\n").Run());
    }
}
