#pragma once

#include "desk/home/places.h"
#include "engine/data/record.h"

// Where authors have put the pieces of the home at a desk: the record that is stored, with what a fresh one holds. Its
// names and their order are those of the stored text; not every field moves something on today's page.
namespace tour {

// A rectangle on the page of 1920 x 1080: its upper left corner, y down, and degrees.
struct Element {
    bool visible = true;
    float x = 0, y = 0, width = 0, height = 0, rotation = 0;

    Element() = default;
    constexpr Element(float x, float y, float width, float height, bool visible = true)
        : visible(visible), x(x), y(y), width(width), height(height)
    {
    }
    constexpr Element(const desk::Place& place) : x(place.x), y(place.y), width(place.w), height(place.h) {}
    constexpr operator desk::Place() const { return {x, y, width, height}; }
    bool operator==(const Element&) const = default;
    RECORD(Element, visible, x, y, width, height, rotation)
};

// The room before or after the chosen one. Its place counts from the chosen one's middle.
struct NextLevelCardSettings {
    bool visible = true;
    float x = 469, y = 0, width = 787.6f, height = 525.1f, rotation = 0;
    bool blackShadow = true;
    float shadowAlpha = 0.581f, shadowX = 15.7f, shadowY = 3.6f;
    bool blackScreen = true;
    float blackScreenAlpha = 0.52f, dimStrength = 0.42f;
    RECORD(NextLevelCardSettings, visible, x, y, width, height, rotation, blackShadow, shadowAlpha, shadowX, shadowY,
           blackScreen, blackScreenAlpha, dimStrength)
};

struct CueCardManualSettings {
    bool visible = true;
    float x = 0, y = 0, width = 0, height = 0, rotation = 0;
    bool initialized = false;
    RECORD(CueCardManualSettings, visible, x, y, width, height, rotation, initialized)
};

// What one level's room has of its own: places count from the room's upper left corner.
struct LevelBadgeDialogueSettings {
    Element sign = desk::Sign;
    float alpha = 1;
    CueCardManualSettings cue;
    Element dialogue = desk::HostWords;
    int dialogueFontSize = 34;
    bool dialogueAutoSize = true;
    int dialogueMinFontSize = 20, dialogueMaxFontSize = 36;
    bool dialogueBold = true;
    float dialogueLineSpacing = 1, dialogueTextAlpha = 1, dialoguePaddingX = 12, dialoguePaddingY = 8;
    float dialogueCharactersPerSecond = 32, dialogueStartDelay = 0.18f;
    RECORD(LevelBadgeDialogueSettings, sign, alpha, cue, dialogue, dialogueFontSize, dialogueAutoSize,
           dialogueMinFontSize, dialogueMaxFontSize, dialogueBold, dialogueLineSpacing, dialogueTextAlpha,
           dialoguePaddingX, dialoguePaddingY, dialogueCharactersPerSecond, dialogueStartDelay)
};

struct FaceRegionSettings {
    Element eyes{0, 0, 100, 50}, mouth{0, 0, 100, 60};
    RECORD(FaceRegionSettings, eyes, mouth)
};

struct TopTabTextControl {
    bool visible = true;
    float xOffset = 0, yOffset = 0, widthScale = 1, heightScale = 1, rotation = 0;
    int fontSize = 0;
    RECORD(TopTabTextControl, visible, xOffset, yOffset, widthScale, heightScale, rotation, fontSize)
};

struct TopHudCurrencyGroupControl {
    bool visible = true;
    float xOffset = 0, yOffset = 0, widthScale = 1, heightScale = 1, rotation = 0;
    float numberX = 0, numberY = 0, numberWidth = 112, numberHeight = 46;
    int numberFontSize = 30;
    RECORD(TopHudCurrencyGroupControl, visible, xOffset, yOffset, widthScale, heightScale, rotation, numberX, numberY,
           numberWidth, numberHeight, numberFontSize)
};

constexpr Element StarHit(int star) { return {-388 + 95 * float(star - 1), 432.4f, 82, 92}; }

struct LayoutData {
    Element background{0, 0, 1920, 1080}, greenHomeBackground{0, 0, 1250, 1070};
    TopTabTextControl playTourText, playCupsText, shopText, addText, myProfileText, helpText, topHudLevelXpGroup,
        topHudLevelStarOnly;
    TopHudCurrencyGroupControl topHudWinningsValue, topHudCoinsValue, topHudGoldValue;
    Element topTabs = desk::Strip, settingsButton = desk::Settings, levelCard{500.4f, 138.6f, 919.1f, 612.8f};
    float levelCardSpacing = 110, levelSideScale = 0.932f, levelSideAlpha = 1;
    NextLevelCardSettings previousLevelCard{.shadowX = -17.1f, .shadowY = -3.6f};
    bool previewPreviousCardOnLevel1InEditor = false;
    NextLevelCardSettings nextLevelCard;
    bool dialogueEnabled = true;
    float dialogueCharactersPerSecond = 32, dialogueStartDelay = 0.18f, dialogueVerticalOffset = -8;
    bool showCharacterFaceAreas = false;
    float characterFaceAreaDebugAlpha = 0.22f;
    // The hosts' eyes and mouths, for tools that animate them: pixels of the rooms' pictures.
    FaceRegionSettings faceCornerPub{{617.7f, 225.9f, 84.9f, 19}, {626.8f, 265.9f, 69.6f, 15.7f}},
        faceRailAndChalk{{590, 312.3f, 84.9f, 19}, {609.3f, 359.8f, 42.8f, 22.2f}},
        faceOldTownHall{{441.4f, 199.9f, 84.9f, 19}, {452, 247.3f, 66.7f, 19}},
        faceVilla{{419.8f, 400.8f, 93.4f, 19}, {440, 455.6f, 57.1f, 23.4f}},
        faceHarbour{{453.9f, 316.8f, 79.1f, 19}, {471, 359.9f, 43.3f, 23.4f}},
        faceNineBallHall{{413.5f, 333, 79.1f, 19}, {431.2f, 380.6f, 47.8f, 23.4f}},
        faceGrandSnooker{{473.1f, 256.8f, 73.3f, 19}, {493.6f, 303, 32.5f, 19}};
    Element grandSnookerExtraEye01{128.8f, 297.5f, 54.4f, 19}, grandSnookerExtraEye02{277.8f, 312.9f, 58.8f, 19},
        grandSnookerExtraEye03{639.9f, 319.5f, 58.6f, 19}, grandSnookerExtraEye04{799, 293.6f, 59.2f, 19},
        grandSnookerExtraEye05{865, 335, 70, 19}, grandSnookerExtraEye06{1010, 290, 70, 19};
    float levelTransitionDuration = 0.32f, levelTransitionPop = 0.035f, levelTransitionLift = 14,
          levelTransitionFade = 1;
    LevelBadgeDialogueSettings level01, level02, level03, level04, level05, level06, level07, level08, level09, level10,
        level11, level12, level13, level14, level15, level16;
    Element starStrip = desk::Dots;
    bool showStarClickHitboxes = false;
    float starClickHitboxDebugAlpha = 0.2f;
    Element starHit01 = StarHit(1), starHit02 = StarHit(2), starHit03 = StarHit(3), starHit04 = StarHit(4),
            starHit05 = StarHit(5), starHit06 = StarHit(6), starHit07 = StarHit(7), starHit08 = StarHit(8),
            starHit09 = StarHit(9), starHit10 = StarHit(10), starHit11 = StarHit(11), starHit12 = StarHit(12),
            starHit13 = StarHit(13), starHit14 = StarHit(14), starHit15 = StarHit(15), starHit16 = StarHit(16);
    Element entryFees = desk::Play, entryFeesText{-36, -114.4f, 1843.4f, 343.8f};
    int entryFeesTextFontSize = 56;
    Element playWithFriend = desk::WithFriend, playWithFriendText{211.7f, -28.6f, 1568.9f, 285};
    int playWithFriendTextFontSize = 30;
    Element lowerPageBackground{0, 0, 1920, 3055.595f}, practiceButton = desk::Tournaments,
                                                        practiceText{18, 8, 684, 112};
    int practiceTextFontSize = 35;
    float lowerSectionsOffsetY = 0, globalChatExtraOffsetY = 0;
    Element leaderboardPanel = desk::TopPlayers, globalChatPanel{35, 1763.995f, 1850, 678, false};
    bool freeOverlayAlwaysOnTop = true;
    float freeOverlayBottomPadding = 102, tourContentHeight = desk::PageHeight, tourScrollSensitivity = 95;
    Element leftArrow = desk::Previous, rightArrow = desk::Next, previousDestinationStar = desk::NumberBefore,
            nextDestinationStar = desk::NumberAfter, levelLabel{960, 931, 580, 42, false},
            onePerson{960, 1005, 240, 50, false}, levelStar{514, 85.2f, 455.7f, 170.6f},
            wCash{974.5f, 113.6f, 234.3f, 112.6f}, cCash{1197.3f, 127, 217, 84.9f},
            bluePlus{1401.1f, 125, 125.8f, 91.5f}, gGold{1525.6f, 132, 198.1f, 86.1f}, goldPlus{1739.6f, 126, 84, 96};
    Element playTourButton{18.21242f, 496.994f, 188.4396f, 64.0749f},
        shopButton{219.1086f, 500.8051f, 166.133f, 49.0582f}, profileButton{401.1176f, 500.81f, 167.1812f, 49.058f},
        addCoinsButton{743.297f, 496.994f, 94.026f, 70.999f}, addGoldButton{706, 500.81f, 88, 49.058f},
        entryFeesButton{114.103f, 103.158f, 315.663f, 83.816f}, playWithFriendButton{0, 68.847f, 337.4f, 73.932f};

