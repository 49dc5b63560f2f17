#include "avatars/free_avatars.h"

#include "avatars/avatar_layers.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "kit/button.h"
#include "kit/window.h"

using engine::Color;
using engine::Object;
using engine::Ref;
using Data = VRXAvatarPlusData;

namespace {

constexpr float ListWidth = 1040, ListHeight = 420;

} // namespace

Ref<Object> FreeAvatarPanel::Open(Ref<Object> parent, std::function<void()> chosen)
{
    const auto panel = kit::Board(parent, "FREE AVATAR SELECTION", {0, -36, 1072, 530}, Color::Hex(0x101d42), true);
    panel->Add<FreeAvatarPanel>(std::move(chosen));
    return panel;
}

void FreeAvatarPanel::Awake()
{
    const Ref<Object> panel(&Owner());
    ui::Build(panel,
              {"TITLE", ui::Label{"Select a free avatar", 28, ui::Bold, engine::White, engine::Anchor::MiddleLeft},
               ui::Centre{-270, 232, 500, 44}});
    kit::AddKey(panel, "UPLOAD IMAGE", "Upload image", {325, 232, 240, 46}, 20, [this] { ChoosePhoto(); });
    ui::Build(panel, {"X", kit::Cross([panel] { engine::Destroy(panel); }), ui::Centre{500, 232, 46, 46}});
    status = ui::Build(panel, {"SELECTION STATUS",
                               ui::Label{"Choose a free avatar, or select a photo from your gallery.", 20, false,
                                         engine::White, engine::Anchor::MiddleLeft},
                               ui::Centre{0, -242, ListWidth - 20, 34}})
                 ->Get<ui::Text>();
    AddCards();
}

void FreeAvatarPanel::AddCards()
{
    constexpr int Columns = 9;
    constexpr float Step = ListWidth / Columns, RowStep = 138, Size = 104;
    const auto paths = Data::FreePictures();
    const float height = RowStep * float((paths.size() + Columns - 1) / Columns);
    const auto list =
        ui::Build(&Owner(), {"AVATAR LIST", ui::Box{engine::Clear, true}, ui::Centre{0, -8, ListWidth, ListHeight}});
    list->Add<ui::RectMask>();
    const auto cards = ui::Build(list, {"FREE AVATAR CARDS", ui::Empty{}, ui::TopLeft{0, 0, ListWidth, height}});
    const auto scroll = list->Add<ui::ScrollView>();
    scroll->content = cards;
    scroll->wheelStep = RowStep;
    for (size_t i = 0; i < paths.size(); ++i)
        AddCard(cards, paths[i],
                {Step * float(i % Columns) + (Step - Size) / 2, RowStep * float(i / Columns) + 4, Size, Size});
}

void FreeAvatarPanel::AddCard(Ref<Object> cards, const std::string& path, const ui::TopLeft& place)
{
    constexpr Color Gold = Color::Hex(0xecbe05), Grey = Color::Hex(0x3a4046);
    const auto [x, y, w, h] = place;
    const bool isChosen = Data::LocalPhoto() == engine::Assets::Sprite(path);
    const auto card = kit::Board(cards, "CARD " + path, {0, 0, w, h}, isChosen ? Gold : Grey, true);
    ui::Put(*card, place);
    const bool isDefault = path == Data::DefaultPhotoResource;
    std::string name = path.substr(path.rfind('/') + 1);
    name[0] = char(std::toupper(name[0]));
    const auto pieces =
        ui::Build(card, {{"PHOTO", ui::Picture{path, {}, true}, ui::Centre{0, 0, w - 10, h - 10}},
                         {"NAME", ui::Label{isDefault ? "Default" : name, 17}, ui::Centre{0, -h / 2 - 13, w, 24}}});
    pieces[1]->Get<ui::Text>()->foreign = !isDefault;
    card->Add<ui::Button>()->OnClick([this, path] {
        if (Data::SelectLocalAvatar(path)) return Finish();
        status->SetValue("Could not load avatar.");
    });
    kit::AddClickSound(*card);
}

void FreeAvatarPanel::ChoosePhoto()
{
    Data::ChooseLocalPhoto([panel = Ref<FreeAvatarPanel>(this)](const std::string& refusal) {
        if (!panel) return;
        if (refusal.empty()) return panel->Finish();
        panel->status->SetValue(refusal);
    });
}

void FreeAvatarPanel::Finish()
{
    const auto call = chosen;
    engine::Destroy(Ref<Object>(&Owner()));
    call();
}
