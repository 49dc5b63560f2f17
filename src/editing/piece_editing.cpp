/*
 * Lets an author move, dress and label the pieces of a screen, add pictures of his own, and write
 * the result to the screen's layout file. Reading and changing go in pairs: LookOf and Dress for
 * looks, Built and Place for poses, which is what undo relies on. Game pieces are placed through
 * the overlay in target.places, added pictures directly on their objects. A picture pressed on the
 * shelf goes through TakePicture, which either adds a new one or dresses the chosen element. Once
 * target.keeper is gone, Place and Write do nothing and Saved finds nothing.
 */
#include "editing/piece_editing.h"

#include "editing/piece_names.h"
#include "engine/data/text.h"
#include "engine/graphics/screen.h"

#include <algorithm>
#include <cmath>

using engine::SpriteRenderer;

namespace {

// Sets the keys of added pictures apart from those of game pieces; AddPicture builds the same key
// to select its new element.
const std::string AddedKey = "added:";
constexpr Vec3 BesideOriginal{0.18f, -0.18f, 0};
constexpr float SmallestNew = 0.65f, LargestNew = 2; // world units across

} // namespace

PieceEditing::PieceEditing(Words title, std::string lockPrefix, Target target)
    : LayoutEditing(std::move(title), std::move(lockPrefix)), target(std::move(target))
{
}

// The game may have put its pieces back in this frame already. An author's hands begin where he has put them.
void PieceEditing::Update()
{
    if (target.keeper) target.places->Apply();
    LayoutEditing::Update();
}

std::vector<LayoutElement> PieceEditing::AddedElements() const
{
    std::vector<LayoutElement> all;
    if (target.added)
        for (const auto& image : target.added->Children()) all.push_back(NamedElement(image, AddedKey + image->Name()));
    return all;
}

// The game places its own pieces anew all the time, and added ones never.
void PieceEditing::Place(const LayoutElement& element, const LocalPose& pose)
{
    if (!target.keeper) return;
    if (IsAdded(element)) return pose.Give(*element.object);
    target.places->Place(element.object, pose);
    // Applied at once, so that whoever reads the pose next finds the new one without waiting for
    // Update.
    target.places->Apply();
}

LocalPose PieceEditing::Built(const LayoutElement& element) const
{
    // The overlay knows the built poses of the pieces it holds; for added pictures, and once the
    // keeper is gone, the base class answers.
    return IsAdded(element) || !target.keeper ? LayoutEditing::Built(element) : target.places->Built(*element.object);
}

std::optional<ElementLook> PieceEditing::LookOf(const LayoutElement& element) const
{
    // An added picture that is inactive counts as deleted. A game piece that is inactive doesn't,
    // since the game switches its own pieces. Without a SpriteRenderer there is nothing to mirror,
    // and the fading is read from the object instead.
    const PieceLook::Wanted other = PieceLook::Of(*element.object);
    if (const auto picture = element.object->Get<SpriteRenderer>())
        return ElementLook{.opacity = picture->color.a,
                           .isHidden = picture->forcedOff,
                           .flipX = picture->flipX,
                           .flipY = picture->flipY,
                           .other = other,
                           .isDeleted = IsAdded(element) && !element.object->IsActive()};
    const auto [opacity, isHidden] = PieceLook::FadingOf(*element.object);
    return ElementLook{.opacity = opacity, .isHidden = isHidden, .other = other};
}

void PieceEditing::Dress(const LayoutElement& element, const ElementLook& look)
{
    Object& object = *element.object;
    // Deleting switches the object off and keeps it, so a step back can switch it on again.
    if (IsAdded(element)) object.SetActive(!look.isDeleted);
    if (const auto picture = object.Get<SpriteRenderer>()) {
        picture->color.a = look.opacity;
        picture->forcedOff = look.isHidden;
        picture->flipX = look.flipX;
        picture->flipY = look.flipY;
    } else {
        PieceLook::Fade(object, {look.opacity, look.isHidden});
    }
    // On a game piece an empty picture has to reach Show as well: that is how a replaced picture
    // is taken off. For an added one, an empty path is passed over.
    if (!IsAdded(element) || !look.other.picture.empty()) PieceLook::Show(object, look.other);
}

// Points into the file's own list, so it holds only until that list changes. Null when the keeper
// has gone or the file has no entry for the key.
const UnifiedLayout::ElementState* PieceEditing::Saved(const LayoutElement& element) const
{
    if (!target.keeper) return nullptr;
    const auto& all = target.file->elements;
    const auto found = std::ranges::find(all, element.key, &UnifiedLayout::ElementState::key);
    return found == all.end() ? nullptr : &*found;
}