    const LevelBadgeDialogueSettings& Level(int level) const; // clamped to 1..16
    LevelBadgeDialogueSettings& Level(int level);

    RECORD(LayoutData, background, greenHomeBackground, playTourText, playCupsText, shopText, addText, myProfileText,
           helpText, topHudLevelXpGroup, topHudLevelStarOnly, topHudWinningsValue, topHudCoinsValue, topHudGoldValue,
           topTabs, settingsButton, levelCard, levelCardSpacing, levelSideScale, levelSideAlpha, previousLevelCard,
           previewPreviousCardOnLevel1InEditor, nextLevelCard, dialogueEnabled, dialogueCharactersPerSecond,
           dialogueStartDelay, dialogueVerticalOffset, showCharacterFaceAreas, characterFaceAreaDebugAlpha,
           faceCornerPub, faceRailAndChalk, faceOldTownHall, faceVilla, faceHarbour, faceNineBallHall, faceGrandSnooker,
           grandSnookerExtraEye01, grandSnookerExtraEye02, grandSnookerExtraEye03, grandSnookerExtraEye04,
           grandSnookerExtraEye05, grandSnookerExtraEye06, levelTransitionDuration, levelTransitionPop,
           levelTransitionLift, levelTransitionFade, level01, level02, level03, level04, level05, level06, level07,
           level08, level09, level10, level11, level12, level13, level14, level15, level16, starStrip,
           showStarClickHitboxes, starClickHitboxDebugAlpha, starHit01, starHit02, starHit03, starHit04, starHit05,
           starHit06, starHit07, starHit08, starHit09, starHit10, starHit11, starHit12, starHit13, starHit14, starHit15,
           starHit16, entryFees, entryFeesText, entryFeesTextFontSize, playWithFriend, playWithFriendText,
           playWithFriendTextFontSize, lowerPageBackground, practiceButton, practiceText, practiceTextFontSize,
           lowerSectionsOffsetY, globalChatExtraOffsetY, leaderboardPanel, globalChatPanel, freeOverlayAlwaysOnTop,
           freeOverlayBottomPadding, tourContentHeight, tourScrollSensitivity, leftArrow, rightArrow,
           previousDestinationStar, nextDestinationStar, levelLabel, onePerson, levelStar, wCash, cCash, bluePlus,
           gGold, goldPlus, playTourButton, shopButton, profileButton, addCoinsButton, addGoldButton, entryFeesButton,
           playWithFriendButton)
};

} // namespace tour
