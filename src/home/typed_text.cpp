#include "home/typed_text.h"

#include "Localization/language_selector.h"
#include "engine/core/time.h"
#include "engine/data/text.h"

using Language = VantrelGlobalLanguageSelectorV172;

namespace {

constexpr float FirstPause = 0.18f;

float PauseAfter(char32_t letter)
{
    const std::u32string_view ends = U"!.?", breaks = U",:;";
    return ends.find(letter) != ends.npos ? 0.19125f : breaks.find(letter) != breaks.npos ? 0.10125f : 0.03125f;
}

} // namespace

void TypedText::Say(const char* words)
{
    // Letters that are read from the right are joined, and come all at once.
    const bool isTyped = !Language::CurrentLanguageIsRtl();
    message = isTyped ? Language::LocalizeForExternalGui(words) : words;
    typed = 0;
    nextAt = engine::Time::Unscaled() + FirstPause;
    const auto text = Owner().Get<ui::Text>();
    text->foreign = isTyped;
    text->SetValue("");
}

void TypedText::Stop()
{
    message.clear();
    typed = 0;
}

void TypedText::Update()
{
    if (!IsSpeaking() || engine::Time::Unscaled() < nextAt) return;
    const auto text = Owner().Get<ui::Text>();
    size_t end = typed;
    nextAt = engine::Time::Unscaled() + PauseAfter(engine::NextCharacter(message, end));
    typed = text->foreign ? end : message.size();
    text->SetValue(message.substr(0, typed));
}
