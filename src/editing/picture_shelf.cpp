/*
 * Gathers pictures into one list, narrows it by the search and draws the part that is scrolled
 * into view as a grid of cards. The list is filled on first use, by Draw or PathOf, and shown
 * holds indexes into it, so Filter must run whenever the list or the search changes. Textures are
 * loaded late, by the cards themselves, and at most one in a repaint, so opening a long shelf
 * doesn't stall.
 */
#include "editing/picture_shelf.h"

#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "engine/storage/files.h"
#include "match/layout/unified_layout.h"

#include <algorithm>
#include <cmath>
#include <sstream>

using gui::Rect;
namespace tone = gui::tone;

namespace {

constexpr const char* OwnFolder = "VantrelEditorImages";
constexpr const char* Folders[]{
    "VRXMatchHudClassicV1", "VRXMobileClassicStatusV357", "OriginalVideoUI",   "OriginalGame", "PoolUI",
    "GameRebuildUI",        "OriginalSourceUtility",      "VantrelRuntimeFix", "VRXTrophies",  "Select",
    "ZQOriginalFlags",      "VantrelGlobalV392",          "vantrelglobal"};
constexpr float CardWidth = 132, CardHeight = 94, AcrossStep = 139.5f, DownStep = 102, Margin = 16, Head = 48;

bool IsPicture(const std::string& file)
{
    const std::string lower = engine::ToLower(file);
    return lower.ends_with(".png") || lower.ends_with(".jpg") || lower.ends_with(".jpeg");
}

std::string StemOf(const std::string& path)
{
    // Without a slash rfind gives npos, and adding 1 wraps it to 0, so the whole text is the file
    // name. Of "a/b.c.png" the stem is "b.c": only the last ending goes.
    const std::string file = path.substr(path.rfind('/') + 1);
    return file.substr(0, file.rfind('.'));
}

} // namespace

void PictureShelf::Collect()
{
    for (const char* folder : Folders)
        for (const std::string& path : engine::Assets::List(folder))
            if (const auto file = engine::Assets::FilePath(path); file && IsPicture(*file))
                all.push_back({StemOf(*file), "Assets/Resources/" + path + ".png", path, {}});
    // The own pictures come after the game's, so PathOf prefers the game's where two share a name.
    CollectOwn(OwnFolder);
    Filter();
}

void PictureShelf::CollectOwn(const std::string& folder)
{
    for (const std::string& name : engine::Files::List(folder)) {
        const std::string path = folder + "/" + name;
        // The empty source marks an own picture: DrawCard then loads it by its path and not from
        // the assets.
        if (IsPicture(name))
            all.push_back({StemOf(name), path, "", {}});
        else
            CollectOwn(path); // another file holds none
    }
}

// Each word of the search must occur in the name or the path.
void PictureShelf::Filter()
{
    // Indexes from the last search are dropped, and the scroll goes to the top, as the new list
    // may be shorter than the old position.
    shown.clear();
    scrolled = 0;
    for (size_t i = 0; i < all.size(); ++i) {
        const std::string about = engine::ToLower(all[i].name + " " + all[i].path);
        // Both sides are in lower case. An empty search yields no words, so fits stays true and
        // all pictures are shown.
        std::istringstream words(engine::ToLower(search));
        std::string word;
        bool fits = true;
        while (fits && words >> word) fits = about.find(word) != std::string::npos;
        if (fits) shown.push_back(i);
    }
}

std::string PictureShelf::PathOf(const engine::Sprite& sprite)
{
    if (all.empty()) Collect();
    if (!sprite.Picture()) return {};
    // Matched by name alone, in any case of letters; the first one found counts.
    const auto found = std::ranges::find(all, engine::ToLower(sprite.Picture()->name),
                                         [](const Picture& picture) { return engine::ToLower(picture.name); });
    return found == all.end() ? std::string() : found->path;
}

