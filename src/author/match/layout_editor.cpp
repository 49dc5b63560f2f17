#include "author/match/layout_editor.h"

#include "GameRebuild/layout/layer_stack.h"
#include "GameRebuild/layout/unified_layout.h"
#include "author/tools/keys.h"
#include "author/tools/layout_editing.h"
#include "engine/data/text.h"
#include "engine/storage/files.h"
#include "engine/ui/canvas.h"
#include "engine/ui/widgets.h"

#include <algorithm>
#include <cmath>

namespace {

using Layout = VantrelGameplayLayoutControllerV26;

constexpr size_t LongestLabel = 32;

class LayoutEditor final : public LayoutEditing {
public:
    explicit LayoutEditor(Layout& layout)
        : LayoutEditing({"Layout editor", "محرر اللعبة"},
                        "VRX_V261_EDITOR_LOCK_MOBILE_L" + std::to_string(layout.level) + "_"),
          layout(&layout)
    {
        Layout::IsEditing = true;
    }
    ~LayoutEditor() override { Layout::IsEditing = false; }

protected:
    std::string Badge() const override { return "Level " + std::to_string(layout->level); }

    std::vector<LayoutElement> Elements() override
    {
        std::vector<LayoutElement> all;
        for (const Layout::Piece& piece : Layout::Pieces())
            all.push_back({piece.object, piece.key, {FriendlyName(piece.object->Name()), ""}, IconOf(*piece.object)});
        return all;
    }

    void Place(const LayoutElement& element, const LocalPose& pose) override
    {
        layout->places.Place(element.object, pose);
        layout->places.Apply();
    }
    LocalPose Built(const LayoutElement& element) const override { return layout->places.Built(*element.object); }

    bool HasLayers(const LayoutElement& element) const override
    {
        return bool(element.object->Get<engine::SpriteRenderer>());
    }
    void MoveLayer(const LayoutElement& element, Layer to) override
    {
        const auto picture = element.object->Get<engine::SpriteRenderer>();
        if (to == Layer::Up || to == Layer::Down)
            RuntimeEditorGlobalLayers::MoveOne(picture, to == Layer::Up ? 1 : -1, layout->level);
        else
            RuntimeEditorGlobalLayers::MoveExtreme(picture, to == Layer::Front, layout->level);
    }

    std::optional<ElementLook> LookOf(const LayoutElement& element) const override
    {
        if (const auto picture = element.object->Get<engine::SpriteRenderer>())
            return ElementLook{picture->color.a, picture->forcedOff, picture->flipX, picture->flipY};
        const auto group = element.object->Get<ui::CanvasGroup>();
        return ElementLook{.opacity = group ? group->alpha : 1, .isHidden = group && group->alpha == 0};
    }
    void Dress(const LayoutElement& element, const ElementLook& look) override
    {
        if (const auto picture = element.object->Get<engine::SpriteRenderer>()) {
            picture->color.a = look.opacity;
            picture->forcedOff = look.isHidden;
            picture->flipX = look.flipX;
            picture->flipY = look.flipY;
        } else {
            element.object->GetOrAdd<ui::CanvasGroup>()->alpha = look.isHidden ? 0 : look.opacity;
        }
    }

    void Fields(Column& column, const LayoutElement& element) override
    {
        if (!element.object->Get<engine::SpriteRenderer>()) return;
        column.Heading({"Picture", "الصورة"});
        const int pressed = column.Buttons({{"Mirror X", "عكس"}, {"Mirror Y", "عكس"}});
        if (pressed < 0) return;
        ElementLook look = *LookOf(element);
        bool& flip = pressed == 0 ? look.flipX : look.flipY;
        flip = !flip;
        Wear(look);
    }

    bool Write(const std::vector<LayoutElement>& changed) override
    {
        if (!layout) return false; // the match has gone
        UnifiedLayout::LayoutFile file = layout->file;
        for (const LayoutElement& element : changed) {
            auto state = std::ranges::find(file.elements, element.key, &UnifiedLayout::ElementState::key);
            if (state == file.elements.end())
                state = file.elements.insert(file.elements.end(), UnifiedLayout::ElementState{.key = element.key});
            Capture(element, *state);
        }
        if (!engine::Files::Write(UnifiedLayout::LayoutPath(layout->level),
                                  engine::ToJson(file, engine::JsonStyle::Indented)))
            return false;
        layout->file = std::move(file);
        return true;
    }

private:
    static tool::Icon IconOf(const Object& object)
    {
        return object.Get<ui::Text>() || object.Get<engine::WorldText>() ? tool::Icon::Text : tool::Icon::Picture;
    }
    static std::string FriendlyName(std::string name)
    {
        for (const std::string_view word : {"SOURCE ", "ORIGINAL ", "Original ", "LIVE "})
            for (size_t at; (at = name.find(word)) != name.npos;) name.erase(at, word.size());
        return std::string(engine::CutUtf16(name, LongestLabel));
    }

    void Capture(const LayoutElement& element, UnifiedLayout::ElementState& state) const
    {
        const LocalPose now = LocalPose::Of(*element.object), built = Built(element);
        state.x = now.position.x;
        state.y = now.position.y;
        state.builtX = built.position.x;
        state.builtY = built.position.y;
        state.sx = now.scale.x;
        state.sy = now.scale.y;
        state.rz = 2 * std::atan2(now.rotation.z, now.rotation.w) * engine::RadToDeg;
        const auto picture = element.object->Get<engine::SpriteRenderer>();
        if (!picture) return;
        state.flipX = picture->flipX;
        state.flipY = picture->flipY;
    }

    Ref<Layout> layout;
};

} // namespace

void AddLayoutEditor()
{
    AuthorKeys::Add({.key = engine::Key::F10, .name = "layout", .isHere = IsAtMatch, .open = [] {
                         const auto layout = engine::FindFirst<Layout>();
                         return layout ? Ref<engine::Component>(
                                             Object::Create("LAYOUT EDITOR")->Add<LayoutEditor>(*layout))
                                       : Ref<engine::Component>{};
                     }});
}
