/*
 * Binds function keys to editors for six screen layouts, all built from one class on top of
 * ScreenEditing. A key applies only while ScreenEditing finds the layout of its store, and opening
 * it creates a new object that holds the editor. On the top players' layout the same editor also
 * handles the settings gear: its place and size travel as one Vec3 through Values and GiveValues,
 * while the gear's own component writes them to the preferences.
 */
#include "author/home/screen_editors.h"

#include "author/home/settings_button.h"
#include "editing/keys.h"
#include "editing/screen_editing.h"
#include "engine/core/math_records.h"
#include "engine/data/text.h"

using engine::Key;
using engine::Object;
using engine::Ref;

namespace {

// What the screen moves by itself, such as the rooms of the tour, stays its own.
class ScreenEditor final : public ScreenEditing {
public:
    ScreenEditor(Words title, ScreenLayout& layout, std::vector<const char*> quick)
        : ScreenEditing(std::move(title), layout), quick(std::move(quick))
    {
    }

protected:
    std::vector<LayoutElement> Elements() override
    {
        auto all = ScreenEditing::Elements();
        // The slash ties the second test to the start of a name within the path, so a room is
        // dropped at any depth together with what lies below it, while a name like "MY DESK ROOM"
        // stays.
        std::erase_if(all, [](const LayoutElement& element) {
            return element.key.starts_with("DESK ROOM") || element.key.find("/DESK ROOM") != std::string::npos;
        });
        return all;
    }

    // The texts of the strip are what is looked for most.
    void DrawList(Column& column) override
    {
        // Two words make a row, so six words give i = 0, 2, 4, and a last word without a partner
        // would get no button. The pressed index counts within the row: the right button at i = 2
        // selects quick[3].
        for (size_t i = 0; i + 1 < quick.size(); i += 2)
            if (const int pressed = column.Buttons({{quick[i], ""}, {quick[i + 1], ""}}); pressed >= 0)
                SelectText(quick[i + size_t(pressed)]);
        ScreenEditing::DrawList(column);
    }

    bool KeepWork() override
    {
        const auto gear = Gear();
        // The mark is cleared even if the gear has gone. A gear that wasn't moved here isn't
        // written to the preferences.
        if (std::exchange(isGearMoved, false) && gear) gear->F11Save();
        return ScreenEditing::KeepWork();
    }

    std::string Values() const override
    {
        const auto gear = Gear();
        if (!gear) return {};
        const LocalPose now = LocalPose::Of(gear->Owner());
        // The scale rides along as z: a gear at 500, 300 with scale 1.2 becomes (500, 300, 1.2).
        return engine::ToJson(engine::Vec3(engine::Vec2(now.position), now.scale.x));
    }
    void GiveValues(const std::string& values) override
    {
        const auto before = engine::FromJson<engine::Vec3>(values);
        // Going through MoveGear marks the gear as moved, so KeepWork saves a value given back
        // here like one set by a slider.
        if (before && Gear()) MoveGear(engine::Vec2(*before), before->z);
    }

    void DrawProperties(Column& column) override
    {
        ScreenEditing::DrawProperties(column);
        if (Gear()) DrawHomeSettings(column);
    }

private:
    // The gear stands on the home behind the ranking, which has no editor of its own on a phone.
    Ref<PoolHomeSettingsButtonDragV1044> Gear() const
    {
        // Null on every other layout, so callers test it before use. MoveGear relies on that test
        // having been made.
        const bool isHere = layout && layout->store == ScreenLayout::TopPlayers;
        return isHere ? engine::FindFirst<PoolHomeSettingsButtonDragV1044>() : Ref<PoolHomeSettingsButtonDragV1044>{};
    }
    void MoveGear(engine::Vec2 to, float scale)
    {
        Gear()->TakeInHand();
        LocalPose pose = LocalPose::Of(Gear()->Owner());
        pose.position = engine::Vec3(to, pose.position.z);
        // One number sets both x and y, so a gear that was stretched becomes even here. The depths
        // of place and scale stay as they were.
        pose.scale = {scale, scale, pose.scale.z};
        pose.Give(Gear()->Owner());
        isGearMoved = true;
    }
    void DrawHomeSettings(Column& column)
    {
        const auto gear = Gear();
        // Read anew at each drawing, so the sliders follow moves made elsewhere.
        pose = LocalPose::Of(gear->Owner());
        column.Heading({"Settings button", "زر الإعدادات"});
        bool isMoved = column.Value({"Across X", "أفقي"}, pose.position.x, {-640, 640, 0, 1});
        // With |= each slider is drawn even after an earlier one has changed; a short-circuiting
        // || would skip the rest.
        isMoved |= column.Value({"Up Y", "رأسي"}, pose.position.y, {-384, 384, 0, 1});
        isMoved |= column.Value({"Size", "الحجم"}, pose.scale.x, {0.1f, 5, 1, 0.05f});
        if (isMoved) MoveGear(engine::Vec2(pose.position), pose.scale.x);
        switch (column.Buttons({{"Save", "حفظ"}, {"Load", "تحميل"}, {"Default", "افتراضي"}})) {
        case 0:
            return gear->F11Save();
        case 1:
            return gear->F11ReloadSaved();
        case 2:
            // F11ResetDefault saves by itself, which leaves KeepWork nothing to write for the
            // gear.
            isGearMoved = false;
            return gear->F11ResetDefault();
        }
    }

    void SelectText(const std::string& words)
    {
        Collect(); // pages come and go
        // The first piece with these words that is active on the page wins; hidden ones are passed
        // over.
        for (const ScreenLayout::Piece& piece : layout->Pieces())
            if (engine::EqualIgnoringCase(TextOn(*piece.object), words) && piece.object->IsActiveInHierarchy())
                return Select(piece.key);
        Say({"Not on this page: " + words, "لم يتم العثور على النص"}, Kind::Refused);
    }

    const std::vector<const char*> quick;
    bool isGearMoved = false;
    LocalPose pose; // the gear's: a slider knows its value by the address
};

void Add(Key key, int front, Words title, const LayoutStore& store, std::vector<const char*> quick = {})
{
    // The closures outlive this call, so they hold copies, also of the store that came as a
    // reference. open dereferences what isHere has found, and so counts on isHere being true.
    AuthorKeys::Add(
        {.key = key,
         .name = engine::ToLower(title.english),
         .isHere = [=] { return bool(ScreenEditing::Find(store)); },
         .open = [=]() -> Ref<engine::Component> {
             return Object::Create("SCREEN EDITOR")->Add<ScreenEditor>(title, *ScreenEditing::Find(store), quick);
         },
         .front = front});
}

} // namespace

void AddScreenEditors()
{
    Add(Key::F2, 0, {"Home design", "محرر الصفحة الرئيسية"}, ScreenLayout::Home,
        {"PLAY", "Play with friend", "Shop", "Get FREE Coins", "Invite", "Slots"});
    Add(Key::F3, 1, {"League page", "صفحة الدوري"}, ScreenLayout::League);
    Add(Key::F8, 1, {"My Profile", "محرر الملف الشخصي"}, ScreenLayout::Profile);
    Add(Key::F11, 1, {"Top players", "أفضل اللاعبين"}, ScreenLayout::TopPlayers);
    Add(Key::F9, 1, {"Avatar page", "محرر صفحة الأفاتار"}, ScreenLayout::AvatarPage);
    Add(Key::F10, 2, {"Recharge window", "شاشة شحن العصا"}, ScreenLayout::Recharge);
}