bool PictureShelf::DrawCard(const Rect& card, Picture& picture, bool isChosen)
{
    gui::Rounded(card, isChosen ? tone::Accent : tone::Line, 6);
    gui::Rounded({card.x + 1, card.y + 1, card.w - 2, card.h - 2},
                 isChosen            ? tone::Chosen
                 : gui::Hovers(card) ? tone::Line
                                     : tone::Raised,
                 5);
    // The order matters: a card that has had its turn doesn't use up the frame's one load. It is
    // marked before loading, so a picture that fails isn't tried again in each frame.
    if (!picture.isLoaded && std::exchange(mayLoad, false)) {
        picture.isLoaded = true;
        if (picture.source.empty()) {
            const auto sprite = UnifiedLayout::LoadSpriteFromSavedPath(picture.path);
            if (sprite) picture.texture = sprite->Picture();
        } else {
            picture.texture = engine::Assets::Texture(picture.source);
        }
    }
    if (picture.texture) {
        const Rect room{card.x + 8, card.y + 7, card.w - 16, card.h - 34};
        // The smaller ratio keeps the whole picture inside. The room is 116 by 60, so a texture of
        // 512 by 256 is drawn at 116 by 58 and centred.
        const float fit = std::min(room.w / float(picture.texture->Width()), room.h / float(picture.texture->Height()));
        const float w = fit * float(picture.texture->Width()), h = fit * float(picture.texture->Height());
        gui::Draw({room.x + (room.w - w) / 2, room.y + (room.h - h) / 2, w, h}, picture.texture);
    }
    tool::Label({card.x + 4, card.y + card.h - 24, card.w - 8, 20}, tool::Shortened(picture.name, card.w - 12, 12), 12,
                0, isChosen ? tone::Words : tone::Quiet);
    return gui::Press(card);
}

std::string PictureShelf::Draw(const Rect& place, const std::string& chosen, const std::vector<Words>& ways, int& way)
{
    if (all.empty()) Collect();
    mayLoad = gui::Current() == gui::Event::Repaint;
    gui::Fill(place, tone::Panel);
    tool::Pair({place.x + Margin, place.y + 8, 170, 32}, {"Pictures", "مكتبة الصور"}, 15);
    constexpr float WayWidth = 168, Left = 190, Count = 50;
    // What the title, the count and the way buttons leave over: with two ways, a place 800 wide
    // gives 208. The clamp keeps the field usable on narrow places.
    const float room = place.w - Left - Count - Margin - WayWidth * float(ways.size());
    const Rect field{place.x + Left, place.y + 8, std::clamp(room, 110.0f, 300.0f), 32};
    if (tool::SearchField(field, search)) Filter();
    tool::Label({field.Right() + 10, field.y, Count, 32}, std::to_string(shown.size()), 13, -1, tone::Faint);
    for (size_t i = 0; i < ways.size(); ++i) {
        const float x = place.Right() - Margin - WayWidth * float(ways.size() - i);
        if (tool::Button({x, place.y + 8, WayWidth - 8, 32}, ways[i],
                         int(i) == way ? tool::Look::Chosen : tool::Look::Plain))
            way = int(i);
    }

    // The last card needs no gap after it, hence the added step less one card. A width of 1000
    // gives 975.5 / 139.5, so 6 cards; 1001 gives 7. At least one, as the rows are divided by it.
    const auto perRow = size_t(std::max((place.w - 2 * Margin + AcrossStep - CardWidth) / AcrossStep, 1.0f));
    const size_t rows = (shown.size() + perRow - 1) / perRow;
    const Rect view{place.x, place.y + Head, place.w, place.h - Head - 4};
    const gui::ScrollArea area(view, float(rows) * DownStep, scrolled);
    std::string pressed;
    // Cards out of view are neither drawn nor loaded. Scrolled by 250, with 6 in a row, it begins
    // at row 2, card 12.
    const auto from = size_t(std::max(scrolled / DownStep, 0.0f)) * perRow;
    // One row more than fits, because the top one may be partly scrolled away: a view 300 high
    // takes 3 + 1 rows, up to card 35.
    const size_t until = std::min(shown.size(), from + perRow * (size_t(std::ceil(view.h / DownStep)) + 1));
    for (size_t i = from; i < until; ++i) {
        Picture& picture = all[shown[i]];
        const Rect card{place.x + Margin + AcrossStep * float(i % perRow), view.y + DownStep * float(i / perRow),
                        CardWidth, CardHeight};
        if (DrawCard(card, picture, picture.path == chosen)) pressed = picture.path;
    }
    return pressed;
}
