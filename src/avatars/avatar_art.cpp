#include "avatars/avatar_art.h"

#include "avatars/folder_catalog.h"
#include "device/server_address.h"
#include "engine/core/per_run.h"
#include "engine/core/routine.h"
#include "engine/core/time.h"
#include "engine/data/digest.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/net/http.h"
#include "engine/storage/assets.h"
#include "engine/storage/kept_copies.h"
#include "shop/cue_animation.h"
#include "shop/remote_art.h"
#include "shop/shop_catalog.h"
#include "wire/addresses.h"
#include "wire/avatar.h"

#include <deque>
#include <map>
#include <set>
#include <span>

using engine::Ref;
using engine::Sprite;

namespace {

// A small file may unpack to gigabytes, and photos come from strangers. Our own travel with 160 pixels a side.
constexpr int LongestSide = 2048, LongestPhotoSide = 512;
constexpr size_t MostBytes = 4 * 1024 * 1024, MostPhotosKept = 32, MostPhotosDownloaded = 100;
constexpr double PauseAfterFailure = 30;
constexpr int MostTransfers = 6; // a stranger may name things without end
int revision = 0, transfers = 0;
std::map<std::string, Ref<Sprite>> downloaded; // by address; empty while it comes, and when it failed
std::set<std::string> coming;
std::map<std::string, Ref<Sprite>> lent; // by the thing's id
std::map<std::string, double> again;     // when to ask once more for what didn't come
std::deque<std::string> photosOfPlayers; // among the downloaded, the oldest first
const engine::PerRun run(transfers, downloaded, coming, lent, again, photosOfPlayers);

Ref<Sprite> Decode(const std::string& file, const std::string& name, int longestSide)
{
    const auto texture = engine::Texture::Decode(std::as_bytes(std::span(file)), longestSide, name);
    return texture ? Sprite::Create(texture, {}, name) : Ref<Sprite>{};
}

engine::KeptCopies& Copies()
{
    static engine::KeptCopies copies("pictures", {400, 64 << 20, MostBytes});
    return copies;
}

void Destroy(const Ref<Sprite>& photo)
{
    if (!photo) return;
    engine::Texture::Destroy(photo->Picture());
    Sprite::Destroy(photo);
}

// A stranger may change his picture each second. Whoever still shows one that had to go asks for it again.
void KeepPhoto(const std::string& address)
{
    photosOfPlayers.push_back(address);
    if (photosOfPlayers.size() <= MostPhotosDownloaded) return;
    Destroy(downloaded[photosOfPlayers.front()]);
    downloaded.erase(photosOfPlayers.front());
    photosOfPlayers.pop_front();
}

engine::Routine Download(std::string address, float patience, int longestSide)
{
    coming.insert(address);
    const engine::OnExit over([address] { coming.erase(address); });
    std::string file = Copies().Read(address).value_or("");
    const bool isKept = !file.empty();
    std::string error;
    if (!isKept) co_await engine::Until([] { return transfers < MostTransfers; });
    ++transfers;
    const engine::OnExit free([] { --transfers; });
    for (int attempt = 0; file.empty() && attempt < 2; ++attempt) {
        engine::HttpRequest request;
        request.url = address;
        request.timeoutSeconds = patience;
        request.mostBytes = MostBytes;
        const engine::HttpTransfer transfer = engine::HttpTransfer::Start(std::move(request));
        co_await transfer.Done();
        if (transfer.Reply().Ok()) file = transfer.Reply().body;
        error = transfer.Reply().error;
        if (transfer.Reply().status == 404) co_return;
        if (file.empty()) co_await engine::Seconds(1.5f);
    }
    if (file.empty()) {
        engine::LogWarning({"[VRX Avatar Remote V3] Remote avatar unavailable: ", address, " / ", error});
        again[address] = engine::Time::Real() + PauseAfterFailure;
        co_return;
    }
    Ref<engine::Texture> texture;
    co_await engine::Texture::DecodeAside(file, longestSide, address, texture);
    if (!texture) engine::LogWarning("[VRX Avatar Remote V3] Could not load key (retry later): " + address);
    if (texture) downloaded[address] = Sprite::Create(texture, {}, address);
    if (texture && longestSide == LongestPhotoSide) KeepPhoto(address);
    if (texture && !isKept) Copies().Keep(address, file);
    ++revision;
}

Ref<Sprite> FromWeb(const std::string& address, float patience = 30, int longestSide = LongestSide)
{
    const auto [found, isNew] = downloaded.try_emplace(address);
    const auto failed = again.find(address);
    const bool isDue = failed != again.end() && engine::Time::Real() >= failed->second;
    if (isDue) again.erase(failed);
    if (isNew || isDue) engine::Routines::Start(Download(address, patience, longestSide));
    return found->second;
}

// The server keeps them.
bool IsPlayersPhoto(std::string_view address) { return address.starts_with(PhotoAddress); }

// What others send is only taken as a plain word.
bool IsId(const std::string& id)
{
    return id.find_first_not_of("abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_-") == id.npos;
}

// An item that the server added brings its pictures along; they move if there are several.
Ref<Sprite> OfCatalogue(const std::string& id)
{
    const ShopProduct* item = VantrelGlobalShopCatalog::Find(id);
    if (!item || !PoolRemoteCueAssets::HasRemoteArt(*item)) return {};
    PoolRemoteCueAssets::RequestProduct(*item, true);
    if (const auto* frames = PoolRemoteCueAssets::TryGetAnimation(id)) return frames->At(engine::Time::Unscaled());
    return PoolRemoteCueAssets::TryGetSprite(id);
}

} // namespace

