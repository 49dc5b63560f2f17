#include "tournaments/league/welcome.h"

#include "Localization/language_selector.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "tournaments/cups/kit.h"

using Language = VantrelGlobalLanguageSelectorV172;

namespace {

constexpr const char* Message = "Welcome to our Weekly League!\nGood luck — everyone here\nplays hard.";
constexpr float Largest = 37, Smallest = 24, Widest = 540;
constexpr engine::Vec2 Margin{24, 18};

float PauseAfter(char32_t letter)
{
    const std::u32string_view ends = U"!.?", breaks = U",:;";
    return ends.find(letter) != ends.npos ? 0.19125f : breaks.find(letter) != breaks.npos ? 0.10125f : 0.03125f;
}

} // namespace

void WeeklyWelcome::Awake()
{
    const engine::Ref<engine::Object> place(&Owner());
    bubble =
        cups::AddPanel(place, "Source welcome panel", {0, 0, 540, 222}, {18, {{0, engine::White.WithAlpha(0.94f)}}});
    text = ui::Build(place, {"Weekly typewriter welcome",
                             ui::Label{"", Largest, ui::Bold, engine::Color::Hex(0x34352d), engine::Anchor::UpperLeft},
                             ui::TopLeft{0, 0, Widest, 222}})
               ->Get<ui::Text>();
    text->wraps = false;
    text->overflowsDown = true;
}

void WeeklyWelcome::OnEnable()
{
    // Letters that are read from the right are joined, and come all at once.
    const bool isTyped = !Language::CurrentLanguageIsRtl();
    message = isTyped ? Language::LocalizeForExternalGui(Message) : Message;
    text->foreign = isTyped;
    text->SetValue(message);
    for (text->fontSize = int(Largest); text->fontSize > Smallest && text->PreferredWidth() > Widest - Margin.x;)
        --text->fontSize;
    Show(0);
    nextAt = engine::Time::Unscaled() + 0.18f;
}

void WeeklyWelcome::Show(size_t end)
{
    typed = end;
    text->SetValue(message.substr(0, end));
    bubble->SetActive(end > 0);
    if (end == 0) return;
    ui::Put(text->Owner(), ui::TopLeft{0, 0, 2 * Widest, 0}); // or a longer line would count as two
    const engine::Vec2 size(text->PreferredWidth(), text->PreferredHeight());
    ui::Put(text->Owner(), ui::TopLeft{Margin.x / 2, Margin.y / 2, size.x + 2, size.y});
    bubble->transform.SetSizeDelta(size + Margin);
}

void WeeklyWelcome::Update()
{
    if (typed >= message.size() || engine::Time::Unscaled() < nextAt) return;
    size_t end = typed;
    nextAt = engine::Time::Unscaled() + PauseAfter(engine::NextCharacter(message, end));
    Show(text->foreign ? end : message.size());
}
