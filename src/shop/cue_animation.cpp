#include "shop/cue_animation.h"

#include "device/doors.h"
#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/data/record.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "shop/remote_art.h"
#include "shop/shop_catalog.h"
#include "shop/still_sheets.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <string>
#include <vector>

using engine::Ref;
using engine::Sprite;
using Animator = VantrelGlobalAtlasAnimator;

namespace {

const std::string Data = "VantrelGlobalV403/Data/";
constexpr float UsualFrameRate = 24;
constexpr double PauseSeconds = 0.5; // one that nobody has shown for so long begins anew

struct AnimFrame {
    std::string key, frame; // sheet, and name in it
    RECORD(AnimFrame, key, frame)
};
struct AnimDef {
    std::string key;
    std::vector<AnimFrame> frames;
    float frameRate = 0;
    int repeat = -1; // how often after the first time; below 0: for ever
    bool yoyo = false;
    int swingFrom = 0, swingTo = 0;  // after the first frame it goes to and fro between these for ever
    float opensIn = 0, closesIn = 0; // at a desk, where they are seen large, wings beat as slowly as a large bird's
    RECORD(AnimDef, key, frames, frameRate, repeat, yoyo, swingFrom, swingTo, opensIn, closesIn)
};
struct AnimCollection {
    std::vector<AnimDef> anims;
    RECORD(AnimCollection, anims)
};
struct IndexedFrame {
    std::string atlasKey, frameName, imagePath;
    float x = 0, y = 0, w = 0, h = 0; // from the upper left corner
    RECORD(IndexedFrame, atlasKey, frameName, imagePath, x, y, w, h)
};
struct AtlasIndex {
    std::vector<IndexedFrame> frames;
    RECORD(AtlasIndex, frames)
};

template <class Record>
Record Read(const std::string& name)
{
    const auto text = engine::Assets::Text(Data + name);
    auto read = engine::FromJson<Record>(text.value_or("{}"));
    if (!read) engine::LogWarning(name + " cannot be read: " + read.error.message);
    return read ? std::move(*read) : Record{};
}

Ref<Sprite> Cut(const IndexedFrame& frame)
{
    const auto texture = engine::Assets::Texture(frame.imagePath);
    if (!texture || frame.w <= 0 || frame.h <= 0) return {};
    // Without its last half pixel above and below, where the next row of the sheet would shine through.
    const engine::Vec2 edge{0.5f * frame.w / frame.h, 0.5f};
    const float bottom = float(texture->Height()) - frame.y - frame.h;
    const engine::Rect part{frame.x + edge.x, bottom + edge.y, frame.w - 2 * edge.x, frame.h - 2 * edge.y};
    return Sprite::Create(texture, {.rect = part}, frame.frameName);
}

struct Sequence {
    std::vector<IndexedFrame> frames;
    std::vector<Ref<Sprite>> sprites; // cut when first shown
    std::vector<std::string> sheets;
    float frameRate = UsualFrameRate;
    int repeat = -1;
    size_t loopsFrom = 0; // frames before it are seen once
    bool endsAtFirst = false;
    float opensIn = 0, closesIn = 0; // seconds to the last frame and back, whatever the frame rate
    double beganAt = 0, shownAt = -PauseSeconds;

