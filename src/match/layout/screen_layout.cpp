#include "match/layout/screen_layout.h"

#include "device/prefs.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "engine/storage/preferences.h"
#include "engine/ui/widgets.h"
#include "match/layout/piece_look.h"
#include "match/layout/saved_record.h"

#include <algorithm>
#include <map>

using LayoutFile = UnifiedLayout::LayoutFile;

namespace {

std::optional<LayoutFile> ReadSetting(const std::string& name, const LayoutFormat& format)
{
    const std::string text = engine::Preferences::GetString(name);
    auto read = format.Read(text);
    if (!read && !read.error.type.empty()) {
        engine::LogWarning("The setting " + name + " can't be read: " + read.error.message);
        VRXPrefsV1::DeleteKey(name);
        KeepDamaged(name, text);
    }
    return std::move(read.record);
}

std::optional<LayoutFile> PackagedIn(const LayoutStore& store)
{
    const auto text = store.packaged ? engine::Assets::Text(store.packaged) : std::nullopt;
    if (!text) return {};
    auto read = store.format->Read(*text);
    if (!read) engine::LogWarning(std::string(store.packaged) + " can't be read: " + read.error.message);
    return std::move(read.record);
}

std::optional<LayoutFile> SavedIn(const LayoutStore& store)
{
    switch (store.in) {
    case LayoutStore::In::Setting:
        return ReadSetting(store.name, *store.format);
    case LayoutStore::In::Settings:
        return store.format->ReadSettings(store.name);
    default:
        return ReadSaved<LayoutFile>(store.name, [&](const std::string& text) { return store.format->Read(text); });
    }
}

std::string LastOf(std::string_view path, int steps)
{
    const std::string names = screen_keys::Loosely(path);
    size_t from = names.size();
    while (steps-- > 0 && from != names.npos) from = from == 0 ? names.npos : names.rfind('/', from - 1);
    return from == names.npos ? names : names.substr(from + 1);
}

Ref<Object> PieceWith(const Object& screen, Object& shown)
{
    Ref<Object> piece(&shown);
    for (auto at = shown.Parent(); at.Get() != &screen; at = at->Parent())
        if (const auto name = at->Get<LayoutName>(); name && name->isWhole) piece = at;
    return piece;
}

} // namespace

LocalPose ScreenLayout::Built(const Object& piece)
{
    const auto layout = piece.GetAbove<ScreenLayout>();
    return layout ? layout->places.Built(piece) : LocalPose::Of(piece);
}

void ScreenLayout::Awake()
{
    auto read = SavedIn(store);
    if (!read) read = PackagedIn(store);
    file = read.value_or(LayoutFile{});
    if (store.format->beside.read) store.format->beside.read(file);
}

bool ScreenLayout::Save(const LayoutFile& changed)
{
    LayoutFile known = changed, written;
    const auto pieces = Pieces();
    for (auto& state : known.elements) {
        const auto piece = std::ranges::find(pieces, state.key, &Piece::key);
        if (piece != pieces.end() && !state.given) state.given = piece->given;
        written.elements.push_back(state);
        if (piece != pieces.end() && store.in != In::Settings)
            store.format->TellAll(written.elements.back(), *piece->object);
        if (state.given) written.elements.back().key = *state.given;
    }
    if (store.format->beside.write) store.format->beside.write(written);
    if (store.in == In::Settings) {
        store.format->WriteSettings(store.name, written);
    } else if (store.in == In::Setting) {
        VRXPrefsV1::SetString(store.name, store.format->Write(written, engine::JsonStyle::Compact));
        VRXPrefsV1::Save();
    } else if (!engine::Files::Write(store.name, store.format->Write(written, engine::JsonStyle::Indented))) {
        return false;
    }
    file = std::move(known);
    placed.clear();
    return true;
}

std::string ScreenLayout::KeyOf(const Object& piece) const
{
    if (store.in != In::Settings) return screen_keys::Names(Owner(), piece);
    std::string name = screen_keys::NameOf(piece);
    const auto renamed = store.format->pieces.renamed;
    const auto other = std::ranges::find(renamed, std::string_view(name), &LayoutFormat::Name::field);
    if (other != renamed.end()) return other->written;
    for (char& c : name) c = std::isalnum(uint8_t(c)) ? char(std::toupper(uint8_t(c))) : '_';
    return name;
}