std::optional<ElementLook> PieceEditing::LookToday(const LayoutElement& element) const
{
    auto look = LookOf(element);
    if (!look || IsAdded(element)) return look;
    // What the file has set is taken out again, to get the look the game gives by itself. With a
    // saved alpha of 0.4 the present opacity comes from the file, so 1 is assumed; without one,
    // the present opacity is the game's and stays.
    look->other = {};
    const UnifiedLayout::ElementState* saved = Saved(element);
    if (!saved) return look;
    if (saved->alpha) look->opacity = 1;
    if (saved->visible) look->isHidden = false;
    if (saved->flipX) look->flipX = false;
    if (saved->flipY) look->flipY = false;
    return look;
}

bool PieceEditing::IsLockedInFile(const LayoutElement& element) const
{
    const UnifiedLayout::ElementState* saved = Saved(element);
    return saved && saved->locked.value_or(false);
}

bool PieceEditing::IsAsBuilt(const LayoutElement& element) const
{
    // A locked element never counts as built, even when it stands where it was: Write drops such
    // entries from the file, and the lock would go with them.
    return !IsLocked(element) && LocalPose::Of(*element.object) == Built(element) &&
           LookOf(element).value_or(ElementLook{}) == BuiltLook(element);
}

void PieceEditing::DrawMenuRows(Column& column)
{
    const int pressed = target.added ? column.Buttons({{"Picture", "صورة"}, {"New picture", "إضافة"}})
                                     : column.Buttons({{"Picture", "صورة"}});
    if (pressed < 0) return;
    // Buttons gives the index of the one pressed, or less than 0. The second exists only where
    // added pictures have a parent, which AddPicture needs.
    way = pressed == 0 ? OnElement : AsNew;
    panelsHidden = false;
    Say({"Now press a picture below", "اختار صورة من القائمة"});
}

void PieceEditing::Fields(Column& column, const LayoutElement& element)
{
    ElementLook look = *LookOf(element);
    if (element.object->Get<SpriteRenderer>()) {
        column.Heading({"Picture", "الصورة"});
        if (const int pressed = column.Buttons({{"Mirror X", "عكس"}, {"Mirror Y", "عكس"}}); pressed >= 0) {
            bool& flip = pressed == 0 ? look.flipX : look.flipY;
            flip = !flip;
            Wear(look);
        }
    }
    // Leaves at once, because DeleteAdded has also cleared the selection.
    if (IsAdded(element) && column.Button({"Delete", "حذف"})) return DeleteAdded();
    if (!IsAdded(element) && !look.other.picture.empty() &&
        column.Button({"The game's own picture", "الصورة الأصلية"})) {
        look.other.picture.clear();
        // Through WearPicture, not Wear, as the two pictures may differ in size.
        WearPicture(look);
    }
    if (!look.other.pressedPicture.empty() && column.Button({"No picture when pressed", "مسح صورة بعد الضغط"})) {
        look.other.pressedPicture.clear();
        Wear(look);
    }
}

void PieceEditing::TextFields(Column& column, const LayoutElement& element)
{
    if (!HasText(*element.object)) return;
    ElementLook look = *LookOf(element);
    column.Heading({"Text", "النص"});
    // Words are read from the object only when another element is chosen; read in each frame, they
    // would overwrite what is being typed.
    if (textOf != element.key) text = TextOn(*element.object);
    textOf = element.key;
    // Once an author has set words of his own, the field stays open even for text that the game
    // writes.
    if (look.other.text.empty() && PieceLook::IsWrittenByGame(*element.object)) {
        column.Text({"The game writes these words itself.", "اللعبة تكتب هذا النص بنفسها."});
    } else if (column.Field({"Words", "الكلام"}, text)) {
        look.other.text = text;
        Wear(look);
    }
    textSize = TextSizeOn(*element.object);
    const bool isInWorld = !element.object->transform.IsRect();
    // Text in the world is sized in fractions, 0.001 to 0.2, and text on a rect in whole steps
    // from 6 to 180.
    const Column::Range range =
        isInWorld ? Column::Range{0.001f, 0.2f, textSize, 0.002f} : Column::Range{6, 180, textSize, 1};
    if (!column.Value({"Text size", "حجم النص"}, textSize, range)) return;
    // The same copy of the look as above, so words typed in this frame are kept along with the
    // size.
    look.other.textSize = textSize;
    Wear(look);
}

