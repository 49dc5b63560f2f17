#pragma once

#include "engine/core/math.h"
#include "engine/data/record.h"

#include <string>
#include <string_view>
#include <vector>

// One piece of the leave-match popup, in shares of the popup from its upper left corner.
struct ExitElementState {
    std::string id, displayName;
    float x = 0, y = 0, width = 0, height = 0, opacity = 1;
    int fontSize = 0; // pixels
    RECORD(ExitElementState, id, displayName, x, y, width, height, opacity, fontSize)
};

// Where the popup stands, and how it looks. Authors may have saved another one in the player's folder.
struct ExitPopupLayoutFile {
    static constexpr const char* SavedAt = "Vantrel/ExitPopup/ExitPopupLayout.json";

    std::string version = "141";
    float popupOffsetX = 0, popupOffsetY = 0; // pixels from the screen's middle, y down
    float popupScaleX = 1.3f, popupScaleY = 1.3f;
    float dimOpacity = 0.58f, textDurationSeconds = 0.15f;
    std::vector<ExitElementState> elements;
    RECORD(ExitPopupLayoutFile, version, popupOffsetX, popupOffsetY, popupScaleX, popupScaleY, dimOpacity,
           textDurationSeconds, elements)

    static ExitPopupLayoutFile BuiltIn(float screenHeight);
    static ExitPopupLayoutFile ForScreen(float height); // what is built in, and over it what was saved
    const ExitElementState& Element(std::string_view id) const;
    ExitElementState& Element(std::string_view id);
    engine::Rect PopupOn(engine::Vec2 screen) const;                     // pixels from the upper left
    engine::Rect PlaceOf(std::string_view id, engine::Vec2 popup) const; // likewise, in the popup
};
