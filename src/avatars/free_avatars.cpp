/*
 * Builds a panel with a scrolling grid of packaged portraits and a button for a photo from the
 * gallery. Both ways of choosing end in Finish, which destroys the panel and then calls back; a
 * failed choice leaves it open and puts its reason into the status line. The cross destroys the
 * panel without calling back.
 */
#include "avatars/free_avatars.h"

#include "avatars/avatar_layers.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "kit/button.h"
#include "kit/surface.h"
#include "languages/reading_order.h"

using engine::Color;
using engine::Object;
using engine::Ref;
using Data = VRXAvatarPlusData;

const kit::Look FreeAvatarPanel::Ground{.radius = 20,
                                        .colors = Color::Hex(0x0a1636).WithAlpha(0.62f),
                                        .rim = kit::looks::Board.rim,
                                        .rimWidth = kit::looks::Board.rimWidth};

Ref<Object> FreeAvatarPanel::Open(Ref<Object> parent, std::function<void()> chosen)
{
    const kit::Sheet on{kit::SheetPixel(*parent), 492, 22};
    const auto panel = ui::Build(parent, {"FREE AVATAR SELECTION", ui::Empty{}, on(516, 283, 1368, 751)});
    kit::Wear(*panel, Ground);
    panel->Add<FreeAvatarPanel>(std::move(chosen));
    return panel;
}

void FreeAvatarPanel::Awake()
{
    const Ref<Object> panel(&Owner());
    // The origin is the panel's upper left corner as Open places it, so the places below are read
    // off the same sheet. Both pairs of numbers must change together.
    const kit::Sheet at{kit::SheetPixel(*panel), 516, 283};
    const auto made = ui::Build(
        panel, {{"TITLE", kit::Words("Select a free avatar", 42, engine::Anchor::MiddleLeft), at(544, 305, 860, 64)},
                {"UPLOAD IMAGE",
                 kit::Button(
                     "Upload image", [this] { ChoosePhoto(); }, kit::Style::Blue, 36 * at.pixel),
                 at(1434, 299, 330, 76)},
                {"X", kit::Cross([panel] { engine::Destroy(panel); }), at(1791, 302, 70, 70)},
                {"SELECTION STATUS",
                 kit::Words("Choose a free avatar, or select a photo from your gallery.", 30,
                            engine::Anchor::MiddleLeft, Color::Hex(0xb4d1fb)),
                 at(544, 979, 1300, 50)}});
    // The index is the status line's position in the list above; a piece put in before it shifts
    // it.
    status = made[3]->Get<ui::Text>();
    status->bold = false;
    AddCards(at);
}

void FreeAvatarPanel::AddCards(const kit::Sheet& at)
{
    constexpr int Columns = 9;
    constexpr float Step = 149.3f, RowStep = 194, Size = 134, Edge = 20; // the light of the chosen one needs room
    const auto paths = Data::FreePictures();
    // Rounds up, so a last row that isn't full still counts: 10 pictures give (10 + 8) / 9 = 2
    // rows.
    const float rows = float((paths.size() + Columns - 1) / Columns);
    // Starts `Edge` above the first row and is that much taller, because the mask would otherwise
    // cut the light around a chosen card in that row. It ends at 977, just above the status line
    // at 979.
    const auto list = ui::Build(&Owner(), {"AVATAR LIST", ui::Box{engine::Clear, ui::Touchable},
                                           at(516, 395 - Edge, 1368, 3 * RowStep + Edge)});
    list->Add<ui::RectMask>();
    // Same scale but no origin: the cards are measured from the corner of the scrolled content,
    // not from the sheet.
    const kit::Sheet inList{at.pixel};
    const auto cards = ui::Build(list, {"FREE AVATAR CARDS", ui::Empty{}, inList(0, 0, 1368, RowStep * rows + Edge)});
    cards->Add<ReadingOrder>();
    const auto scroll = list->Add<ui::ScrollView>();
    scroll->content = cards;
    scroll->wheelStep = RowStep * at.pixel;
    // Fills row by row. Card 10 is in column 1 of row 1, at x 20 + 149.3 = 169.3 and y 20 + 194 =
    // 214.
    for (size_t i = 0; i < paths.size(); ++i)
        AddCard(cards, paths[i],
                inList(20 + Step * float(i % Columns), Edge + RowStep * float(i / Columns), Size, Size));
}

void FreeAvatarPanel::AddCard(Ref<Object> cards, const std::string& path, const ui::TopLeft& place)
{
    // Found once, while the card is built. That is enough, as a successful choice closes the panel
    // and the next one compares afresh.
    const bool isChosen = Data::LocalPhoto() == engine::Assets::Sprite(path);
    const auto card = ui::Build(cards, {"CARD " + path, ui::Box{engine::Clear, ui::Touchable}, place});
    const bool isDefault = path == Data::DefaultPhotoResource;
    // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole path becomes the
    // name.
    std::string name = path.substr(path.rfind('/') + 1);
    name[0] = char(std::toupper(name[0]));
    if (isChosen) kit::AddHotLight(card, ui::Fill{});
    const auto photo =
        kit::AddSurface(card, "PHOTO", ui::Fill{}, {.picture = engine::Assets::Texture(path), .radius = 18});
    kit::AddRim(card, ui::Fill{}, 18, isChosen ? 6 : 2.5f, isChosen ? kit::looks::Hot.rim : kit::Brass);
    const float pixel = kit::SheetPixel(*card);
    const auto label = ui::Build(card, {"NAME",
                                        kit::Words(isDefault ? "Default" : name, 29, engine::Anchor::MiddleCenter,
                                                   isChosen ? Color::Hex(0xffe27a) : engine::White),
                                        kit::Sheet{pixel}(-7, 134, 148, 46)});
    label->Get<ui::Text>()->foreign = !isDefault;
    label->Get<ui::Text>()->wraps = false;
    const auto button = card->Add<ui::Button>();
    button->graphic = photo->Get<ui::Shape>();
    // Takes `path` by value: the parameter refers to an element of the list in AddCards, which is
    // gone by the time of a click.
    button->OnClick([this, path] {
        if (Data::SelectLocalAvatar(path)) return Finish();
        status->SetValue("Could not load avatar.");
    });
    kit::AddClickSound(*card);
}

void FreeAvatarPanel::ChoosePhoto()
{
    // The answer may come after the player has closed the panel, so the callback holds a Ref and
    // tests it instead of using `this`. An empty refusal means that the photo was taken over.
    Data::ChooseLocalPhoto([panel = Ref<FreeAvatarPanel>(this)](const std::string& refusal) {
        if (!panel) return;
        if (refusal.empty()) return panel->Finish();
        panel->status->SetValue(refusal);
    });
}

void FreeAvatarPanel::Finish()
{
    // Copied first, because the member goes with the panel. Nothing after Destroy may use a
    // member, and the callback must not be empty.
    const auto call = chosen;
    engine::Destroy(Ref<Object>(&Owner()));
    call();
}
