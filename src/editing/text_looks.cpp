/*
 * Adds two switchable looks for the texts on screen: one gives a whole text the face of its
 * script, the other makes texts bold. Both remember what they changed, so that switching back
 * restores just those texts. The font look lives in a component that sweeps again and again and
 * restores the fonts when it is destroyed; the bold look is a single pass with a static list.
 */
#include "editing/text_looks.h"

#include "editing/choices.h"
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/ui/widgets.h"
#include "languages/fallback_fonts.h"

#include <algorithm>

using engine::Ref;
using Fonts = VRXUniversalFontsV1;

namespace {

// The game borrows single letters from other faces, so that a text may mix two. Here a whole text gets the other face,
// and its own again when it is in English.
class VRXUniversalFontsSweeperV1 final : public engine::Component {
public:
    void Update() override
    {
        // Twice a second is enough to catch new or changed words, and unscaled time keeps the
        // sweep independent of the game's time scale.
        if (engine::Time::Unscaled() < nextSweep) return;
        nextSweep = engine::Time::Unscaled() + 0.5f;
        // Texts that no longer exist are forgotten, or the list would grow with each screen that
        // closes.
        std::erase_if(changed, [](const Changed& text) { return !text.text; });
        for (const auto& text : engine::FindAll<ui::Text>()) Sweep(text);
    }
    void OnDestroy() override
    {
        for (const Changed& text : changed)
            if (text.text) text.text->font = text.own;
    }

private:
    struct Changed {
        Ref<ui::Text> text;
        Ref<engine::Font> own;
    };
    void Sweep(const Ref<ui::Text>& text)
    {
        const auto known = std::ranges::find(changed, text, &Changed::text);
        if (const auto font = Fonts::FontFor(Fonts::KindFor(text->Shown()))) {
            // The own font is noted only at the first change. On a later sweep the text already
            // wears the other face, which would then be taken for its own.
            if (known == changed.end()) changed.push_back({text, text->font});
            text->font = font;
        } else if (known != changed.end()) {
            // The words no longer call for another face, so the text gets its font back and is
            // forgotten; a later change notes it afresh.
            text->font = known->own;
            changed.erase(known);
        }
    }

    std::vector<Changed> changed;
    float nextSweep = 0;
};

class VRXGlobalAllTextBoldToolsV1 {
public:
    // How many texts are not bold yet. They are from now on, but in a dry run.
    static int MakeBold(bool dryRun) { return MakeBold<ui::Text>(dryRun) + MakeBold<engine::WorldText>(dryRun); }
    static void TakeBack()
    {
        // Only texts that MakeBold changed are listed, so those drawn bold from the start stay
        // bold. An entry whose pointer is null fails both casts and is skipped.
        for (const Ref<engine::Component>& text : made) {
            if (const auto onCanvas = dynamic_cast<ui::Text*>(text.Get())) onCanvas->bold = false;
            if (const auto inWorld = dynamic_cast<engine::WorldText*>(text.Get())) inWorld->bold = false;
        }
        made.clear();
    }

private:
    template <class Text>
    static int MakeBold(bool dryRun)
    {
        int count = 0;
        for (const auto& text : engine::FindAll<Text>(true)) {
            if (text->bold) continue;
            ++count;
            if (dryRun) continue;
            text->bold = true;
            made.push_back(text);
        }
        return count;
    }
    static inline std::vector<Ref<engine::Component>> made;
};

void ShowWholeFonts(int value)
{
    static Ref<engine::Object> sweeper;
    // The old sweeper goes first, whichever value comes: its OnDestroy gives the fonts back, and
    // two sweepers would each keep their own idea of a text's font.
    if (sweeper) engine::Destroy(sweeper);
    sweeper = nullptr;
    Fonts::ForceInEditorForTesting = value == 1;
    if (value == 0) return;
    sweeper = engine::Object::Create("VRX Universal Fonts V1");
    sweeper->KeepAcrossLoads();
    sweeper->Add<VRXUniversalFontsSweeperV1>();
}

} // namespace

void AddTextLooks()
{
    using Bold = VRXGlobalAllTextBoldToolsV1;
    Choices::Looks().Add({.text = "Other scripts",
                          .arabic = "خطوط اللغات",
                          .values = {"by letter", "whole texts"},
                          .set = ShowWholeFonts});
    // Counting takes the bold back as well, so the number shown covers the texts as they were
    // drawn.
    Choices::Looks().Add({.text = "Texts",
                          .arabic = "النصوص",
                          .values = {"as drawn", "count", "all bold"},
                          .set = [](int value) { value == 2 ? void(Bold::MakeBold(false)) : Bold::TakeBack(); },
                          .show =
                              [](const gui::Rect& row, int) {
                                  // A dry run changes nothing, so the count can be made anew
                                  // whenever the row is drawn. Under "all bold" it shows the texts
                                  // that have come since.
                                  const std::string count = std::to_string(Bold::MakeBold(true));
                                  gui::PlainLabel(row, count + " texts here are not bold", 17, -1, gui::tone::Faint);
                              },
                          .showHeight = 26});
}