// The shelf sets way to the index of the button pressed, so an override must list its ways in the
// order of the enum Way.
std::vector<Words> PieceEditing::ShelfWays() const { return {{"On the element", "على العنصر"}}; }

void PieceEditing::DrawShelf(const gui::Rect& place)
{
    const LayoutElement* element = Selected();
    const std::string shown = element ? PieceLook::Of(*element->object).picture : "";
    if (const std::string path = shelf.Draw(place, shown, ShelfWays(), way); !path.empty()) TakePicture(path);
}

void PieceEditing::TakePicture(const std::string& path)
{
    if (way == AsNew) {
        LocalPose middle;
        // In the middle of the camera's view, on the plane z = 0. This needs no chosen element, so
        // it comes before that check.
        if (const auto camera = engine::Camera::Main()) middle.position = Vec3(Vec2(camera->Pose().Position()), 0);
        return AddPicture(path, middle);
    }
    const LayoutElement* element = Selected();
    if (!element || !PictureOn(*element->object))
        return Say({"Choose an element with a picture first", "اختار عنصر صورة أولًا"}, Kind::Refused);
    ElementLook look = *LookOf(*element);
    (way == WhilePressed ? look.other.pressedPicture : look.other.picture) = path;
    // A picture for the pressed state leaves the visible sprite as it is, so WearPicture then
    // changes no scale.
    WearPicture(look);
}

// In the world a picture of more pixels would be larger.
void PieceEditing::WearPicture(const ElementLook& look)
{
    if (IsLocked(*Selected())) return;
    const LayoutElement element = *Selected();
    const auto picture = element.object->Get<SpriteRenderer>();
    // Reads the live sprite, once before and again after Wear. Without a sprite both are 1 by 1,
    // so nothing is rescaled.
    const auto size = [&] { return picture && picture->sprite ? picture->sprite->Size() : Vec2(1, 1); };
    const Vec2 before = size();
    Wear(look);
    if (size() == before) return;
    LocalPose pose = LocalPose::Of(*element.object);
    // The scale makes up for the new size: from a sprite 2 wide to one 4 wide it is halved, and
    // the piece covers the same room.
    pose.scale *= Vec3(before / size(), 1);
    Place(element, pose);
}

void PieceEditing::AddPicture(const std::string& path, const LocalPose& pose)
{
    std::string name = "Added ";
    const auto& root = target.added;
    int number = 1;
    while (root->Find(name + std::to_string(number))) ++number;
    UnifiedLayout::AddedImageState state{.id = name + std::to_string(number), .imagePath = path};
    const auto object = UnifiedLayout::AddImage(root, state);
    if (!object) return Say({"Could not load the picture", "تعذر تحميل الصورة"}, Kind::Refused);
    LocalPose place = pose;
    // A scale of 1 means that the caller has no size in mind. A sprite 5 wide gets 0.4 and so ends
    // 2 wide, one 0.5 wide gets 1.3 and ends 0.65 wide; between the limits it stays. The lower
    // bound on width avoids a division by zero.
    if (place.scale == Vec3(1, 1, 1)) {
        const float width = std::max(object->Get<SpriteRenderer>()->sprite->Size().x, 0.0001f);
        place.scale = Vec3(Vec2(std::clamp(width, SmallestNew, LargestNew) / width), 1);
    }
    place.Give(*object);
    ShowAdded();
    // The list must hold the new element before it can be selected by key, and Remember works on
    // the selected one.
    Collect();
    Select(AddedKey + object->Name());
    MarkChanged(*Selected());
    // While it is off, LookOf reports it as deleted, and that is the state Remember records.
    object->SetActive(false); // taking it back deletes it
    Remember();
    object->SetActive(true);
    Say({"Added: drag it to its place", "تمت إضافة صورة جديدة"});
}

void PieceEditing::AddCopy(const LayoutElement& element)
{
    const Ref<engine::Sprite>* shown = PictureOn(*element.object);
    // The path an author has given comes first; for the game's own picture the shelf is searched
    // by name.
    std::string path = PieceLook::Of(*element.object).picture;
    if (path.empty() && shown && *shown) path = shelf.PathOf(**shown);
    if (path.empty()) return Say({"This picture can't be copied", "لا يمكن نسخ هذه الصورة"}, Kind::Refused);
    const auto camera = engine::Camera::Main();
    const Rect box = BoxOf(element);
    LocalPose pose;
    pose.position =
        Vec3(Vec2(camera->ScreenToWorld(Vec3(box.Center(), -camera->Pose().Position().z))), 0) + BesideOriginal;
    // World units in one pixel of the screen. With a half height of 5 on 1000 pixels it is 0.01,
    // so a box 200 wide spans 2 units, and a sprite 4 wide needs a scale of 0.5 to match it.
    const float unit = 2 * camera->halfHeight / camera->PixelRect().h;
    const Vec2 size = (*shown)->Size();
    pose.scale = {box.w * unit / size.x, box.h * unit / size.y, 1};
    AddPicture(path, pose);
}

