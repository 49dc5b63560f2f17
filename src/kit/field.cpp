#include "kit/field.h"

namespace kit {

ui::Made Field(FieldLook look)
{
    return {[look = std::move(look)](engine::Object& object) {
        Wear(object, look.ground);
        const auto made =
            ui::Build(&object, {{"PLACEHOLDER", look.hint, look.inside}, {"TEXT", look.text, look.inside}});
        const auto field = object.Add<ui::InputField>();
        field->placeholder = made[0]->Get<ui::Text>();
        field->text = made[1]->Get<ui::Text>();
        field->limit = look.limit;
    }};
}

} // namespace kit