// A page within the screen may have a layout of its own.
std::vector<ScreenLayout::Piece> ScreenLayout::Pieces() const
{
    std::vector<Piece> pieces;
    std::map<std::string, int> seen, given;
    const auto numbered = [](std::string name, std::map<std::string, int>& seen) {
        const int count = ++seen[name];
        return count > 1 ? name + "#" + std::to_string(count) : name;
    };
    const auto add = [&](const Ref<Object>& piece, bool isGroup) {
        const std::string key = KeyOf(*piece);
        const auto keyOf = store.format->pieces.keyOf;
        pieces.push_back({piece, numbered(key, seen), numbered(keyOf ? keyOf(Owner(), *piece) : key, given), isGroup});
    };
    for (const auto& graphic : Owner().GetBelow<ui::Graphic>(true)) {
        if (&graphic->Owner() == &Owner() || graphic->Owner().GetAbove<ScreenLayout>().Get() != this) continue;
        const Ref<Object> piece = PieceWith(Owner(), graphic->Owner());
        if (pieces.empty() || pieces.back().object != piece) add(piece, false);
    }
    for (const auto& name : Owner().GetBelow<LayoutName>(true))
        if (!name->isWhole && !name->Owner().Get<ui::Graphic>()) add(&name->Owner(), true);
    std::map<const Object*, int> held; // the home's own file tells also of what only holds others
    for (size_t i = 0, all = pieces.size(); store == Home && i < all; ++i)
        for (auto at = pieces[i].object->Parent(); at.Get() != &Owner(); at = at->Parent())
            if (++held[at.Get()] == 2 && !at->Get<ui::Graphic>() && !at->Get<LayoutName>()) add(at, true);
    if (const char* whole = store.format->pieces.whole) pieces.push_back({&Owner(), whole, whole, true});
    return pieces;
}

void ScreenLayout::Take(size_t entry, const Piece& piece)
{
    if (std::ranges::find(placed, piece.object) != placed.end()) return;
    placed[entry] = piece.object;
    UnifiedLayout::ElementState& state = file.elements[entry];
    state.key = piece.key;
    state.given = piece.given;
    // Other tools write down each text of the home, and with that the balance of the day. The game's own editor keeps
    // only what an author has typed, and beside it where the piece was built.
    if (store == Home && !state.builtX && PieceLook::IsWrittenByGame(*piece.object) &&
        PieceLook::IsOfTheDay(*piece.object, state.text))
        state.text.clear();
    UnifiedLayout::Give(state, piece.object, places);
}

// An entry that no piece's key fits is older, or was written by hand for a page that has changed since.
void ScreenLayout::LateUpdate()
{
    placed.resize(file.elements.size());
    if (std::ranges::all_of(placed, [](const auto& piece) { return bool(piece); })) return places.Apply();
    const auto pieces = Pieces();
    const auto take = [&](auto nameOf, auto nameIn, size_t most = SIZE_MAX) {
        std::map<std::string, std::vector<const Piece*>> known;
        for (const Piece& piece : pieces)
            if (auto& alike = known[nameOf(piece)]; alike.empty() || piece.isGroup == alike[0]->isGroup)
                alike.push_back(&piece); // a group comes after what is seen itself
        for (size_t i = 0; i < placed.size(); ++i) {
            if (placed[i]) continue;
            const auto found = known.find(nameIn(file.elements[i]));
            if (found != known.end() && found->second.size() <= most) Take(i, *found->second.front());
        }
    };
    using State = UnifiedLayout::ElementState;
    const auto key = [](const State& state) { return state.key; };
    take([](const Piece& piece) { return piece.key; }, key);
    if (store.format->pieces.keyOf) {
        take([](const Piece& piece) { return piece.given; }, key);
        take([](const Piece& piece) { return screen_keys::Loosely(piece.given); },
             [](const State& state) { return screen_keys::Loosely(state.key); });
    }
    if (store.format->pieces.byLastName) {
        take([](const Piece& piece) { return LastOf(piece.key, 2); },
             [](const State& state) { return LastOf(state.key, 2); }, 1);
        take([](const Piece& piece) { return engine::ToLower(piece.object->Name()); },
             [](const State& state) { // the game's own editor names the group, too: its page may be closed just now
                 const bool isOurs = state.builtX && state.key.find('/') != std::string::npos;
                 return isOurs ? std::string() : engine::ToLower(state.objectName.value_or(LastOf(state.key, 1)));
             },
             1);
    }
    places.Apply();
}
