#include "desk/profile/select_page.h"

#include "avatars/avatar_layers.h"
#include "desk/home/places.h"
#include "desk/profile/parts.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/graphics/shapes.h"
#include "engine/storage/preferences.h"
#include "kit/button.h"
#include "kit/window.h"

#include <algorithm>

using avatar_face::AvatarType;
using avatar_face::Gender;
using desk::Place;
using engine::Anchor;
using engine::Color;
using engine::Object;
using engine::Ref;
using profile_desk::AddKey;
using profile_desk::Plate;
using profile_desk::Words;
using Data = VRXAvatarPlusData;

namespace {

constexpr const char* Genders[] = {"Male", "Female"};
constexpr Color Lit = Color::Hex(0x9be07a, 0.65f);

struct AboutType {
    const char *name, *title, *sign, *placeholder, *speech;
};
constexpr AboutType Types[] = {
    {"CARTOON TYPE", "Cartoon Avatar", "", "",
     "I'm your Cartoon Pool Avatar! I can speak and move! Go to the Shop and check out the cool accessories you can "
     "get me."},
    {"PHOTO TYPE", "Photo Avatar", "Camera", "PHOTO",
     "This is your Photo Avatar. You can resize it in Edit and add accessories from the Shop."},
    {"GOOGLE PHOTO TYPE", "Google Photo", "Person", "GOOGLE",
     "This is your Google account photo. It updates automatically from your connected account."},
};

// A picture with round corners.
Ref<ui::Image> AddRounded(Ref<Object> parent, const ui::Centre& place)
{
    const auto clip = ui::Build(parent, {"CORNERS", ui::Box{}, place});
    clip->Get<ui::Image>()->sprite = engine::RoundedBox(10);
    clip->Get<ui::Image>()->type = ui::Image::Type::Sliced;
    clip->Add<ui::ShapeMask>()->showsImage = false;
    const auto picture = ui::Build(clip, {"PICTURE", ui::Box{}, ui::Fill{}})->Get<ui::Image>();
    picture->keepAspect = true;
    return picture;
}

// Around and on a card that is chosen.
void MarkChosen(Object& card, bool isChosen)
{
    for (const char* name : {"GLOW", "CHOSEN RIM", "TICK"})
        if (const auto mark = card.Find(name)) mark->SetActive(isChosen);
}

std::vector<ui::Piece> Marks()
{
    return {{"GLOW", ui::Sliced(profile_desk::Art + "Glow", Lit), ui::Fill{-22, -22, -22, -22}},
            {"CHOSEN RIM", ui::Sliced(profile_desk::Art + "Rim"), ui::Fill{-1, -1, -1, -1}}};
}

} // namespace

void SelectPage::Awake()
{
    const Ref<Object> content(&Owner());
    const auto title = [&](const char* text, float y) {
        ui::Build(content, {text, Words(text, 28, engine::White, Anchor::MiddleLeft), Place{448, y - 22, 560, 44}});
    };
    ui::Build(content, profile_desk::Ground("SELECT PAGE", Plate::Panel, 16, Place{418, 306, 1086, 650}));
    title("First select an Avatar type", 346);
    for (size_t i = 0; i < types.size(); ++i) types[i] = AddTypeCard(AvatarType(i));
    profile_desk::AddAvatarMedal(content, "SELECT FINAL AVATAR PREVIEW", Place{1011.5f, 317.5f, 213, 213});
    speech = profile_desk::AddSpeechBubble(content, "SELECT SPEECH BUBBLE", Place{1246, 352, 240, 150}, 18.6f, 17);
    ui::Build(content, {"LINE", ui::Box{Color(1, 1, 1, 0.1f)}, Place{440, 556, 1040, 1.4f}});
    title("Choose a Cartoon Avatar", 594);
    gender = AddKey(content, "GENDER FILTER", "", Plate::Grey, Place{1360, 577, 122, 34}, 20,
                    [this] { ToggleAvatarGenderMenu(); });
    upload = AddKey(content, "SELECT UPLOAD IMAGE", "UPLOAD IMAGE", Plate::Owned, Place{1030, 577, 150, 34}, 18,
                    [this] { ChoosePhotoFromComputer(); });
    remove = AddKey(content, "SELECT REMOVE IMAGE", "REMOVE IMAGE", Plate::Leave, Place{1190, 577, 150, 34}, 18,
                    [this] { RemovePhoto(); });
    faces = ui::Build(content, {"CARTOON AVATAR CARDS", ui::Empty{}, ui::Fill{}});
    shown = engine::Preferences::GetString(prefs::AvatarGender) == Genders[1] ? Gender::Female
            : engine::Preferences::Has(prefs::AvatarGender)                   ? Gender::Male
                                                            : avatar_face::GenderOf(avatar_face::SelectedFace());
    Refresh();
}

