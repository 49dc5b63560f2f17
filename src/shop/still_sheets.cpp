/*
 * Finds a still picture by sheet and name and cuts it out of the texture of its page. LoadFrame
 * searches the list that SheetOf has parsed and kept, then Cut loads the texture and checks the
 * frame against its size. Lists and textures both come through FindRenamed. A missing sheet,
 * picture or texture ends in an empty reference.
 */
#include "shop/still_sheets.h"

#include "engine/data/log.h"
#include "engine/data/record.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"

#include <cctype>
#include <map>

using engine::Assets;
using engine::Ref;
using engine::Sprite;

namespace {

const std::string Folder = "VantrelGlobalV392/Paks/";

struct Place {
    int x = 0, y = 0, w = 0, h = 0; // from the upper left corner
    RECORD(Place, x, y, w, h)
};
struct Picture {
    std::string filename;
    bool rotated = false; // such a one can't be shown
    Place frame;
    RECORD(Picture, filename, rotated, frame)
};
struct Page {
    std::string image;
    std::vector<Picture> frames;
    RECORD(Page, image, frames)
};
struct Sheet {
    std::vector<Page> textures;
    RECORD(Sheet, textures)
};

std::string WithoutEnding(const std::string& file)
{
    const size_t dot = file.rfind('.');
    return dot == std::string::npos || dot == 0 ? file : file.substr(0, dot);
}

// Files get renamed on their way: letters and digits tell which is meant, one "0" more or less at the end.
std::string Loose(std::string_view name)
{
    // "Cue-Set0" and "cueset" both become "cueset". A name that is just "0" keeps it, or it would
    // match names without any letter or digit.
    std::string kept;
    for (const char c : name)
        if (std::isalnum(static_cast<unsigned char>(c))) kept += char(std::tolower(static_cast<unsigned char>(c)));
    if (kept.size() > 1 && kept.ends_with('0')) kept.pop_back();
    return kept;
}

template <class Load>
auto FindRenamed(const std::string& name, Load load) -> decltype(load(name))
{
    // The exact path wins. Otherwise the first loosely equal file that also loads is taken; one
    // that fails to load doesn't end the search.
    if (auto exact = load(Folder + name)) return exact;
    for (const std::string& path : Assets::List(Folder.substr(0, Folder.size() - 1)))
        if (Loose(path.substr(path.rfind('/') + 1)) == Loose(name))
            if (auto found = load(path)) return found;
    return {};
}

const Sheet& SheetOf(const std::string& name)
{
    // Failures are kept as empty sheets too, so each is looked for and warned of once. References
    // into the map stay valid while others are added.
    static std::map<std::string, Sheet> read;
    const auto [at, isNew] = read.try_emplace(engine::ToLower(name));
    if (!isNew) return at->second;
    const auto text = FindRenamed(name, [](const std::string& path) { return Assets::Text(path); });
    auto sheet = engine::FromJson<Sheet>(text.value_or("{}"));
    if (!sheet) engine::LogWarning("The sheet " + name + " cannot be read: " + sheet.error.message);
    return at->second = sheet ? std::move(*sheet) : Sheet{};
}

Ref<Sprite> Cut(const Page& page, const Picture& picture, const std::string& name)
{
    const auto texture =
        FindRenamed(WithoutEnding(page.image), [](const std::string& path) { return Assets::Texture(path); });
    const Place& at = picture.frame;
    // Subtracting from the texture's size, rather than adding x and w, keeps huge numbers in a
    // list from overflowing.
    const bool isOnPage = texture && at.w > 0 && at.h > 0 && at.x >= 0 && at.y >= 0 &&
                          at.x <= texture->Width() - at.w && at.y <= texture->Height() - at.h;
    if (!isOnPage) return {};
    // The list counts y from the top, the rectangle from the bottom: height 256, y 16 and h 32
    // give 208.
    return Sprite::Create(
        texture, {.rect = engine::Rect{float(at.x), float(texture->Height() - at.y - at.h), float(at.w), float(at.h)}},
        name);
}

} // namespace

Ref<Sprite> VantrelGlobalStaticAtlas::LoadFrame(const std::string& sheet, const std::string& name)
{
    for (const Page& page : SheetOf(sheet).textures)
        for (const Picture& picture : page.frames)
            if (!picture.rotated && engine::EqualIgnoringCase(picture.filename, name)) return Cut(page, picture, name);
    return {};
}
