#include "shop/remote_art.h"

#include "device/pref_keys.h"
#include "engine/core/per_run.h"
#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/graphics/picture_memory.h"
#include "engine/net/http.h"
#include "engine/storage/preferences.h"
#include "shop/remote_sheets.h"
#include "shop/shop_catalog.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

using engine::PictureMemory;
using engine::Ref;
using engine::Sprite;
using engine::Texture;
using engine::Time;
using Art = PoolRemoteCueAssets;

namespace {

constexpr int MostTransfers = 6, LongestSide = 4096;
constexpr size_t MostBytes = 8 * 1024 * 1024;
constexpr float TransferSeconds = 20;
constexpr double PauseAfterFailure = 15;
enum Level { Preview = 1, Full = 2 };

std::map<std::string, Ref<Texture>> pages; // by address; a picture that didn't come is not kept
std::map<std::string, Ref<Sprite>> sprites;
std::map<std::string, Art::Animation> animations;
std::map<std::string, int> requested;      // the highest level so far, by all that names the art
std::map<std::string, std::string> newest; // the art that a product has now, by its id
std::set<std::string> outdated;            // animations of which the newest art has sent no frame yet
std::map<std::string, double> retryAt;
std::set<std::string> loading, missed;
int transfers = 0, revision = 0;
const engine::PerRun run(pages, sprites, animations, requested, newest, outdated, retryAt, loading, missed, transfers);

std::string Key(std::string_view text) { return engine::ToLower(engine::Trim(text)); }

std::vector<std::string> Addresses(std::string_view list)
{
    std::vector<std::string> found;
    for (size_t from = 0; from <= list.size();) {
        const size_t to = std::min(list.find('|', from), list.size());
        const std::string_view entry = engine::Trim(list.substr(from, to - from));
        if (Art::IsRemote(entry)) found.emplace_back(entry);
        from = to + 1;
    }
    return found;
}

bool HasSheets(const ShopProduct& product)
{
    return !engine::IsBlank(product.remoteAtlasUrls) && !engine::IsBlank(product.remoteAtlasFrames);
}

std::string RequestKey(const ShopProduct& product)
{
    std::string key;
    for (const std::string& part :
         {product.id, product.visualPath, product.remoteFrames, product.remoteAtlasUrls, product.remoteAtlasFrames})
        key += std::string(engine::Trim(part)) + "|";
    return key;
}

std::string AnimationKey(const ShopProduct& product)
{
    return Key(engine::IsBlank(product.animationKey) ? product.id : product.animationKey);
}

// One transfer for each address, however many want it, and a few at a time.
engine::Routine Download(std::string address)
{
    if (pages.contains(address)) co_return;
    if (!loading.insert(address).second) {
        // By reference: GCC 12 destroys twice what such a function holds in its own right.
        co_await engine::Until([&] { return !loading.contains(address); });
        co_return;
    }
    const engine::OnExit over([address] { loading.erase(address); });
    co_await engine::Until([] { return transfers < MostTransfers; });
    ++transfers;
    const engine::OnExit free([] { --transfers; });
    engine::HttpRequest request;
    request.url = address;
    request.timeoutSeconds = TransferSeconds;
    request.mostBytes = MostBytes;
    const engine::HttpTransfer transfer = engine::HttpTransfer::Start(std::move(request));
    co_await transfer.Done();
    const engine::HttpReply& reply = transfer.Reply();
    if (!reply.Ok()) {
        const std::string why = reply.error.empty() ? "status " + std::to_string(reply.status) : reply.error;
        if (missed.insert(address).second) engine::LogWarning("VANTREL V186 REMOTE CUE: " + why + " | " + address);
        co_return;
    }
    Ref<Texture> texture;
    co_await Texture::DecodeAside(reply.body, LongestSide, address, texture);
    if (texture) {
        pages[address] = texture;
        sprites[Key(address)] = Sprite::Create(texture, {}, address);
        ++revision;
    }
}

// A film's sheets are all there before it begins: it would blink at each new one.
engine::Routine BringToCard(Ref<Texture> sheet)
{
    constexpr size_t BytesAFrame = 1 << 20;
    for (size_t left = BytesAFrame; sheet && sheet->HasPixels() && !PictureMemory::GoToCard(*sheet, left);
         left = BytesAFrame)
        co_await engine::NextFrame();
}

// All frames of a product take the place of what was there, however many those were.
void File(const ShopProduct& product, std::vector<Ref<Sprite>> frames, const Ref<Sprite>& main, bool isWhole)
{
    if (newest[Key(product.id)] != RequestKey(product)) return; // the server has sent other art meanwhile
    sprites[Key(product.id)] = main;
    ++revision;
    if (frames.empty() || (engine::IsBlank(product.animationKey) && product.IsCue())) return;
    const std::string key = AnimationKey(product);
    Art::Animation& known = animations[key];
    const bool isLatePreview = !isWhole && frames.size() < known.frames.size();
    if (outdated.erase(key) == 0 && isLatePreview) return;
    known = {std::move(frames), product.remoteFps > 0 ? std::clamp(product.remoteFps, 1.0f, 60.0f) : 12.0f,
             product.remoteYoyo};
}

// True when all frames that this level wants are there.
engine::Routine FetchSheets(ShopProduct product, int level, bool& done)
{
    const std::vector<std::string> addresses = Addresses(product.remoteAtlasUrls);
    std::vector<SheetFrame> cuts = ParseAtlasFramesV114(product.remoteAtlasFrames);
    if (level == Preview && cuts.size() > 1) cuts.resize(1);
    std::vector<Ref<Sprite>> frames;
    for (const SheetFrame& cut : cuts) {
        if (cut.page < 0 || cut.page >= int(addresses.size())) co_return;
        const std::string& address = addresses[size_t(cut.page)];
        const bool isNew = !pages.contains(address);
        co_await Download(address);
        const auto page = pages.find(address);
        if (isNew && page != pages.end() && cuts.size() > 1) co_await BringToCard(page->second);
        const auto frame = page == pages.end() ? Ref<Sprite>{} : CutFromSheet(page->second, cut);
        if (!frame) {
            if (page != pages.end()) engine::LogWarning("VANTREL V114 ATLAS: a frame outside its sheet | " + address);
            co_return;
        }
        frames.push_back(frame);
    }
    if (frames.empty()) co_return;
    const Ref<Sprite> first = frames.front();
    File(product, std::move(frames), first, level == Full);
    done = true;
}

engine::Routine Fetch(ShopProduct product, std::string key, int level)
{
    bool done = false;
    if (HasSheets(product)) co_await FetchSheets(product, level, done);
    if (done) co_return;

    const std::string visual(engine::Trim(product.visualPath));
    const std::vector<std::string> all = Addresses(product.remoteFrames);
    std::vector<std::string> wanted = all;
    if (level == Preview && wanted.size() > 1) wanted.resize(1);
    if (Art::IsRemote(visual)) wanted.insert(wanted.begin(), visual);
    std::vector<engine::RoutineHandle> running;
    for (const std::string& address : wanted) running.push_back(engine::Routines::Start(Download(address)));
    for (engine::RoutineHandle& download : running) co_await download;

    std::vector<Ref<Sprite>> frames;
    for (const std::string& address : all)
        if (const auto frame = Art::TryGetSprite(address)) frames.push_back(frame);
    Ref<Sprite> main = Art::TryGetSprite(visual);
    if (!main && !frames.empty()) main = frames.front();
    const size_t loaded = frames.size();
    const bool isWhole = (!Art::IsRemote(visual) || Art::TryGetSprite(visual)) && loaded == all.size();
    if (main) {
        if (level == Preview || isWhole || !product.IsCue())
            File(product, std::move(frames), main, level == Full && isWhole);
        else
            File(product, {}, main, false);
    }
    if (main && level == Full && product.IsCue())
        engine::LogInfo(std::string("[VRX_V190_CUE] full ready=") + (isWhole ? "True" : "False") +
                        " frames=" + std::to_string(loaded) + "/" + std::to_string(all.size()));
    if (main && (level == Preview || isWhole)) co_return;
    if (requested[key] > level) co_return; // a fuller request is in charge
    main ? void(requested[key] = Preview) : void(requested.erase(key));
    retryAt[key] = Time::Real() + PauseAfterFailure;
}

} // namespace

