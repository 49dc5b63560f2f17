#include "match/layout/screen_layout.h"

#include "device/prefs.h"
#include "engine/storage/assets.h"
#include "engine/storage/preferences.h"
#include "engine/ui/widgets.h"
#include "match/layout/saved_record.h"

#include <algorithm>
#include <map>

using LayoutFile = UnifiedLayout::LayoutFile;

namespace {

// A damaged one is kept beside it: the next save writes over the setting.
std::optional<LayoutFile> ReadSetting(const std::string& name, const LayoutFormat& format)
{
    const std::string text = engine::Preferences::GetString(name);
    auto read = format.Read(text);
    if (!read && !read.error.type.empty()) {
        engine::LogWarning("The setting " + name + " can't be read: " + read.error.message);
        VRXPrefsV1::SetString(name + "_DAMAGED", text);
        VRXPrefsV1::DeleteKey(name);
        VRXPrefsV1::Save();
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

std::string NameOf(const Object& object)
{
    const auto name = object.Get<LayoutName>();
    return name ? name->name : object.Name();
}

std::string PathBelow(const Object& screen, const Object& object)
{
    const auto parent = object.Parent();
    return parent.Get() == &screen ? NameOf(object) : PathBelow(screen, *parent) + "/" + NameOf(object);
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
}

bool ScreenLayout::Save(const LayoutFile& changed)
{
    if (store.in == In::Settings) {
        store.format->WriteSettings(store.name, changed);
    } else if (store.in == In::Setting) {
        VRXPrefsV1::SetString(store.name, store.format->Write(changed, engine::JsonStyle::Compact));
        VRXPrefsV1::Save();
    } else if (!engine::Files::Write(store.name, store.format->Write(changed, engine::JsonStyle::Indented))) {
        return false;
    }
    file = changed;
    placed.clear();
    return true;
}

std::string ScreenLayout::KeyOf(const Object& piece) const
{
    if (store.in != In::Settings) return PathBelow(Owner(), piece);
    std::string name = NameOf(piece);
    const auto other = std::ranges::find(store.format->elements, std::string_view(name), &LayoutFormat::Name::field);
    if (other != store.format->elements.end()) return other->written;
    for (char& c : name) c = std::isalnum(uint8_t(c)) ? char(std::toupper(uint8_t(c))) : '_';
    return name;
}

// A page within the screen may have a layout of its own.
std::vector<ScreenLayout::Piece> ScreenLayout::Pieces() const
{
    std::vector<Piece> pieces;
    std::map<std::string, int> seen;
    for (const auto& graphic : Owner().GetBelow<ui::Graphic>(true)) {
        if (&graphic->Owner() == &Owner() || graphic->Owner().GetAbove<ScreenLayout>().Get() != this) continue;
        const Ref<Object> piece = PieceWith(Owner(), graphic->Owner());
        if (!pieces.empty() && pieces.back().object == piece) continue;
        std::string path = KeyOf(*piece);
        if (const int count = ++seen[path]; count > 1) path += "#" + std::to_string(count);
        pieces.push_back({piece, std::move(path)});
    }
    return pieces;
}

void ScreenLayout::LateUpdate()
{
    placed.resize(file.elements.size());
    const auto pieces = placed.empty() ? std::vector<Piece>{} : Pieces();
    for (size_t i = 0; i < placed.size(); ++i)
        for (const Piece& piece : pieces) {
            if (placed[i] || piece.key != file.elements[i].key) continue;
            placed[i] = piece.object;
            UnifiedLayout::Give(file.elements[i], piece.object, places);
        }
    places.Apply();
}