void PieceEditing::DeleteAdded()
{
    if (IsLocked(*Selected())) return;
    ElementLook look = *LookOf(*Selected());
    look.isDeleted = true;
    Wear(look);
    // After Wear, which still needs the element to be selected.
    Select("");
    Say({"Deleted; Ctrl Z brings it back", "تم حذف العنصر الذي أضفته"});
}

// Written out in full, unlike a game piece, because the file is all that an added picture is
// rebuilt from. The object must have a SpriteRenderer.
static UnifiedLayout::AddedImageState StateOfAdded(const Object& object)
{
    const LocalPose pose = LocalPose::Of(object);
    const auto picture = object.Get<SpriteRenderer>();
    const PieceLook::Wanted look = PieceLook::Of(object);
    return {.id = object.Name(),
            .imagePath = look.picture,
            .pressedImagePath = look.pressedPicture,
            .x = pose.position.x,
            .y = pose.position.y,
            .z = pose.position.z,
            .sx = pose.scale.x,
            .sy = pose.scale.y,
            .sz = pose.scale.z,
            .rz = pose.Turn(),
            .sortingOrder = picture->SortingOrder(),
            .sortingLayerId = picture->sortingLayer,
            .alpha = picture->color.a,
            .visible = !picture->forcedOff,
            .flipX = picture->flipX,
            .flipY = picture->flipY};
}

void PieceEditing::Capture(const LayoutElement& element, UnifiedLayout::ElementState& state) const
{
    // Both poses go into the file, the author's and the built one beside it.
    const LocalPose now = LocalPose::Of(*element.object), built = Built(element);
    state.x = now.position.x;
    state.y = now.position.y;
    state.builtX = built.position.x;
    state.builtY = built.position.y;
    state.sx = now.scale.x;
    state.sy = now.scale.y;
    state.builtSx = built.scale.x;
    state.builtSy = built.scale.y;
    state.rz = now.Turn();
    state.builtRz = built.Turn();
    state.times = {};
    const ElementLook look = LookOf(element).value_or(ElementLook{}), usual = BuiltLook(element);
    if (look.order != usual.order) state.siblingIndex = look.order;
    if (look.alignment != usual.alignment) state.textAlignment = look.alignment;
    // The game fades and switches pieces by itself: only what an author has changed is kept.
    if (state.alpha || look.opacity != usual.opacity) state.alpha = look.opacity;
    if (state.visible || look.isHidden) state.visible = !look.isHidden;
    state.imagePath = look.other.picture;
    state.pressedImagePath = look.other.pressedPicture;
    state.text = look.other.text;
    state.textSize = look.other.textSize;
    if (IsLocked(element) || state.locked) state.locked = IsLocked(element);
    if (!element.object->Get<SpriteRenderer>()) return;
    state.flipX = look.flipX;
    state.flipY = look.flipY;
}

bool PieceEditing::Write(const std::vector<LayoutElement>& changed)
{
    if (!target.keeper) return false; // the screen has gone
    // Changes go into a copy, which is handed to save as a whole; the file in use isn't touched
    // here.
    UnifiedLayout::LayoutFile file = *target.file;
    for (const LayoutElement& element : changed) {
        // Added pictures are not tracked one by one: all that are active are listed again below.
        if (IsAdded(element)) continue;
        // Looked up anew for each element, since erasing and inserting make earlier iterators
        // invalid.
        auto state = std::ranges::find(file.elements, element.key, &UnifiedLayout::ElementState::key);
        if (IsAsBuilt(element)) { // what was reset goes out of the file
            if (state != file.elements.end()) file.elements.erase(state);
            continue;
        }
        if (state == file.elements.end())
            state = file.elements.insert(file.elements.end(), UnifiedLayout::ElementState{.key = element.key});
        Capture(element, *state);
    }
    // Those that stand on the screen are told anew. One whose picture is missing waits for it.
    std::erase_if(file.addedImages,
                  [](const auto& image) { return bool(UnifiedLayout::LoadSpriteFromSavedPath(image.imagePath)); });
    if (target.added)
        for (const auto& image : target.added->Children())
            if (image->IsActive()) file.addedImages.push_back(StateOfAdded(*image));
    return target.save(file);
}
