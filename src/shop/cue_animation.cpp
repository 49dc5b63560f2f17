#include "shop/cue_animation.h"

#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/data/record.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "shop/remote_art.h"
#include "shop/shop_catalog.h"

#include <map>
#include <string>
#include <vector>

using engine::Ref;
using engine::Sprite;
using Animator = VantrelGlobalAtlasAnimator;

namespace {

const std::string Data = "VantrelGlobalV403/Data/";
constexpr float UsualFrameRate = 24;

struct AnimFrame {
    std::string key, frame; // sheet, and name in it
    RECORD(AnimFrame, key, frame)
};
struct AnimDef {
    std::string key;
    std::vector<AnimFrame> frames;
    float frameRate = 0;
    bool yoyo = false;
    RECORD(AnimDef, key, frames, frameRate, yoyo)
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
    return Sprite::Create(
        texture, {.rect = engine::Rect{frame.x, float(texture->Height()) - frame.y - frame.h, frame.w, frame.h}},
        frame.frameName);
}

struct Sequence {
    std::vector<IndexedFrame> frames;
    std::vector<Ref<Sprite>> sprites; // cut when first shown: the sheets are large
    float frameRate = UsualFrameRate;
};

void AddAll(const AnimCollection& anims, const AtlasIndex& index, std::map<std::string, Sequence>& sequences)
{
    for (const AnimDef& anim : anims.anims) {
        Sequence sequence;
        for (const AnimFrame& frame : anim.frames)
            for (const IndexedFrame& known : index.frames)
                if (known.atlasKey == frame.key && known.frameName == frame.frame) sequence.frames.push_back(known);
        if (sequence.frames.empty()) continue;
        if (anim.yoyo)
            for (size_t i = sequence.frames.size() - 1; i-- > 1;) sequence.frames.push_back(sequence.frames[i]);
        if (anim.frameRate > 0) sequence.frameRate = anim.frameRate;
        sequence.sprites.resize(sequence.frames.size());
        sequences[engine::ToLower(anim.key)] = std::move(sequence);
    }
}

std::map<std::string, Sequence> Load()
{
    std::map<std::string, Sequence> sequences;
    for (const auto& [anims, atlas] :
         {std::pair("cues_anims", "AnimationAtlasIndex"), std::pair("avatars_anims", "AvatarAtlasIndex")})
        AddAll(Read<AnimCollection>(anims), Read<AtlasIndex>(atlas), sequences);
    return sequences;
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
    if (const auto* sent = PoolRemoteCueAssets::TryGetAnimation(animationKey)) // what the server sends is newer
        return sent->At(engine::Time::Unscaled());
    Sequence* sequence = Find(animationKey);
    if (!sequence) return {};
    const size_t now = size_t(engine::Time::Unscaled() * sequence->frameRate) % sequence->frames.size();
    Ref<Sprite>& sprite = sequence->sprites[now];
    return sprite ? sprite : sprite = Cut(sequence->frames[now]);
}

Ref<Sprite> Animator::PictureOfCue(std::string_view cueId)
{
    const ShopProduct* cue = VantrelGlobalShopCatalog::FindCue(cueId);
    if (cue)
        if (const auto frame = FrameNow(cue->animationKey)) return frame;
    if (const auto sent = PoolRemoteCueAssets::TryGetSprite(cueId)) return sent;
    return engine::Assets::Sprite(VantrelGlobalShopCatalog::GetCueVisualPath(cueId));
}
