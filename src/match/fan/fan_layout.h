#pragma once

#include "match/core/match_types.h"

#include <string>
#include <vector>

// How far an author has moved, sized and turned something from where it stands by itself: world units across and up the
// screen, and degrees.
struct FanPiece {
    float x = 0, y = 0, scaleX = 1, scaleY = 1, rotation = 0;
    bool operator==(const FanPiece&) const = default;
    Vec2 Place() const; // in units of the match's page
    FanPiece Towards(const FanPiece& other, float share) const;
    FanPiece Over(const FanPiece& below) const; // moved, sized and turned by both
};

// What an author has arranged of one side's fan of cues. It is kept on the device.
struct FanLayout {
    static constexpr size_t CueCapacity = 256; // by their place in the fan

    explicit FanLayout(bool isAtRight); // as it was saved last
    void Save();
    void SaveLayers(); // alone
    bool operator==(const FanLayout&) const = default;

    FanPiece whole; // it has no turn
    FanPiece sticks, wheel, tab, tabJoint, tabText;
    FanPiece closedTab, closedJoint, closedText; // while the fan rests; the text's counts from its tab
    FanPiece closingWheel, closingSticks;        // where their way back ends, from where they stand open
    float sticksSize = 1, spacing = StandardSpacing;
    std::vector<FanPiece> cues = std::vector<FanPiece>(CueCapacity);
    bool IsCueShown(size_t slot) const { return slot >= CueCapacity || isCueShown[slot]; }
    int sticksLayer = 0, tabLayer = 0; // below 0: behind the wheel, behind the fan
    bool isStarterLocked = false;      // an author has fixed the starter cue's place

    static constexpr float StandardSpacing = 3, LeastSpacing = 0.5f, MostSpacing = 20;
    static constexpr int MostLayers = 300;

private:
    template <class Visitor>
    void EachNumber(Visitor&& visit);
    template <class Visitor>
    void EachNumberAtRest(Visitor&& visit);
    template <class Visitor>
    void EachOf(const std::string& name, FanPiece& piece, float reach, const FanPiece& from, Visitor&& visit);
    std::string ShownKey(size_t slot) const;
    std::vector<bool> isCueShown = std::vector<bool>(CueCapacity, true);
    std::string prefix;
    bool isAtRight;
};

// How a fan's cues stand so that none leaves the screen or the fan, whatever an author has asked for.
struct FanFit {
    static constexpr float CueFrom = 98, CueLength = 694; // units of the page, from the wheel's pivot
    static constexpr float FirstCue = 9, BeyondCues = 16; // degrees

    // The room is that around the pivot, in units of the page, y up.
    FanFit(const FanLayout& layout, size_t count, bool isAtRight, const Rect& room);

    struct Cue {
        float angle; // from the tab's edge of the wheel
        float out, length, width;
    };
    Cue Stand(size_t slot) const;
    float FanAngle() const { return step * float(count); }
    float WheelAngle() const; // by which it opens

    float step = 0;   // degrees between two cues
    float shrink = 1; // of all cues
    Vec2 shift{0, 0};

private:
    Rect Box() const; // that the cues take
    const FanLayout& layout;
    size_t count;
    float side; // 1: the left one
};
