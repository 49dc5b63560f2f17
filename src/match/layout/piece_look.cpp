/*
 * Puts an author's picture, text, text size or hiding over what the game shows, and can give the
 * game's own back. Show and Fade store the wish in a PieceLook on the piece, and LateUpdate lays
 * it over again each frame. Whatever the game has set in the meantime is remembered first as the
 * piece's own picture or text. The free functions hide whether a piece stands on a canvas or in
 * the world.
 */
#include "match/layout/piece_look.h"

#include "engine/graphics/camera.h"
#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "engine/ui/painter.h"
#include "engine/ui/widgets.h"
#include "match/layout/editor_flags.h"
#include "match/layout/unified_layout.h"

#include <cmath>

using engine::Input;
using engine::TouchPhase;
using engine::WorldText;

Rect ScreenBoxOf(const Object& piece)
{
    if (piece.transform.IsRect()) return ui::ScreenBox(piece);
    const auto renderer = piece.Get<engine::Renderer>();
    const auto camera = engine::Camera::Main();
    if (!renderer || !camera) return {};
    // Only the lowest and highest corners of the bounds are projected, and the box is spanned
    // between them.
    const Vec2 low(camera->WorldToScreen(renderer->Bounds().Min())),
        high(camera->WorldToScreen(renderer->Bounds().Max()));
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Ref<Sprite>* PictureOn(const Object& piece)
{
    // The pointer leads into the component, so a caller can replace the picture through it, but
    // must not keep it longer than the component lives.
    if (const auto picture = piece.Get<SpriteRenderer>()) return &picture->sprite;
    const auto image = piece.Get<ui::Image>();
    return image ? &image->sprite : nullptr;
}

bool HasText(const Object& piece) { return piece.Get<ui::Text>() || piece.Get<WorldText>(); }

std::string TextOn(const Object& piece)
{
    if (const auto text = piece.Get<ui::Text>()) return text->Value();
    const auto text = piece.Get<WorldText>();
    return text ? text->Text() : "";
}

void SetTextOn(Object& piece, const std::string& text)
{
    if (const auto label = piece.Get<ui::Text>()) label->SetValue(text);
    if (const auto label = piece.Get<WorldText>()) label->SetText(text);
}

// Of a label that shrinks to its room, the size that it has where there is enough.
static int& LettersOf(ui::Text& label) { return label.bestFit ? label.bestFitMax : label.fontSize; }

float TextSizeOn(const Object& piece)
{
    if (const auto text = piece.Get<ui::Text>()) return float(LettersOf(*text));
    const auto text = piece.Get<WorldText>();
    return text ? text->characterSize : 0;
}

void SetTextSizeOn(Object& piece, float size)
{
    if (const auto text = piece.Get<ui::Text>()) {
        LettersOf(*text) = std::max(int(std::lround(size)), 1);
        // The least size may not exceed the greatest: with a least of 14 and a new size of 10,
        // both become 10. It doesn't rise again by itself, which is why Change puts the remembered
        // one back.
        text->bestFitMin = std::min(text->bestFitMin, text->bestFitMax);
    }
    if (const auto text = piece.Get<WorldText>()) text->characterSize = size;
}

PieceLook::Wanted PieceLook::Of(const Object& piece)
{
    const auto look = piece.Get<PieceLook>();
    return look ? look->wanted : Wanted{};
}

void PieceLook::Show(Object& piece, const Wanted& wanted)
{
    // An unchanged wish ends here, so a piece for which nothing is wanted never gets a component.
    if (Of(piece) != wanted) piece.GetOrAdd<PieceLook>()->Change(wanted);
}

PieceLook::Fading PieceLook::FadingOf(const Object& piece)
{
    const auto look = piece.Get<PieceLook>();
    // While hidden, the group's alpha is forced to 0, so the real opacity is known only from what
    // was stored.
    if (look && look->fading.isHidden) return look->fading;
    const auto group = piece.Get<ui::CanvasGroup>();
    return {group ? group->alpha : 1};
}

void PieceLook::Fade(Object& piece, const Fading& to)
{
    const auto look = piece.GetOrAdd<PieceLook>();
    const auto group = piece.GetOrAdd<ui::CanvasGroup>();
    // While the piece is hidden, blocksTouches is false by our own doing. It has to be put back
    // before the next line remembers it, or hiding twice would leave the piece deaf to touches for
    // good.
    if (look->fading.isHidden) group->blocksTouches = look->tookTouches;
    look->tookTouches = group->blocksTouches;
    look->fading = to;
    group->alpha = to.opacity;
    look->LateUpdate();
}

bool PieceLook::IsWrittenByGame(const Object& piece)
{
    // Judges the game's text, not the author's that covers it. A wanted text can only come from a
    // PieceLook, so the second lookup finds one.
    return IsOfTheDay(piece, Of(piece).text.empty() ? TextOn(piece) : piece.Get<PieceLook>()->ownText);
}

bool PieceLook::IsOfTheDay(const Object& piece, const std::string& text)
{
    const auto label = piece.Get<ui::Text>();
    const auto inWorld = piece.Get<WorldText>();
    // Besides text marked as foreign, a single digit is enough: "Level 7" counts, "PLAY" does not.
    return (label && label->foreign) || (inWorld && inWorld->foreign) ||
           text.find_first_of("0123456789") != std::string::npos;
}

void PieceLook::Change(const Wanted& to)
{
    // First everything goes back to the game's own, and only then are the own values read anew
    // below. The other way round, the previous wish would be remembered as the game's.
    if (Ref<Sprite>* shown = PictureOn(Owner()); shown && own) *shown = own;
    if (!wanted.text.empty()) SetTextOn(Owner(), ownText);
    const auto label = Owner().Get<ui::Text>();
    if (wanted.textSize > 0) {
        SetTextSizeOn(Owner(), ownSize);
        if (label) label->bestFitMin = ownLeastSize;
    }
    own = {};
    wanted = to;
    picture = UnifiedLayout::LoadSpriteFromSavedPath(wanted.picture);
    pressed = UnifiedLayout::LoadSpriteFromSavedPath(wanted.pressedPicture);
    ownText = TextOn(Owner());
    ownSize = TextSizeOn(Owner());
    if (label) ownLeastSize = label->bestFitMin;
    if (const auto button = Owner().Get<ui::Button>(); button && pressed) {
        button->transition = ui::Button::Transition::Swap;
        button->pressedSprite = pressed;
    }
    // Applies the new wish at once instead of at the frame's end.
    LateUpdate();
}

bool PieceLook::IsHeldDown()
{
    if (!pressed || RuntimeDesignEditor::IsEditing) return false;
    // Only a touch that begins on the piece holds it down; sliding off afterwards doesn't release
    // it, lifting the finger does.
    for (const engine::Touch& touch : Input::Touches())
        if (touch.phase == TouchPhase::Began && ScreenBoxOf(Owner()).Contains(touch.position)) finger = touch.id;
    const engine::Touch* touch = Input::FindTouch(finger);
    if (!touch || touch->phase == TouchPhase::Ended || touch->phase == TouchPhase::Cancelled) finger = -1;
    return finger >= 0;
}

void PieceLook::ShowPicture()
{
    Ref<Sprite>* shown = PictureOn(Owner());
    if (!shown || (!picture && !pressed)) return;
    const bool isOurs = *shown == picture || *shown == pressed;
    // A picture that is neither of ours was set by the game, so it is kept to be shown again
    // later.
    if (!isOurs) own = *shown;
    if (!Owner().Get<ui::Button>())
        *shown = IsHeldDown() ? pressed : picture ? picture : own;
    else if (!isOurs && picture) // a button shows by itself that it is pressed
        *shown = picture;
}

void PieceLook::LateUpdate()
{
    if (fading.isHidden) {
        const auto group = Owner().Get<ui::CanvasGroup>();
        // The group needs no test here, since Fade adds it before isHidden can become true.
        group->alpha = 0;
        group->blocksTouches = false;
    }
    ShowPicture();
    if (!HasText(Owner())) return;
    // A text other than the wanted one means the game has written since the last frame. It is kept
    // as the new own text before it is covered.
    if (!wanted.text.empty() && TextOn(Owner()) != wanted.text) {
        ownText = TextOn(Owner());
        SetTextOn(Owner(), wanted.text);
    }
    if (wanted.textSize > 0) SetTextSizeOn(Owner(), wanted.textSize);
}
