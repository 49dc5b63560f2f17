#include "engine/platform/choice_card.h"

#include "engine/data/text.h"
#include "engine/input/input.h"
#include "engine/ui/build.h"

namespace engine::platform {

namespace {

Ref<Object> root;
std::function<void(std::optional<std::string>)> answer;

void Finish(std::optional<std::string> choice)
{
    const auto call = std::exchange(answer, nullptr);
    if (root) Destroy(root);
    if (call) call(std::move(choice));
}

void Choose(std::string_view text)
{
    if (text = Trim(text); !text.empty()) Finish(std::string(text));
}

class BackKey final : public Component {
public:
    void OnEnable() override { Input::OpenScreen(this); }
    void OnDisable() override { Input::CloseScreen(this); }
    void Update() override
    {
        if (Input::TakeBack(this)) Finish({});
    }
};

} // namespace

void AskChoice(const std::string& title, const std::vector<std::string>& choices, const TypedChoice& other,
               std::function<void(std::optional<std::string>)> done)
{
    constexpr Color Card = Color::Hex(0xffffff), Ink = Color::Hex(0x202124), Line = Color::Hex(0xe8eaed),
                    Blue = Color::Hex(0x1a73e8);
    Finish({});
    answer = std::move(done);
    const auto canvas = ui::CreateCanvas("ACCOUNT PICKER", ui::Canvas::Scaling::MatchHeight, {1280, 720}, 32767);
    root = Ref<Object>(&canvas->Owner());
    root->Add<BackKey>();
    ui::Build(root, {"SHADE", ui::Box{{0, 0, 0, 0.5f}, ui::Touchable}, ui::Fill{}});
    constexpr float Row = 64;
    const float half = 107 + Row / 2 * float(choices.size());
    const auto card = ui::Build(root, {"CARD", ui::Box{Card, ui::Touchable}, ui::Centre{0, 0, 460, 2 * half}});
    ui::Build(card, {"TITLE", ui::Label{title, 28, ui::Bold, Ink}, ui::Centre{0, half - 40, 420, 50}});

    float y = half - 107;
    for (const std::string& choice : choices) {
        const auto row = ui::Build(
            card, {choice, ui::Press{"", choice, [choice] { Choose(choice); }, 24, Ink}, ui::Centre{0, y, 400, 56}});
        row->Get<ui::Image>()->color = Line;
        y -= Row;
    }
    const auto box = ui::Build(card, {"OTHER NAME", ui::Box{Line, ui::Touchable}, ui::Centre{-45, 97 - half, 310, 56}});
    const auto field = box->Add<ui::InputField>();
    const auto text = [&](const char* name, const std::string& value, Color color) {
        const ui::Label label{value, 24, false, color, Anchor::MiddleLeft};
        return ui::Build(box, {name, label, ui::Fill{14, 4, 14, 4}})->Get<ui::Text>();
    };
    field->placeholder = text("PLACEHOLDER", other.placeholder, Ink.WithAlpha(0.5f));
    field->text = text("TEXT", "", Ink);
    field->text->foreign = true;
    field->limit = other.limit;
    field->takes = other.takes;
    const auto choose = [field] { Choose(field->Value()); };
    field->Confirmed.Always(choose);
    const auto go = ui::Build(card, {"GO", ui::Press{"", "OK", choose, 24, White}, ui::Centre{160, 97 - half, 80, 56}});
    go->Get<ui::Image>()->color = Blue;
    const auto cancel = ui::Build(
        card, {"CANCEL", ui::Press{"", "Cancel", [] { Finish({}); }, 22, Blue}, ui::Centre{0, 35 - half, 200, 44}});
    cancel->Get<ui::Image>()->color = Clear;
}

} // namespace engine::platform
