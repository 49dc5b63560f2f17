/*
 * Turns two line-based texts into one table for the whole program and answers questions about
 * pictures from it. The first question loads the packaged texts through Known(), unless Read has
 * been called before; a call of Read starts an empty table, so nothing of the former one survives.
 * Ids and folders are compared without regard to case. Where a list is searched, the first match
 * in the order of the text wins.
 */
#include "avatars/folder_catalog.h"

#include "engine/data/pieces.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"

#include <algorithm>
#include <charconv>
#include <map>
#include <optional>
#include <ranges>

using engine::EqualIgnoringCase;
using engine::Rect;
using engine::Trim;
using Catalog = AvatarFolderCatalog;

namespace {

struct Picture {
    std::string folder, id;
};
struct Contents {
    std::vector<Picture> pictures;    // each once in its folder
    std::map<std::string, Rect> seen; // by their ids in small letters
    std::vector<std::string> onServer;
};
std::optional<Contents> contents;

std::vector<std::string> LinesOf(std::string_view text)
{
    std::vector<std::string> lines;
    // Trimmed before the tests, so an indented # still starts a remark and a line of blanks counts
    // as empty.
    for (const std::string& line : engine::Split(text, '\n'))
        if (const auto words = Trim(line); !words.empty() && !words.starts_with('#')) lines.emplace_back(words);
    return lines;
}

// An empty one counts, too: most things lie in no drawer.
std::vector<std::string> FieldsOf(std::string_view line)
{
    std::vector<std::string> fields;
    // Positions stay fixed because empty fields are kept: "|hat" gives "" and "hat", so the id is
    // still field 1 and the shares are fields 2 to 5.
    for (const auto field : std::views::split(line, '|')) fields.emplace_back(field.begin(), field.end());
    return fields;
}

bool IsPreview(const std::string& id)
{
    const std::string lower = engine::ToLower(id);
    return lower == "preview" || lower.starts_with("preview_") || lower.find("contactsheet") != lower.npos ||
           lower.find("contact_sheet") != lower.npos;
}

// Faces may be filed in other words, or by their id alone.
std::string FolderNamed(std::string_view name, const std::string& id)
{
    const std::string lower = engine::ToLower(id);
    const auto begins = [&](const char* word) { return lower.starts_with(word); };
    // Matters only for the plain folder "Select": "Select|girl_3" goes to "Select/Female", and an
    // id without one of these beginnings goes to "Select/Male".
    const bool isWoman = begins("girl_") || begins("female_") || begins("woman_");
    if (EqualIgnoringCase(name, "SelectMale")) return "Select/Male";
    if (EqualIgnoringCase(name, "SelectFemale")) return "Select/Female";
    if (EqualIgnoringCase(name, "Select")) return isWoman ? "Select/Female" : "Select/Male";
    return std::string(name);
}

// At least a thousandth, and nothing beyond the picture.
std::optional<Rect> SeenPart(const std::vector<std::string>& fields)
{
    if (fields.size() < 6) return std::nullopt;
    float shares[4];
    for (size_t i = 0; i < 4; ++i) {
        // Trimmed because from_chars accepts no blanks in front of a number. One unreadable share
        // drops the whole rectangle, and the id then counts as seen in full.
        const std::string_view text = Trim(fields[i + 2]);
        if (std::from_chars(text.data(), text.data() + text.size(), shares[i]).ec != std::errc()) return std::nullopt;
    }
    // The corner is settled first, since width and height are cut at what it leaves: x 0.75 with a
    // width of 0.5 gives a width of 0.25.
    const float x = engine::Clamp01(shares[0]), y = engine::Clamp01(shares[1]);
    return Rect{x, y, std::min(std::clamp(shares[2], 0.001f, 1.0f), 1 - x),
                std::min(std::clamp(shares[3], 0.001f, 1.0f), 1 - y)};
}

const Contents& Known()
{
    // Read fills `contents` even from empty texts, so a text that can't be found leads to an empty
    // table and not to another try at the next question.
    if (!contents)
        Catalog::Read(engine::Assets::Text("AvatarFolderCatalog").value_or(""),
                      engine::Assets::Text("VRXAvatarRemoteManifestV3").value_or(""));
    return *contents;
}

} // namespace

void Catalog::Read(std::string_view pictures, std::string_view onServer)
{
    contents.emplace();
    for (const std::string& line : LinesOf(pictures)) {
        const auto fields = FieldsOf(line);
        if (fields.size() < 2) continue;
        const std::string id(Trim(fields[1]));
        if (id.empty() || IsPreview(id)) continue;
        // Stands before the test for duplicates and is keyed by the id alone: the last line with a
        // rectangle wins, whatever its folder, while the list of pictures keeps the first.
        if (const auto seen = SeenPart(fields)) contents->seen[engine::ToLower(id)] = *seen;
        const std::string folder = FolderNamed(Trim(fields[0]), id);
        const auto isIt = [&](const Picture& picture) {
            return EqualIgnoringCase(picture.id, id) && EqualIgnoringCase(picture.folder, folder);
        };
        if (std::ranges::none_of(contents->pictures, isIt)) contents->pictures.push_back({folder, id});
    }
    for (std::string key : LinesOf(onServer)) {
        // Slashes are unified before the test below, which would otherwise miss a key written with
        // backslashes. The key keeps its own capitals; only the comparison uses small letters.
        std::ranges::replace(key, '\\', '/');
        const std::string lower = engine::ToLower(key);
        if (lower.starts_with("clothing/") || lower.starts_with("glasses/")) contents->onServer.push_back(key);
    }
}

std::string Catalog::FolderOf(std::string_view id)
{
    const auto& pictures = Known().pictures;
    const auto found = std::ranges::find_if(pictures, [=](const Picture& p) { return EqualIgnoringCase(p.id, id); });
    return found == pictures.end() ? "" : found->folder;
}

Rect Catalog::SeenPartOf(std::string_view id)
{
    const auto found = Known().seen.find(engine::ToLower(id));
    return found == Known().seen.end() ? Rect{0, 0, 1, 1} : found->second;
}

std::vector<std::string> Catalog::In(std::string_view folder)
{
    std::vector<std::string> ids;
    for (const Picture& picture : Known().pictures)
        if (EqualIgnoringCase(picture.folder, folder)) ids.push_back(picture.id);
    return ids;
}

std::string Catalog::RemoteKeyOf(std::string_view id)
{
    // Compares what follows the first slash, so a key with a deeper path is found only by the rest
    // of that path.
    for (const std::string& key : Known().onServer)
        if (EqualIgnoringCase(std::string_view(key).substr(key.find('/') + 1), id)) return key;
    return {};
}
