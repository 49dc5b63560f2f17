/*
 * Plays the owner's film in the cloth during the player's own turn. TakeLink compares the settings
 * with loadedUrl every 0.3 seconds and starts a player from a file or a kept copy, or else a
 * download that Update turns into a kept copy. Update also moves share between 0 and 1, and Weave
 * puts the film on the cloth by that share. Forget takes everything back to the start, and Fail
 * does so but remembers the link.
 */
#include "match/cosmetics/video_print.h"

#include "engine/core/time.h"
#include "engine/data/digest.h"
#include "engine/graphics/material.h"
#include "engine/graphics/picture_memory.h"
#include "engine/storage/files.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/presentation/match_scene.h"
#include "shop/video_link.h"

#include <algorithm>
#include <filesystem>

using engine::Files;
using engine::Time;
using engine::platform::VideoPlayer;
using Settings = VRXVipVideoPrintSettings;

namespace {

constexpr float LookAgainSeconds = 0.3f, FadeInSeconds = 0.4f, FadeOutSeconds = 0.25f, Opacity = 0.4f;
constexpr float MostSecondsOfFetching = 120;
constexpr const char *Folder = "Table Film", *Unfinished = ".part";

std::string KeptAs(const std::string& url)
{
    // The first 24 hex digits of the hash make a short valid file name from any link, and the same
    // link finds its copy again.
    return std::string(Folder) + "/" + engine::Sha256::HexOf(url).substr(0, 24);
}

// Where the bed lies in the cloth's picture, as a share of it, and how bright its middle is.
struct Bed {
    // Starts inside out, so that the first solid pixel sets both corners.
    Vec2 low{1, 1}, high{0, 0};
    float light = 0;
};
Bed FindBed(const Texture& cloth)
{
    // Every fourth pixel both ways is enough: for 1024 by 512 that is 32768 looks instead of
    // 524288.
    constexpr int Step = 4;
    const int width = cloth.PixelWidth(), height = cloth.PixelHeight();
    Bed bed;
    int bright = 0;
    for (int y = 0; y < height; y += Step)
        for (int x = 0; x < width; x += Step) {
            const engine::Color32 pixel = cloth.At(x, y);
            if (pixel.a < 128) continue;
            const Vec2 at(float(x) / float(width), float(y) / float(height));
            bed.low = glm::min(bed.low, at);
            bed.high = glm::max(bed.high, at);
            // Distance is in shares of the picture, so on a wide picture the middle is an ellipse.
            if (glm::length(at - 0.5f) > 0.1f) continue;
            bed.light += (0.3f * float(pixel.r) + 0.6f * float(pixel.g) + 0.1f * float(pixel.b)) / 255;
            ++bright;
        }
    // With no solid pixel in the middle this divides by 1 and the light stays 0.
    bed.light /= float(std::max(bright, 1));
    return bed;
}

} // namespace

void VRXVipVideoPrint::Awake()
{
    current = this;
    Status = "Ready";
}

void VRXVipVideoPrint::OnDestroy()
{
    // Another instance may have taken the place since, and must keep it.
    if (current == this) current = nullptr;
    // Takes the material off the cloth, so it has to come before the material is destroyed.
    Forget();
    if (material) engine::Material::Destroy(material);
}

void VRXVipVideoPrint::RetryCurrent()
{
    Status = "Ready";
    if (!current) return;
    // The kept copy itself may be what cannot be played; without it the link is fetched anew. This
    // needs loadedUrl, which Forget clears.
    if (current->hasFailed) Files::Remove(KeptAs(current->loadedUrl));
    current->Forget();
    current->nextLookAt = 0;
}

float VRXVipVideoPrint::Share() { return current ? current->share : 0; }

Ref<Sprite> VRXVipVideoPrint::Still()
{
    if (!current || !current->player || !current->player->Picture()) return {};
    // Made once for each player and used again until Forget.
    if (!current->still) current->still = Sprite::Create(current->player->Picture());
    return current->still;
}

void VRXVipVideoPrint::Forget()
{
    transfer.Cancel();
    loadedUrl.clear();
    hasFailed = false;
    // At 0, Weave takes the film off the cloth. That must happen before the player goes, since the
    // material uses its picture.
    share = 0;
    Weave();
    if (still) Sprite::Destroy(still);
    player.reset();
}

void VRXVipVideoPrint::Fail()
{
    Forget();
    // Set after Forget, which clears both. Together they keep TakeLink from trying the same link
    // again every 0.3 seconds.
    loadedUrl = Settings::Url();
    hasFailed = true;
    Status = "Cannot play this link. Check the video format and browser access, then try again.";
}