Ref<Sprite> Art::Animation::At(double seconds) const
{
    const auto count = int64_t(frames.size()), step = int64_t(seconds * fps);
    const int64_t cycle = yoyo && count > 1 ? 2 * count - 2 : count, at = step % cycle;
    return frames[size_t(at < count ? at : cycle - at)];
}

bool Art::IsRemote(std::string_view text)
{
    const std::string lower = engine::ToLower(text.substr(0, 8));
    return lower.starts_with("http://") || lower.starts_with("https://");
}

bool Art::HasRemoteArt(const ShopProduct& product)
{
    return IsRemote(engine::Trim(product.visualPath)) || !Addresses(product.remoteFrames).empty() ||
           !Addresses(product.remoteAtlasUrls).empty();
}

int Art::ExpectedRemoteAnimationFrames(const ShopProduct& product)
{
    if (!(product.IsCue() || product.IsCelebration()) || engine::IsBlank(product.animationKey)) return 0;
    return int(HasSheets(product) ? ParseAtlasFramesV114(product.remoteAtlasFrames).size()
                                  : Addresses(product.remoteFrames).size());
}

void Art::RequestProduct(const ShopProduct& product, bool fullAnimation)
{
    if (!product.enabled || !HasRemoteArt(product)) return;
    const std::string key = RequestKey(product);
    if (const auto pause = retryAt.find(key); pause != retryAt.end() && Time::Real() < pause->second) return;
    const int level = fullAnimation ? Full : Preview;
    if (std::string& last = newest[Key(product.id)]; last != key) {
        if (!last.empty()) outdated.insert(AnimationKey(product));
        requested.erase(key); // the server may go back to what it has sent before
        last = key;
    }
    int& known = requested[key];
    if (known >= level) return;
    known = level;
    retryAt.erase(key);
    engine::Routines::Start(Fetch(product, key, level));
}

