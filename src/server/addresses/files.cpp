// Pictures, and new versions of the game.
#include "server/addresses/groups.h"
#include "server/addresses/replies.h"
#include "server/addresses/sheets.h"
#include "wire/addresses.h"
#include "wire/avatar.h"

#include <cctype>
#include <charconv>
#include <fstream>
#include <iterator>

namespace server {

namespace {

Reply File(const std::string& path, const char* type, bool lasting)
{
    std::ifstream file(path, std::ios::binary);
    if (!file) return Refuse(404, "unavailable");
    return {200, std::string(std::istreambuf_iterator<char>(file), {}), type, lasting};
}

// What stands between both in a path, if it is a plain word.
std::string Between(const std::string& path, std::string_view before, std::string_view after)
{
    if (!path.starts_with(before) || !path.ends_with(after) || path.size() <= before.size() + after.size()) return "";
    const std::string id = path.substr(before.size(), path.size() - before.size() - after.size());
    for (const char c : id)
        if (!std::isalnum(static_cast<unsigned char>(c)) && c != '_') return "";
    return id;
}

// Computer opponents' faces, and what players wear; an item that moves also frame by frame: ".../frame_007.png".
Reply AvatarPicture(const std::string& assets, const std::string& path)
{
    constexpr std::string_view FrameName = "/frame_000.png";
    if (const std::string id = Between(path, address::AvatarPictures, "/main.png"); !id.empty()) {
        const Reply still = File(assets + "/server/faces/" + id + ".png", "image/png", true);
        if (still.status == 200) return still;
        const std::string first = FrameOfItem(assets, id, 0);
        return first.empty() ? still : Reply{200, first, "image/png", true};
    }
    for (const char* drawer : {"Clothing/", "Glasses/"}) // what was added after the game was packaged
        if (const std::string id = Between(path, address::AvatarPictures + std::string(drawer), ".png"); !id.empty())
            return File(assets + "/server/wear/" + drawer + id + ".png", "image/png", true);
    const size_t nameAt = path.rfind('/');
    const std::string name = path.substr(nameAt), id = Between(path, address::AvatarPictures, name);
    int number = -1;
    if (name.size() == FrameName.size() && name.starts_with("/frame_") && name.ends_with(".png"))
        std::from_chars(name.data() + 7, name.data() + 10, number);
    const std::string frame = id.empty() ? "" : FrameOfItem(assets, id, number);
    if (frame.empty()) return Refuse(404, "unavailable");
    return {200, frame, "image/png", true};
}

// Whoever publishes a new version puts its signed manifest and its pieces into the folder.
Reply Update(const std::string& updates, const std::string& path)
{
    constexpr std::string_view Blobs = "blobs/", Packed = ".gz", HexDigits = "0123456789abcdef";
    constexpr size_t HashEnd = Blobs.size() + 64;
    const std::string name = path.substr(std::string_view(address::Updates).size());
    const bool isPiece = name.starts_with(Blobs) && name.find_first_not_of(HexDigits, Blobs.size()) == HashEnd &&
                         name.substr(HashEnd) == Packed;
    if (!isPiece && name != "channels/stable.json") return Refuse(404, "unavailable");
    return File(updates + "/" + name, "application/octet-stream", isPiece);
}

} // namespace

void OpenFiles(Addresses& addresses, Accounts& accounts, const std::string& assets, const std::string& updates)
{
    addresses.OnBelow("GET", address::AvatarPictures, [assets](const Request& request, const Identity&) {
        return AvatarPicture(assets, request.path);
    });
    addresses.OnBelow("GET", std::string(PhotoAddress), [&accounts](const Request& request, const Identity&) {
        const auto photo = accounts.Photo(std::string_view(request.path).substr(PhotoAddress.size()));
        return photo ? Reply{200, *photo, photo->starts_with('\x89') ? "image/png" : "image/jpeg", true}
                     : Refuse(404, "unavailable");
    });
    for (const auto& [shelf, folder] :
         {std::pair("/art/prints/", "/server/prints/"), std::pair("/art/cues/", "/vantrelglobal/CueAnimations/")})
        addresses.OnBelow(
            "GET", shelf, [shelf = shelf, folder = assets + folder](const Request& request, const Identity&) {
                const std::string id = Between(request.path, shelf, ".png");
                return id.empty() ? Refuse(404, "unavailable") : File(folder + id + ".png", "image/png", true);
            });
    addresses.OnBelow("GET", address::Updates,
                      [updates](const Request& request, const Identity&) { return Update(updates, request.path); });
    addresses.On("GET", "/", Addresses::For::Anybody, [](const Request&, const Identity&) {
        return Reply{200, "<!doctype html><title>Vantrel</title><p>The game server is running.</p>\n", "text/html"};
    });
}

} // namespace server