Ref<Sprite> VRXAvatarPlusArt::Item(const std::string& id)
{
    if (id.empty() || !IsId(id)) return {};
    if (const auto own = lent.find(id); own != lent.end()) return own->second;
    if (const auto sent = OfCatalogue(id)) return sent;
    if (const auto packaged = engine::Assets::Sprite("server/faces/" + id)) return packaged;
    if (const auto frame = VantrelGlobalAtlasAnimator::FrameNow(id)) return frame;
    const std::string key = AvatarFolderCatalog::RemoteKeyOf(id);
    return FromWeb(GameServerAddress::Url(address::AvatarPictures + (key.empty() ? id + "/main" : key) + ".png"));
}

void VRXAvatarPlusArt::Lend(const std::string& id, Ref<Sprite> picture)
{
    lent[id] = std::move(picture);
    ++revision;
}

bool VRXAvatarPlusArt::IsAlive(const std::string& id)
{
    return PoolRemoteCueAssets::TryGetAnimation(id) || VantrelGlobalAtlasAnimator::FrameNow(id);
}

Ref<Sprite> VRXAvatarPlusArt::PhotoFromUrl(const std::string& address)
{
    if (IsPlayersPhoto(address)) return FromWeb(GameServerAddress::Url(address), 15, LongestPhotoSide);
    return address.starts_with("https://") ? FromWeb(address, 15) : Ref<Sprite>{};
}

bool VRXAvatarPlusArt::IsComing(const std::string& address)
{
    return coming.contains(IsPlayersPhoto(address) ? GameServerAddress::Url(address) : address);
}

Ref<Sprite> VRXAvatarPlusArt::PhotoFromBase64(std::string_view text)
{
    static std::map<std::string, Ref<Sprite>> photos;
    if (engine::IsBlank(text)) return {};
    const std::string key = engine::Sha256::HexOf(text);
    if (const auto found = photos.find(key); found != photos.end()) return found->second;
    const auto file = engine::FromBase64(text);
    if (photos.size() > MostPhotosKept) {
        for (const auto& [old, photo] : photos) Destroy(photo);
        photos.clear();
        ++revision; // whoever shows one asks again
    }
    return photos[key] = file ? Decode(*file, "avatar_pic remote", LongestPhotoSide) : Ref<Sprite>{};
}

int VRXAvatarPlusArt::Revision() { return revision; }