    size_t FrameAt(double now)
    {
        if (opensIn > 0) {
            const double at = std::fmod(now, double(opensIn + closesIn));
            const double open = at < opensIn ? at / opensIn : 1 - (at - opensIn) / closesIn;
            return size_t(engine::RoundToEven(open * double(frames.size() - 1)));
        }
        if ((repeat >= 0 || loopsFrom > 0) && now - shownAt >= PauseSeconds) beganAt = now;
        shownAt = now;
        const auto step = size_t((now - beganAt) * frameRate);
        const bool isOver = repeat >= 0 && step >= frames.size() * (size_t(repeat) + 1);
        if (isOver) return endsAtFirst ? 0 : frames.size() - 1;
        return step < loopsFrom ? step : loopsFrom + (step - loopsFrom) % (frames.size() - loopsFrom);
    }
};

void AddAll(const AnimCollection& anims, const AtlasIndex& index, std::map<std::string, Sequence>& sequences)
{
    for (const AnimDef& anim : anims.anims) {
        Sequence sequence;
        for (const AnimFrame& frame : anim.frames)
            for (const IndexedFrame& known : index.frames)
                if (known.atlasKey == frame.key && known.frameName == frame.frame) sequence.frames.push_back(known);
        if (sequence.frames.empty()) continue;
        auto& frames = sequence.frames;
        if (anim.swingFrom > 0 && anim.swingFrom < anim.swingTo && anim.swingTo < int(frames.size())) {
            frames.resize(size_t(anim.swingTo) + 1);
            frames.erase(frames.begin() + 1, frames.begin() + anim.swingFrom);
            sequence.loopsFrom = 1;
        }
        const bool beats = !IsPhone() && anim.opensIn > 0 && anim.closesIn > 0;
        if (beats) {
            sequence.opensIn = anim.opensIn;
            sequence.closesIn = anim.closesIn;
        } else if (anim.yoyo || sequence.loopsFrom > 0)
            for (size_t i = frames.size() - 1; i-- > sequence.loopsFrom + 1;) frames.push_back(frames[i]);
        if (anim.frameRate > 0) sequence.frameRate = anim.frameRate;
        sequence.repeat = anim.repeat;
        sequence.endsAtFirst = anim.yoyo;
        sequence.sprites.resize(sequence.frames.size());
        for (const IndexedFrame& frame : sequence.frames)
            if (std::ranges::find(sequence.sheets, frame.imagePath) == sequence.sheets.end())
                sequence.sheets.push_back(frame.imagePath);
        sequences[engine::ToLower(anim.key)] = std::move(sequence);
    }
}

const AtlasIndex& CueSheets()
{
    static const auto Index = Read<AtlasIndex>("AnimationAtlasIndex");
    return Index;
}

std::map<std::string, Sequence> Load()
{
    std::map<std::string, Sequence> sequences;
    AddAll(Read<AnimCollection>("cues_anims"), CueSheets(), sequences);
    AddAll(Read<AnimCollection>("avatars_anims"), Read<AtlasIndex>("AvatarAtlasIndex"), sequences);
    return sequences;
}

// A cue without a picture of its own may name one of the sheets.
Ref<Sprite> LoadAtlasFrame(const std::string& sheet, const std::string& name)
{
    static std::map<std::string, Ref<Sprite>> cut;
    if (sheet.empty() || name.empty()) return {};
    Ref<Sprite>& sprite = cut[engine::ToLower(sheet + "|" + name)];
    for (const IndexedFrame& frame : CueSheets().frames)
        if (!sprite && engine::EqualIgnoringCase(frame.atlasKey, sheet) &&
            engine::EqualIgnoringCase(frame.frameName, name))
            sprite = Cut(frame);
    return sprite ? sprite : sprite = VantrelGlobalStaticAtlas::LoadFrame(sheet, name);
}

Sequence* Find(std::string_view key)
{
    static std::map<std::string, Sequence> sequences = Load();
    const auto found = key.empty() ? sequences.end() : sequences.find(engine::ToLower(key));
    return found == sequences.end() ? nullptr : &found->second;
}

} // namespace

bool Animator::IsAlive(std::string_view cueId)
{
    const ShopProduct* cue = VantrelGlobalShopCatalog::FindCue(cueId);
    return cue && (Find(cue->animationKey) || PoolRemoteCueAssets::TryGetAnimation(cue->animationKey));
}

Ref<Sprite> Animator::FrameNow(std::string_view animationKey)
{
    Sequence* sequence = Find(animationKey);
    // What the server sends is newer; but its first frame alone stands still.
    if (const auto* sent = PoolRemoteCueAssets::TryGetAnimation(animationKey);
        sent && (!sequence || sent->frames.size() > 1))
        return sent->At(engine::Time::Unscaled());
    if (!sequence) return {};
    // Until all of them are there its first frame stands: it would blink at each new sheet.
    const bool moves = sequence->sheets.size() == 1 || engine::Assets::AreAtHand(sequence->sheets);
    const size_t now = moves ? sequence->FrameAt(engine::Time::Unscaled()) : 0;
    Ref<Sprite>& sprite = sequence->sprites[now];
    return sprite ? sprite : sprite = Cut(sequence->frames[now]);
}

Ref<Sprite> Animator::PictureOfCue(std::string_view cueId)
{
    const ShopProduct* cue = VantrelGlobalShopCatalog::FindCue(cueId);
    if (cue)
        if (const auto frame = FrameNow(cue->animationKey)) return frame;
    if (const auto sent = PoolRemoteCueAssets::TryGetSprite(cueId)) return sent;
    const auto own = engine::Assets::Sprite(VantrelGlobalShopCatalog::GetCueVisualPath(cueId));
    return own || !cue ? own : LoadAtlasFrame(cue->atlasKey, cue->atlasFrame);
}