SelectPage::TypeCard SelectPage::AddTypeCard(AvatarType type)
{
    constexpr float Apart = 186;
    const AboutType& about = Types[size_t(type)];
    const auto card =
        ui::Build(&Owner(), {about.name, ui::Box{{}, ui::Touchable}, Place{448 + Apart * float(type), 376, 170, 158}});
    card->Add<ui::Button>()->OnClick([this, type] { SelectType(type); });
    kit::AddClickSound(*card);
    ui::Build(card, Marks());
    const ui::Centre place{0, -14, 108, 108};
    if (*about.sign)
        ui::Build(card,
                  {{"SIGN", ui::Picture{profile_desk::Art + about.sign}, place},
                   {"PLACEHOLDER", Words(about.placeholder, 16, Color::Hex(0xc4ccd6)), ui::Centre{0, -51, 100, 24}}});
    const auto picture = AddRounded(card, place);
    ui::Build(card, {"TITLE", Words(about.title, 19), ui::Centre{0, 57, 158, 30}});
    profile_desk::AddHotRim(card);
    return {card, picture};
}

void SelectPage::AddFaces()
{
    for (const auto& card : faces->Children()) engine::Destroy(card);
    const auto all = avatar_face::FacesOf(shown);
    for (size_t i = 0; i < all.size(); ++i) AddFace(all[i], int(i));
}

void SelectPage::AddFace(const std::string& face, int place)
{
    constexpr int Columns = 6;
    const float x = 448 + 175.2f * float(place % Columns), y = 622 + 166 * float(place / Columns);
    const auto card = ui::Build(faces, {"CARTOON " + face, ui::Box{{}, ui::Touchable}, Place{x, y, 158, 156}});
    card->Add<ui::Button>()->OnClick([this, face] { SelectBaseCartoonAvatar(face); });
    kit::AddClickSound(*card);
    ui::Build(card, Marks());
    AddRounded(card, {0, 0, 146, 144})->sprite = avatar_face::Portrait(face);
    ui::Build(card, {"TICK", ui::Picture{profile_desk::Art + "Tick"}, ui::Centre{63, 62, 28, 28}});
    profile_desk::AddHotRim(card);
}

void SelectPage::Refresh()
{
    seenData = Data::Revision();
    const AvatarType type = avatar_face::SelectedType();
    const std::string face = avatar_face::SelectedFace();
    const Ref<engine::Sprite> pictures[] = {avatar_face::Portrait(face), Data::DevicePhoto(), Data::AccountPhoto()};
    for (size_t i = 0; i < types.size(); ++i) {
        const bool isChosen = AvatarType(i) == type;
        profile_desk::Dress(*types[i].card, isChosen ? Plate::Chosen : Plate::Asleep, 14);
        MarkChosen(*types[i].card, isChosen);
        types[i].picture->sprite = pictures[i];
        types[i].picture->Owner().SetActive(bool(pictures[i]));
    }
    if (faces->ChildCount() == 0) AddFaces();
    for (const auto& card : faces->Children()) {
        const bool isChosen = type == AvatarType::Cartoon && card->Name() == "CARTOON " + face;
        profile_desk::Dress(*card, isChosen ? Plate::Chosen : Plate::Card, 14);
        MarkChosen(*card, isChosen);
    }
    kit::SetCaption(*gender, std::string(Genders[size_t(shown)]) + "   ▼");
    speech->SetValue(Types[size_t(type)].speech);
    upload->SetActive(type == AvatarType::Photo);
    remove->SetActive(type == AvatarType::Photo);
}