// Another account has another link, or none.
void VRXVipVideoPrint::TakeLink()
{
    // Read before any return, as Update uses it to fade out a film that is already playing.
    isEnabled = Settings::Enabled();
    const std::string url = Settings::Url();
    if (url != loadedUrl) Forget();
    // A filled loadedUrl without a player means that a download is under way.
    if (!isEnabled || hasFailed || player || !loadedUrl.empty()) return;
    loadedUrl = url;
    Status = "Loading video...";
    if (const std::string file = Settings::FileOf(url); !file.empty())
        PlayFile(file);
    else if (const std::string kept = KeptAs(url); Files::Exists(kept))
        PlayFile(Files::FullPath(kept));
    else
        Fetch();
}

void VRXVipVideoPrint::Fetch()
{
    // Films are large, so older copies and unfinished pieces go before a new one comes.
    for (const std::string& left : Files::List(Folder)) Files::Remove(std::string(Folder) + "/" + left);
    std::error_code error;
    std::filesystem::create_directories(Files::FullPath(Folder), error);
    engine::HttpRequest request;
    request.url = loadedUrl;
    request.timeoutSeconds = MostSecondsOfFetching;
    request.types = {"video/", "application/octet-stream", "binary/octet-stream"};
    // Under a name of its own until it is complete, so that half a film is never found as a kept
    // copy.
    request.intoFile = Files::FullPath(KeptAs(loadedUrl) + Unfinished);
    request.onlyPublic = true;
    transfer = engine::HttpTransfer::Start(std::move(request));
}

void VRXVipVideoPrint::PlayFile(const std::string& path) { player = std::make_unique<VideoPlayer>(path); }

void VRXVipVideoPrint::Update()
{
    if (Time::Unscaled() >= nextLookAt) {
        nextLookAt = Time::Unscaled() + LookAgainSeconds;
        TakeLink();
    }
    if (transfer.IsDone()) {
        const std::string kept = KeptAs(loadedUrl);
        // The rename is tried only after a good reply.
        const bool isThere = transfer.Reply().Ok() && Files::Rename(kept + Unfinished, kept);
        transfer.Cancel();
        if (!isThere) {
            Files::Remove(kept + Unfinished); // it may have filled the device
            return Fail();
        }
        PlayFile(Files::FullPath(kept));
    }
    if (!player) return;
    const VideoPlayer::State state = player->Now();
    if (state == VideoPlayer::State::Failed) return Fail();
    const bool plays = isEnabled && match.currentTurn == MatchTurn::Player && state == VideoPlayer::State::Playing;
    if (plays) {
        // Advances only while it plays, so in the opponent's turn the film stands still and later
        // goes on from there.
        player->Advance(Time::UnscaledDelta());
        Status = "Playing silently during your turn";
    }
    // The negative time makes the step a loss: a frame of 0.1 seconds adds 0.25 or takes 0.4.
    const float step = Time::UnscaledDelta() / (plays ? FadeInSeconds : -FadeOutSeconds);
    const float before = std::exchange(share, engine::Clamp01(share + step));
    // The second test gives one more call when share has just reached 0, which clears the cloth.
    if (share > 0 || before > 0) Weave();
}

void VRXVipVideoPrint::Weave()
{
    if (!match.scene.tableSurface) return;
    SpriteRenderer& cloth = *match.scene.tableSurface;
    if (share <= 0) {
        // Only taken off; the material is kept for the next turn, with its measurements.
        if (material) cloth.material = {};
        return;
    }
    if (!material) {
        material = engine::Material::Create("ReferenceShop/LocalVideoPrint");
        // Comes first because FindBed reads the cloth's pixels.
        engine::PictureMemory::Restore(*cloth.sprite->Picture());
        const Bed bed = FindBed(*cloth.sprite->Picture());
        const engine::Bounds table = cloth.Bounds();
        // For a cloth of 10 by 5 with its bed from 0.1 to 0.9 both ways, the corner lies 1 and 0.5
        // inside the edge, the size is 8 by 4 and the aspect 2.
        const Vec2 corner = Vec2(table.center - table.size * 0.5f) + bed.low * Vec2(table.size);
        const Vec2 size = glm::max((bed.high - bed.low) * Vec2(table.size), 0.001f);
        material->SetVector("_ClothBounds", {corner, 1.0f / size});
        material->SetFloat("_ClothLight", std::max(bed.light, 0.01f));
        material->SetFloat("_ClothAspect", size.x / size.y);
    }
    // Reached only with share above 0, and so with a player.
    material->SetTexture("_VideoTex", player->Picture());
    material->SetFloat("_VideoAspect", player->Aspect());
    material->SetFloat("_Opacity", Opacity * share);
    cloth.material = material;
}
