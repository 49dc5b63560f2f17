#include "tournaments/league/welcome.h"

#include "kit/typed_text.h"
#include "kit/window.h"
#include "languages/language_selector.h"

namespace {

constexpr const char* Message = "Welcome to our Weekly League!\nGood luck — everyone here\nplays hard.";
constexpr float Largest = 42, Smallest = 24, Widest = 590;
constexpr engine::Vec2 Margin{40, 28};

} // namespace

void WeeklyWelcome::Awake()
{
    const engine::Ref<engine::Object> place(&Owner());
    bubble = kit::Board(place, "Source welcome panel", {0, 0, 540, 222}, engine::White.WithAlpha(0.94f));
    ui::Put(*bubble, ui::TopLeft{0, 0, 540, 222});
    text = ui::Build(place, {"Weekly typewriter welcome",
                             ui::Label{"", Largest, ui::Bold, engine::Color::Hex(0x34352d), engine::Anchor::UpperLeft},
                             ui::TopLeft{0, 0, Widest, 222}})
               ->Get<ui::Text>();
    text->wraps = false;
    text->overflowsDown = true;
    typing = text->Owner().Add<TypedText>();
}

void WeeklyWelcome::OnEnable()
{
    spoken = VantrelGlobalLanguageSelectorV172::CurrentLanguageCode();
    typing->Say(Message);
    text->SetValue(typing->Message());
    for (text->fontSize = int(Largest); text->fontSize > Smallest && text->PreferredWidth() > Widest - Margin.x;)
        --text->fontSize;
    width = text->PreferredWidth();
    text->SetValue("");
    Fit();
}

// The panel grows the way one reads, and no letter moves that is written.
void WeeklyWelcome::Fit()
{
    shown = typing->Typed();
    bubble->SetActive(shown > 0);
    if (shown == 0) return;
    ui::Put(text->Owner(), ui::TopLeft{0, 0, 2 * Widest, 0}); // or a longer line would count as two
    const engine::Vec2 size(text->PreferredWidth(), text->PreferredHeight());
    const float left = VantrelGlobalLanguageSelectorV172::CurrentLanguageIsRtl() ? width - size.x : 0;
    ui::Put(text->Owner(), ui::TopLeft{left + Margin.x / 2, Margin.y / 2, size.x + 2, size.y});
    ui::Put(*bubble, ui::TopLeft{left, 0, size.x + Margin.x, size.y + Margin.y});
}

void WeeklyWelcome::LateUpdate()
{
    if (spoken != VantrelGlobalLanguageSelectorV172::CurrentLanguageCode()) OnEnable();
    if (typing->Typed() != shown) Fit();
}
