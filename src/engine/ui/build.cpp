#include "engine/ui/build.h"

#include "engine/storage/assets.h"

namespace ui {

namespace {

template <class... Calls>
struct Each : Calls... {
    using Calls::operator()...;
};

Ref<Text> AddText(Object& object, const Label& label)
{
    const auto text = object.Add<Text>();
    text->font = label.font;
    text->fontSize = int(std::lround(label.size));
    text->bold = label.bold;
    text->color = label.color;
    text->alignment = label.alignment;
    text->overflowsDown = true;
    text->isTarget = false;
    text->SetValue(label.text);
    if (label.fitFrom > 0) {
        text->bestFit = true;
        text->bestFitMin = label.fitFrom;
        text->bestFitMax = int(label.size);
    }
    return text;
}

Ref<Image> AddImage(Object& object, const Picture& picture)
{
    const auto image = object.Add<Image>();
    image->sprite = engine::Assets::Sprite(picture.path);
    image->color = image->sprite ? picture.tint : engine::Clear; // a missing picture is no white box
    image->keepAspect = picture.keepAspect;
    image->isTarget = picture.isTarget;
    image->type = picture.type;
    return image;
}

} // namespace

Picture Fitted(std::string path, const Color& tint)
{
    return {.path = std::move(path), .tint = tint, .keepAspect = true};
}
Picture Sliced(std::string path, const Color& tint)
{
    return {.path = std::move(path), .tint = tint, .type = Image::Type::Sliced};
}

Label Label::ShrinksTo(int least) const
{
    Label label = *this;
    label.fitFrom = least;
    return label;
}

void Put(Object& object, const Place& place)
{
    engine::Transform& t = object.transform;
    t.MakeRect();
    std::visit(Each{[&](const Centre& p) {
                        t.SetAnchors({0.5f, 0.5f});
                        t.SetPivot({0.5f, 0.5f});
                        t.SetSizeDelta({p.w, p.h});
                        t.SetAnchoredPosition({p.x, p.y});
                    },
                    [&](const TopLeft& p) {
                        t.SetAnchors({0, 1});
                        t.SetPivot({0, 1});
                        t.SetSizeDelta({p.w, p.h});
                        t.SetAnchoredPosition({p.x, -p.y});
                    },
                    [&](const Fill& p) {
                        t.SetAnchors({0, 0}, {1, 1});
                        t.SetOffsets({p.left, p.bottom}, {-p.right, -p.top});
                    },
                    [&](const Between& p) {
                        t.SetAnchors(p.min, p.max);
                        t.SetOffsets({0, 0}, {0, 0});
                    },
                    [&](const Exactly& p) {
                        t.SetAnchors(p.anchorMin, p.anchorMax);
                        t.SetPivot(p.pivot);
                        t.SetSizeDelta(p.size);
                        t.SetAnchoredPosition(p.position);
                    }},
               place);
}

Ref<Object> Build(Ref<Object> parent, const Piece& piece)
{
    const auto object = Object::CreateRect(piece.name, parent);
    Put(*object, piece.place);
    std::visit(Each{[](const Empty&) {},
                    [&](const Box& box) {
                        const auto image = object->Add<Image>();
                        image->color = box.color;
                        image->isTarget = box.isTarget;
                    },
                    [&](const Picture& picture) { AddImage(*object, picture); },
                    [&](const Label& label) { AddText(*object, label); },
                    [&](const Press& press) {
                        const auto image = AddImage(*object, Sliced(press.picture));
                        image->isTarget = true;
                        const auto button = object->Add<Button>();
                        button->graphic = image;
                        if (press.click) button->OnClick(press.click);
                        if (!press.text.empty()) {
                            const auto caption = Object::CreateRect("TEXT", object);
                            Put(*caption, Fill{});
                            AddText(*caption, {press.text, press.size, Bold, press.textColor});
                        }
                    },
                    [&](const Made& made) { made.make(*object); }},
               piece.content);
    Build(object, piece.children);
    return object;
}

std::vector<Ref<Object>> Build(Ref<Object> parent, const std::vector<Piece>& pieces)
{
    std::vector<Ref<Object>> made;
    for (const Piece& piece : pieces) made.push_back(Build(parent, piece));
    return made;
}

} // namespace ui