Ref<Sprite> Art::RequestPicture(const std::string& address)
{
    if (!IsRemote(address)) return {};
    const auto there = TryGetSprite(address);
    double& again = retryAt[address];
    if (!there && Time::Real() >= again && !loading.contains(address)) {
        again = Time::Real() + TransferSeconds + PauseAfterFailure;
        engine::Routines::Start(Download(address));
    }
    return there;
}

Ref<Sprite> Art::TryGetSprite(std::string_view key)
{
    const auto found = sprites.find(Key(key));
    return found == sprites.end() ? Ref<Sprite>{} : found->second;
}

const Art::Animation* Art::TryGetAnimation(std::string_view animationKey)
{
    const auto found = animations.find(Key(animationKey));
    return found == animations.end() || found->second.frames.empty() ? nullptr : &found->second;
}

int Art::AssetRevision() { return revision; }

void Art::SyncFromCatalog()
{
    if (const ShopProduct* cue = VantrelGlobalShopCatalog::FindCue(engine::Preferences::GetString(prefs::SelectedCue)))
        RequestProduct(*cue, true);
    if (const auto* print = VantrelGlobalShopCatalog::Find(engine::Preferences::GetString(prefs::SelectedPrint)))
        RequestProduct(*print, false);
}

bool Art::OpponentCueReadyV190(std::string_view cueId)
{
    const ShopProduct* cue = VantrelGlobalShopCatalog::FindCue(cueId);
    if (!cue) return false;
    if (!HasRemoteArt(*cue)) return true;
    const Animation* animation = TryGetAnimation(cue->animationKey);
    const int expected = ExpectedRemoteAnimationFrames(*cue);
    return expected > 1 ? animation && int(animation->frames.size()) >= expected : bool(TryGetSprite(cue->id));
}

void Art::WarmOpponentCuesV186(std::string_view cueId, const std::vector<std::string>& owned)
{
    const ShopProduct* held = VantrelGlobalShopCatalog::FindCue(cueId);
    if (held) RequestProduct(*held, true);
    if (!held || !OpponentCueReadyV190(cueId)) return; // what lies on the table comes first
    for (const std::string& id : owned)
        if (const ShopProduct* cue = VantrelGlobalShopCatalog::FindCue(id)) RequestProduct(*cue, false);
}
