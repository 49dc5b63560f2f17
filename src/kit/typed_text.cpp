#include "kit/typed_text.h"

#include "engine/core/time.h"
#include "engine/data/text.h"
#include "languages/language_selector.h"

#include <algorithm>

using Language = VantrelGlobalLanguageSelectorV172;

namespace {

// A sentence's end takes longer than a letter, and a comma a little.
float Breath(char32_t letter)
{
    const std::u32string_view ends = U"!.?؟", breaks = U",:;،؛";
    return ends.find(letter) != ends.npos ? 0.16f : breaks.find(letter) != breaks.npos ? 0.07f : 0;
}

} // namespace

void TypedText::Say(const char* words, const Pace& pace)
{
    message = Language::LocalizeForExternalGui(words);
    typed = 0;
    letterSeconds = 1 / std::max(pace.lettersPerSecond, 1.0f);
    nextAt = engine::Time::Unscaled() + pace.firstPause;
    const auto text = Owner().Get<ui::Text>();
    text->foreign = true; // it is translated already, and joined where letters are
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
    nextAt = engine::Time::Unscaled() + letterSeconds + Breath(engine::NextCharacter(message, typed));
    Owner().Get<ui::Text>()->SetValue(message.substr(0, typed));
}
