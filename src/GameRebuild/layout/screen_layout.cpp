#include "GameRebuild/layout/screen_layout.h"

#include "GameRebuild/layout/packaged_record.h"
#include "GameRebuild/layout/saved_record.h"
#include "app/prefs.h"
#include "engine/storage/preferences.h"
#include "engine/ui/widgets.h"

#include <map>

using LayoutFile = UnifiedLayout::LayoutFile;

namespace {

// A damaged one is kept beside it: the next save writes over the setting.
std::optional<LayoutFile> ReadSetting(const std::string& name)
{
    const std::string text = engine::Preferences::GetString(name);
    auto read = engine::FromJson<LayoutFile>(text);
    if (!read && !text.empty()) {
        engine::LogWarning("The setting " + name + " can't be read: " + read.error.message);
        VRXPrefsV1::SetString(name + "_DAMAGED", text);
        VRXPrefsV1::DeleteKey(name);
        VRXPrefsV1::Save();
    }
    return std::move(read.record);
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
    auto read = store.isSetting ? ReadSetting(store.name) : ReadSaved<LayoutFile>(store.name);
    if (!read && store.packaged) read = ReadPackaged<LayoutFile>(store.packaged, {}, "A layout can't be read: ");
    file = read.value_or(LayoutFile{});
}

bool ScreenLayout::Save(const LayoutFile& changed)
{
    if (store.isSetting) {
        VRXPrefsV1::SetString(store.name, engine::ToJson(changed));
        VRXPrefsV1::Save();
    } else if (!engine::Files::Write(store.name, engine::ToJson(changed, engine::JsonStyle::Indented))) {
        return false;
    }
    file = changed;
    return true;
}

std::vector<ScreenLayout::Piece> ScreenLayout::Pieces() const
{
    std::vector<Piece> pieces;
    std::map<std::string, int> seen;
    for (const auto& graphic : Owner().GetBelow<ui::Graphic>(true)) {
        if (&graphic->Owner() == &Owner()) continue;
        const Ref<Object> piece = PieceWith(Owner(), graphic->Owner());
        if (!pieces.empty() && pieces.back().object == piece) continue;
        std::string path = PathBelow(Owner(), *piece);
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
            if (piece.key != file.elements[i].key || piece.object == placed[i]) continue;
            placed[i] = piece.object;
            UnifiedLayout::Give(file.elements[i], piece.object, places);
        }
    places.Apply();
}