void SelectPage::Update()
{
    if (seenData != Data::Revision()) Refresh();
}

void SelectPage::SelectType(AvatarType type)
{
    if (type == AvatarType::Photo && !Data::SelectDevicePhoto()) return OpenPhotoSourcePicker();
    if (type == AvatarType::Google && !Data::SelectAccountPhoto())
        return page.Say("GOOGLE PROFILE PHOTO NOT AVAILABLE");
    if (type == AvatarType::Cartoon) avatar_face::Select(avatar_face::SelectedFace());
}

void SelectPage::SetAvatarGender(Gender next)
{
    shown = next;
    const char* word = Genders[size_t(next)];
    VRXPrefsV1::SetString(prefs::AvatarGender, word);
    VRXPrefsV1::SetString(prefs::ProfileAvatarGender, word);
    VRXPrefsV1::Save();
    AddFaces();
    Refresh();
    page.Say(std::string(word) + " avatars");
}

void SelectPage::SelectBaseCartoonAvatar(const std::string& face)
{
    if (!avatar_face::Select(face)) return;
    std::string name = face;
    name[0] = char(std::toupper(uint8_t(name[0])));
    page.Say(name + " selected");
}

void SelectPage::ToggleAvatarGenderMenu()
{
    if (menu) return engine::Destroy(menu);
    menu = ui::Build(&Owner(), {"AVATAR GENDER MENU", ui::Empty{}, Place{1360, 613, 122, 72}});
    for (const Gender one : {Gender::Male, Gender::Female})
        AddKey(menu, one == Gender::Male ? "GENDER MALE" : "GENDER FEMALE", Genders[size_t(one)], Plate::Grey,
               {0, one == Gender::Male ? 18.0f : -18.0f, 122, 34}, 20, [this, one] {
                   engine::Destroy(menu);
                   SetAvatarGender(one);
               });
}

void SelectPage::OpenPhotoSourcePicker()
{
    picker = ui::Build(&Owner(), {"PHOTO AVATAR SOURCE PICKER", ui::Empty{}, ui::Fill{}});
    const auto close = [this] { engine::Destroy(picker); };
    ui::Build(picker, {"SHADE", ui::Box{engine::Black.WithAlpha(0.72f), ui::Touchable}, Place{418, 306, 1086, 650}});
    const auto panel = ui::Build(picker, profile_desk::Ground("PANEL", Plate::Panel, 16, Place{656, 481, 610, 300}));
    ui::Build(panel, {"TITLE", Words("Select photo source", 26), ui::Centre{0, 104, 420, 40}});
    AddKey(panel, "COMPUTER", "Gallery", Plate::Owned, {-95, 5, 170, 90}, 24, [this] { ChoosePhotoFromComputer(); });
    AddKey(panel, "PROFILE PHOTO", "Profile", Plate::Grey, {95, 5, 170, 90}, 24, [=, this] {
        close();
        SelectType(AvatarType::Google);
    });
    AddKey(panel, "CANCEL", "Cancel", Plate::Leave, {0, -100, 150, 38}, 20, close);
}

void SelectPage::ChoosePhotoFromComputer()
{
    Data::ChooseLocalPhoto([select = Ref<SelectPage>(this)](const std::string& refusal) {
        if (!select) return;
        if (!refusal.empty()) return select->page.Say(refusal);
        if (select->picker) engine::Destroy(select->picker);
        select->page.Say("PHOTO AVATAR REPLACED - 1/1");
    });
}

void SelectPage::RemovePhoto()
{
    const bool had = bool(Data::DevicePhoto());
    Data::RemoveDevicePhoto();
    page.Say(had ? "PHOTO AVATAR REMOVED" : "NO PHOTO AVATAR");
}
