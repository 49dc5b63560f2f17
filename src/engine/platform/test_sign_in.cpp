#include "engine/data/text.h"
#include "engine/platform/services.h"
#include "engine/ui/build.h"

namespace engine::platform {

namespace {

std::optional<SignInResult> preset;

// Stands where the phone shows the accounts of its owner.
struct Picker {
    Ref<Object> root;
    std::function<void(SignInResult)> done;

    void Finish(SignInResult result)
    {
        const auto answer = std::exchange(done, nullptr);
        Destroy(root);
        if (answer) answer(std::move(result));
    }
    void Choose(std::string_view name)
    {
        name = Trim(name);
        if (!name.empty()) Finish({SignInResult::Kind::Signed, "test:" + std::string(name), {}});
    }
};
Picker picker;

void Open()
{
    constexpr Color Card = Color::Hex(0xffffff), Ink = Color::Hex(0x202124), Line = Color::Hex(0xe8eaed),
                    Blue = Color::Hex(0x1a73e8);
    const auto canvas = ui::CreateCanvas("ACCOUNT PICKER", ui::Canvas::Scaling::MatchHeight, {1280, 720}, 32767);
    picker.root = Ref<Object>(&canvas->Owner());
    ui::Build(picker.root, {"SHADE", ui::Box{{0, 0, 0, 0.5f}, true}, ui::Fill{}});
    const auto card = ui::Build(picker.root, {"CARD", ui::Box{Card, true}, ui::Centre{0, 0, 460, 470}});
    ui::Build(card, {"TITLE", ui::Label{"Choose an account", 28, ui::Bold, Ink}, ui::Centre{0, 195, 420, 50}});

    float y = 128;
    for (const char* name : {"Daniel Brook", "Maya Stone", "rich", "new"}) {
        const auto row = ui::Build(
            card, {name, ui::Press{"", name, [name] { picker.Choose(name); }, 24, Ink}, ui::Centre{0, y, 400, 56}});
        row->Get<ui::Image>()->color = Line;
        y -= 64;
    }
    const auto box = ui::Build(card, {"OTHER NAME", ui::Box{Line, true}, ui::Centre{-45, -138, 310, 56}});
    const auto field = box->Add<ui::InputField>();
    const auto text = [&](const char* name, const char* value, Color color) {
        const ui::Label label{value, 24, false, color, Anchor::MiddleLeft};
        return ui::Build(box, {name, label, ui::Fill{14, 4, 14, 4}})->Get<ui::Text>();
    };
    field->placeholder = text("PLACEHOLDER", "Another name", Ink.WithAlpha(0.5f));
    field->text = text("TEXT", "", Ink);
    field->limit = 24;
    const auto go = ui::Build(card, {"GO", ui::Press{"", "OK", [field] { picker.Choose(field->Value()); }, 24, White},
                                     ui::Centre{160, -138, 80, 56}});
    go->Get<ui::Image>()->color = Blue;
    const auto cancel = ui::Build(
        card, {"CANCEL", ui::Press{"", "Cancel", [] { picker.Finish({SignInResult::Kind::Cancelled}); }, 22, Blue},
               ui::Centre{0, -200, 200, 44}});
    cancel->Get<ui::Image>()->color = Clear;
}

} // namespace

void BeginSignIn(std::string_view, std::function<void(SignInResult)> done)
{
    if (preset) return done(*preset);
    if (picker.root) picker.Finish({SignInResult::Kind::Cancelled});
    picker.done = std::move(done);
    Open();
}

void PresetSignIn(SignInResult result) { preset = std::move(result); }

} // namespace engine::platform
