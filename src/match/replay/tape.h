#pragma once

#include "match/core/match_types.h"

#include <memory>

namespace engine {
class AudioClip;
}

// One thing that was seen on the table: a part of a ball, the cue, a net, the cloth. Its place in the list of tracks is
// its place among each frame's samples.
struct VRXReplayTrackV30 {
    Ref<engine::Mesh> mesh; // of a ball; all others are sprites
    Ref<engine::Material> material;
    int ball = -1; // whose part it is, by number
    bool isCue = false;
};

// How one thing looked in one frame.
struct VRXReplaySampleV30 {
    Vec3 position{0, 0, 0};
    engine::Quat rotation{1, 0, 0, 0};
    Vec2 scale{1, 1};
    engine::Color32 color;
    int16_t sortingOrder = 0;
    bool visible = false;
    Ref<Sprite> sprite;

    // On the way to `next`. What is about to vanish stays where it is.
    VRXReplaySampleV30 Toward(const VRXReplaySampleV30& next, float fraction) const;
};

struct VRXReplayFrameV30 {
    float time = 0; // seconds since the recording began, and once trimmed, since the replay begins
    bool shotActive = false, startsShot = false;
    bool cutBefore = false;     // something was left out: nothing moves from the frame before into this one
    bool idleTurnEnded = false; // a turn passed without a stroke
    bool localTurn = true;
    PerSide<int> score;
    Vec2 cueToBall{0, 0}; // when a shot starts: the way of the cue's tip
    std::vector<VRXReplaySampleV30> samples;
};

struct VRXReplaySoundV40 {
    float time = 0, volume = 1, offset = 0; // it starts so many seconds into the clip
    Ref<engine::AudioClip> clip;
};

// What the replay tells of a side.
struct ReplaySide {
    std::string name, country;
    int level = 0;
    int score = 0, pocketed = 0, successPercent = 0, longestRun = 0, fouls = 0;
    bool hasMarker = false; // it is credited with the ball that decided the match
};

// The last match as it was seen, in memory only. While it is played it takes everything in. To be watched it is cut
// down to the strokes, which then run a little faster than they did.
class VRXReplayTapeV30 {
public:
    struct Contact { // of a ball with a cushion or another ball
        float time;
        int ball;
        Vec2 center;
    };
    struct Stroke {
        float time;
        bool isLocal;
    };
    struct IdleTurn {
        float start, end;
        bool isLocal;
    };
    static constexpr float ReplaySpeedV36 = 1.2f;

    std::vector<VRXReplayTrackV30> tracks;
    std::vector<VRXReplayFrameV30> frames;
    std::vector<VRXReplaySoundV40> sounds;
    std::vector<Contact> contacts; // while it records
    std::vector<Stroke> strokes;
    std::vector<IdleTurn> idleTurns;
    float duration = 0;

    std::vector<std::shared_ptr<Sprite>> pictures; // made during the match: prints, cloth over balls in a pocket

    Rect table{};
    Ref<Sprite> room; // behind the table
    PerSide<ReplaySide> sides;
    bool localWon = false, isPlayedByFriends = false; // both on this device
    int winningBall = 0;

    void Finish(); // before it is watched: this takes longer than a frame of the match may
    bool IsPlayable() const { return frames.size() > 3 && !tracks.empty() && duration > 0.2f; }

    // The frames around a moment, and how far it lies between them. Never across a cut.
    struct Moment {
        const VRXReplayFrameV30 &frame, &next;
        float fraction;
    };
    Moment At(float time) const;

private:
    void RestoreContactsV42();
};
