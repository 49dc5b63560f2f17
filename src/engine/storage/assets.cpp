/*
 * Finds packaged files by a normalized path, loads them and keeps the results. `Open` comes first:
 * it lists the folder and reads the aliases into `package`, which the rest of the code shares. A
 * texture is made from the picture's size alone; `Bring` has its pixels decoded by the reader and
 * queues it, and `PicturesAhead::BringToCard` works that queue off within a budget for the frame.
 * Sprites are cut from textures by the notes beside the picture. Misses are kept like finds.
 */
#include "engine/storage/assets.h"

#include "engine/audio/audio.h"
#include "engine/core/clocks.h"
#include "engine/data/log.h"
#include "engine/graphics/gpu.h"
#include "engine/graphics/material.h"
#include "engine/graphics/mesh_file.h"
#include "engine/graphics/picture_memory.h"
#include "engine/storage/picture_reader.h"
#include "engine/storage/pictures_ahead.h"

#include <boost/json.hpp>

#include <algorithm>
#include <deque>
#include <filesystem>
#include <map>
#include <unordered_map>

namespace engine {

namespace fs = std::filesystem;
namespace json = boost::json;

namespace {

// One path may have files of several kinds, such as a picture and its ".sprite" notes; a lookup
// names the kinds it accepts.
constexpr std::string_view Pictures[] = {".png", ".jpg"}, Texts[] = {".json", ".txt"}, Sounds[] = {".ogg", ".wav"},
                           Meshes[] = {".mesh"}, SpriteNotes[] = {".sprite"};

// Lower case, "/" between folders, no extension: the one form in which paths are compared.
std::string Normal(std::string_view path)
{
    // Cuts off no extension itself: callers hand in paths that have none.
    std::string normal(path);
    // `tolower` is undefined for negative values, which bytes of UTF-8 can be as `char`; hence the
    // cast. "\Art\Hero" ends up as "art/hero".
    for (char& c : normal) c = c == '\\' ? '/' : char(std::tolower(uint8_t(c)));
    while (normal.starts_with('/')) normal.erase(0, 1);
    return normal;
}

// What is kept is found by normal path. An entry without a value is a remembered miss, not one
// still to be tried.
struct Package {
    std::string folder;
    std::map<std::string, std::vector<std::string>> files; // normal path -> real files of different kinds
    std::unordered_map<std::string, std::string> aliases;
    std::unordered_map<std::string, Ref<Texture>> textures;
    std::unordered_map<std::string, std::vector<Ref<Sprite>>> sprites;
    std::unordered_map<std::string, Ref<AudioClip>> clips;
    std::unordered_map<std::string, Ref<Mesh>> meshes;
    std::unique_ptr<PictureReader> reader = std::make_unique<PictureReader>();
    struct OnItsWay {
        std::string path;
        bool isWanted; // somebody draws it already
    };
    // A path stands here once: `Bring` looks for it before adding.
    std::deque<OnItsWay> ahead; // pictures on their way to the card
} package;

constexpr double BytesASecond = 120e6; // go to the card: 2 MB in each of sixty frames, more in each of fewer
// The budget counts a frame as no shorter and no longer than this. After a halt of half a second
// it is 8 MB, not 60, so that one slow frame does not cause the next.
constexpr double ShortestFrame = 1.0 / 60, LongestFrame = 1.0 / 15;
constexpr int LongestSide = 16384; // of a picture

// A real file wins over an alias. An alias may lead to another one, but not for ever.
std::string FindFile(std::string path, std::span<const std::string_view> kinds)
{
    // Eight looks, so at most seven aliases are followed. This ends a circle such as a to b to a.
    for (int step = 0; step < 8; ++step) {
        if (const auto found = package.files.find(path); found != package.files.end())
            for (const std::string& file : found->second)
                for (const std::string_view kind : kinds)
                    if (file.ends_with(kind)) return file;
        // Also reached when the path has files, but none of the wanted kinds.
        const auto alias = package.aliases.find(path);
        if (alias == package.aliases.end()) return {};
        path = alias->second;
    }
    return {};
}

std::string OwnPath(const std::string& file)
{
    // Takes a file as `FindFile` returns it, beginning with the folder: from "/Art/Hero.png"
    // behind it comes "art/hero".
    const std::string_view inside = std::string_view(file).substr(package.folder.size()); // as `Open` has found it
    return Normal(inside.substr(0, inside.rfind('.')));
}

void ReadIndex()
{
    const auto bytes = ReadWholeFile(package.folder + "/index.json");
    // A package without an index is in order and gets no log line; one that cannot be understood
    // does.
    if (!bytes) return;
    boost::system::error_code error;
    const json::value index = json::parse({reinterpret_cast<const char*>(bytes->data()), bytes->size()}, error);
    const json::value* aliases = error || !index.is_object() ? nullptr : index.as_object().if_contains("aliases");
    if (!aliases || !aliases->is_object()) {
        LogError("The index of packaged files is damaged: " + error.message());
        return;
    }
    // Both sides are normalized, so that an alias can be compared with the keys of `files` and
    // with other aliases.
    for (const auto& [from, to] : aliases->as_object())
        if (to.is_string()) package.aliases[Normal(from)] = Normal(std::string_view(to.as_string()));
}

float Number(const json::object& from, std::string_view name, float otherwise)
{
    const json::value* value = from.if_contains(name);
    return value && value->is_number() ? value->to_number<float>() : otherwise;
}

template <size_t N>
std::optional<std::array<float, N>> Numbers(const json::object& from, std::string_view name)
{
    // All or nothing: with a wrong count or one entry that is no number there is no result, and
    // the caller keeps what it had.
    const json::value* value = from.if_contains(name);
    if (!value || !value->is_array() || value->as_array().size() != N) return {};
    std::array<float, N> numbers{};
    for (size_t i = 0; i < N; ++i) {
        if (!value->as_array()[i].is_number()) return {};
        numbers[i] = value->as_array()[i].to_number<float>();
    }
    return numbers;
}

json::object ReadSpriteNotes(const std::string& normal)
{
    const std::string file = FindFile(normal, SpriteNotes);
    const auto bytes = file.empty() ? std::nullopt : ReadWholeFile(file);
    // No notes at all is the usual case and stays silent; only damaged ones are logged.
    if (!bytes) return {};
    boost::system::error_code error;
    json::value notes = json::parse({reinterpret_cast<const char*>(bytes->data()), bytes->size()}, error);
    if (!error && notes.is_object()) return notes.as_object();
    LogError("Damaged notes on a picture: " + file);
    return {};
}

// `cut` comes in with the values that hold where the notes say nothing. The sheet's own notes are
// read first and then serve each cut this way: with 50 pixels per unit for the sheet, a cut that
// names just a pivot keeps the 50.
SpriteCut ReadCut(const json::object& from, SpriteCut cut)
{
    cut.pixelsPerUnit = Number(from, "pixelsPerUnit", cut.pixelsPerUnit);
    if (const auto pivot = Numbers<2>(from, "pivot")) cut.pivot = {(*pivot)[0], (*pivot)[1]};
    if (const auto b = Numbers<4>(from, "border")) cut.border = {(*b)[0], (*b)[1], (*b)[2], (*b)[3]};
    if (const auto r = Numbers<4>(from, "rect")) cut.rect = Rect{(*r)[0], (*r)[1], (*r)[2], (*r)[3]};
    return cut;
}

const std::vector<Ref<Sprite>>& SpritesAt(std::string_view path)
{
    const std::string normal = Normal(path);
    if (const auto known = package.sprites.find(normal); known != package.sprites.end()) return known->second;
    // Made before the texture is looked for, so that a miss is remembered as an empty list.
    // References into an `unordered_map` outlast later insertions, so callers may keep the result
    // until the next `Open`.
    std::vector<Ref<Sprite>>& made = package.sprites[normal];
    const Ref<Texture> texture = Assets::Texture(path);
    if (!texture) return made;
    const std::string name = fs::path(path).filename().string();
    const json::object notes = ReadSpriteNotes(normal);
    const SpriteCut whole = ReadCut(notes, {});
    if (const json::value* cuts = notes.if_contains("cuts"); cuts && cuts->is_array()) {
        for (const json::value& each : cuts->as_array()) {
            if (!each.is_object()) continue;
            const json::value* called = each.as_object().if_contains("name");
            // A cut without a name is numbered by the sprites made before it: the third of "sheet"
            // is "sheet_2".
            made.push_back(Sprite::Create(texture, ReadCut(each.as_object(), whole),
                                          called && called->is_string() ? std::string(called->as_string())
                                                                        : name + "_" + std::to_string(made.size())));
        }
    }
    // Without usable cuts the whole picture is the one sprite, so the list is empty just when
    // there is no texture.
    if (made.empty()) made.push_back(Sprite::Create(texture, whole, name));
    return made;
}

} // namespace

// A second call forgets whatever was loaded from the earlier folder, along with its queue and its
// reader.
void Assets::Open(const std::string& folder)
{
    package = {};
    package.folder = folder;
    std::error_code error;
    for (const auto& entry : fs::recursive_directory_iterator(folder, error)) {
        if (!entry.is_regular_file()) continue;
        const fs::path inside = fs::relative(entry.path(), folder);
        package.files[Normal((inside.parent_path() / inside.stem()).string())].push_back(entry.path().string());
    }
    if (error) LogError("No packaged files at " + folder + ": " + error.message());
    ReadIndex();
}

namespace {

// Pictures that somebody wants to draw now go before those that are loaded ahead.
void Bring(const std::string& normal, const std::string& file, bool now)
{
    const auto known = package.textures.find(normal);
    // Nothing to do for a remembered miss or a picture already on the card. Past this line a known
    // texture is not null.
    if (known != package.textures.end() && (!known->second || Gpu::IsOnCard(*known->second))) return;
    // Pixels still in memory need no second decoding; the picture then just waits in the queue.
    if (known == package.textures.end() || !known->second->HasPixels()) package.reader->Begin(file, now);
    const auto onItsWay = std::ranges::find(package.ahead, normal, &Package::OnItsWay::path);
    if (onItsWay == package.ahead.end())
        package.ahead.push_back({normal, now});
    else
        onItsWay->isWanted |= now;
}

} // namespace

void Assets::LoadAhead(const std::vector<std::string>& textures)
{
    // Queued under the file's own path, so that an alias and the real name share one entry.
    for (const std::string& path : textures)
        if (const std::string file = FindFile(Normal(path), Pictures); !file.empty()) Bring(OwnPath(file), file, false);
}

bool Assets::AreAtHand(const std::vector<std::string>& textures)
{
    if (clocks.simulated || !Gpu::IsOpen()) return true; // there drawing waits for them
    const bool all = std::ranges::all_of(textures, [](const std::string& path) {
        const Ref<engine::Texture> texture = Texture(path);
        // A missing picture counts as at hand; otherwise whoever waits for it would wait for ever.
        return !texture || Gpu::IsOnCard(*texture);
    });
    if (!all) LoadAhead(textures);
    return all;
}

bool PicturesAhead::Any() { return !package.ahead.empty(); }

void PicturesAhead::BringToCard()
{
    // Room for them, a little at a time: all that leaves within a second takes a frame of its own.
    if (clocks.frame % 4 == 0) PictureMemory::FreeUnused();
    // A frame of 1/30 second gives 4 MB.
    auto left = size_t(BytesASecond * std::clamp(clocks.delta, ShortestFrame, LongestFrame));
    // True when the picture can leave the queue.
    const auto isThere = [&](const std::string& path) {
        const auto known = package.textures.find(path);
        const Ref<Texture> made = known == package.textures.end() ? Ref<Texture>{} : known->second;
        const bool isAtHand = made && (made->HasPixels() || Gpu::IsOnCard(*made)); // a small one may have been drawn
        // With the budget spent, or the file not decoded yet, the picture stays for a later frame,
        // and this frame does not wait for the reader.
        if (left == 0 || (!isAtHand && !package.reader->IsRead(FindFile(path, Pictures)))) return false;
        const Ref<Texture> texture = Assets::Texture(path);
        // A picture that gave no texture leaves the queue too, as it would never get to the card.
        return !texture || PictureMemory::GoToCard(*texture, left);
    };
    // Two rounds over the queue: what is already being drawn gets the budget first, and what is
    // loaded ahead shares the rest.
    for (const bool wanted : {true, false})
        std::erase_if(package.ahead, [&](const Package::OnItsWay& picture) {
            return picture.isWanted == wanted && isThere(picture.path);
        });
}

Ref<Texture> Assets::Texture(std::string_view path)
{
    const std::string normal = Normal(path);
    if (const auto known = package.textures.find(normal); known != package.textures.end()) return known->second;
    // Stays null on the early returns below, which is how a miss is remembered. The call for `own`
    // adds to the same map, but that does not move this entry.
    Ref<engine::Texture>& made = package.textures[normal];
    const std::string file = FindFile(normal, Pictures);
    if (file.empty()) return made;
    // Two paths may lead to one file; it is loaded once.
    const std::string own = OwnPath(file);
    // With an alias from "hero" to "art/hero" both entries end up with the same texture. The call
    // goes one deep, since there `own` equals `normal`.
    if (own != normal) return made = Texture(own);

    // Just the beginning of the file, enough for the size. Decoding comes later, when the pixels
    // are needed.
    const auto start = ReadWholeFile(file, PictureSize::BytesNeeded);
    const auto size = start ? PictureSize::Of(*start) : std::nullopt;
    if (!size || std::min(size->width, size->height) < 1 || std::max(size->width, size->height) > LongestSide) {
        LogError("Damaged picture: " + file);
        return made;
    }
    // Runs later, so it holds copies of the file's name and size. The texture already has its size
    // by then: if decoding fails or gives another one, a transparent picture of the promised size
    // takes its place.
    const auto read = [file, size = *size] {
        auto picture = package.reader->Take(file);
        if (picture && picture->width == size.width && picture->height == size.height)
            return std::move(picture->pixels);
        LogError("Damaged picture: " + file);
        return std::vector<Color32>(size_t(size.width) * size_t(size.height), Color32{0, 0, 0, 0});
    };
    made = engine::Texture::Create(size->width, size->height, std::vector<Color32>());
    made->name = fs::path(file).stem().string();
    // Hands over two ways to the pixels: `read` fetches them at once, the other one queues the
    // picture as wanted.
    PictureMemory::Add(*made, read, [normal, file] { Bring(normal, file, true); });
    const float density = Number(ReadSpriteNotes(normal), "density", 1);
    if (density != 1) made->SetDensity(density);
    return made;
}

Ref<Sprite> Assets::Sprite(std::string_view path)
{
    // Of a sheet with cuts, this is the first one.
    const auto& sprites = SpritesAt(path);
    return sprites.empty() ? Ref<engine::Sprite>{} : sprites.front();
}

std::vector<Ref<Sprite>> Assets::Sprites(std::string_view path) { return SpritesAt(path); }

std::vector<Ref<Sprite>> Assets::SpritesIn(std::string_view folder)
{
    std::vector<Ref<engine::Sprite>> all;
    // In the order of the paths, as `List` gives them. Paths without a picture add nothing.
    for (const std::string& path : List(folder))
        for (const Ref<engine::Sprite>& sprite : SpritesAt(path)) all.push_back(sprite);
    return all;
}

std::optional<std::string> Assets::Text(std::string_view path)
{
    // Not kept, unlike textures and sounds: the file is read again at each call.
    const std::string file = FindFile(Normal(path), Texts);
    const auto bytes = file.empty() ? std::nullopt : ReadWholeFile(file);
    if (!bytes) return {};
    return std::string(reinterpret_cast<const char*>(bytes->data()), bytes->size());
}

Ref<AudioClip> Assets::Audio(std::string_view path)
{
    const std::string normal = Normal(path);
    if (const auto known = package.clips.find(normal); known != package.clips.end()) return known->second;
    const std::string file = FindFile(normal, Sounds);
    // The entry is made even when no file was found, so that the next call does not search again.
    Ref<AudioClip>& made = package.clips[normal];
    if (!file.empty()) made = AudioClip::FromFile(fs::path(path).filename().string(), file);
    return made;
}

Ref<Mesh> Assets::Mesh(std::string_view path)
{
    const std::string normal = Normal(path);
    if (const auto known = package.meshes.find(normal); known != package.meshes.end()) return known->second;
    const std::string file = FindFile(normal, Meshes);
    Ref<engine::Mesh>& made = package.meshes[normal];
    if (const auto bytes = file.empty() ? std::nullopt : ReadWholeFile(file)) {
        made = ReadMesh(*bytes);
        // Logged once: the empty entry answers later calls.
        if (!made) LogError("Damaged mesh: " + file);
    }
    return made;
}

std::optional<std::string> Assets::FilePath(std::string_view path)
{
    // Looks at real files alone, without aliases, and takes the first one listed whatever its
    // kind.
    const auto found = package.files.find(Normal(path));
    if (found == package.files.end()) return {};
    return found->second.front();
}

std::vector<std::string> Assets::List(std::string_view folder)
{
    std::vector<std::string> paths;
    const std::string start = Normal(folder) + "/";
    // The map is sorted, so paths with the same beginning stand together. For "art" the walk
    // starts at "art/" and takes in "art/a" and "art/b/c", but not "artist/a".
    for (auto it = package.files.lower_bound(start); it != package.files.end() && it->first.starts_with(start); ++it)
        paths.push_back(it->first);
    return paths;
}

} // namespace engine
