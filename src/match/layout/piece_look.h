#pragma once

#include "match/core/match_types.h"

#include <string>

// What an author shows on a piece in place of the game's own picture or text, or that he hides it. The game may set its
// own at any time; this comes after it.
class PieceLook final : public engine::Component {
public:
    static constexpr int Order = 32001; // after all that dresses pieces
    void LateUpdate() override;

    // Pictures as `UnifiedLayout::LoadSpriteFromSavedPath` reads them. Nothing stands for the game's own.
    struct Wanted {
        std::string picture, pressedPicture, text;
        float textSize = 0;
        bool operator==(const Wanted&) const = default;
    };
    static Wanted Of(const Object& piece);
    static void Show(Object& piece, const Wanted& wanted);
    // Names and amounts: what an author wrote in their place would soon be wrong.
    static bool IsWrittenByGame(const Object& piece);
    static bool IsOfTheDay(const Object& piece, const std::string& text); // it would be such a name or amount there

    // Of a piece on a canvas. A hidden one takes no touch either.
    struct Fading {
        float opacity = 1;
        bool isHidden = false;
    };
    static Fading FadingOf(const Object& piece);
    static void Fade(Object& piece, const Fading& to);

private:
    void Change(const Wanted& to);
    void ShowPicture();
    bool IsHeldDown();
    Wanted wanted;
    Ref<Sprite> picture, pressed, own;
    int finger = -1; // that came down on the piece
    Fading fading;
    bool tookTouches = true; // before it was hidden
    std::string ownText;
    float ownSize = 0;
    int ownLeastSize = 0; // to which the text may shrink
};

// Where a piece is seen, and what it shows, wherever it stands: in the world or on a canvas. Null where it has none.
Rect ScreenBoxOf(const Object& piece);
Ref<Sprite>* PictureOn(const Object& piece);
std::string TextOn(const Object& piece);
bool HasText(const Object& piece);
void SetTextOn(Object& piece, const std::string& text);
float TextSizeOn(const Object& piece); // 0 without a text
void SetTextSizeOn(Object& piece, float size);
