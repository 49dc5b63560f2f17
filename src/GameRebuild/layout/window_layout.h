#pragma once

#include "GameRebuild/match/match_types.h"
#include "engine/data/record.h"

#include <optional>
#include <string>

// Where the texts and pictures of one window stand, as authors have saved it. What an entry leaves out stays as built.
struct WindowLayout {
    static constexpr const char *PlayerCard = "Vantrel/ProfileUI/ProfileCardLayout.json",
                                *Summary = "Vantrel/MatchStats/FinalMatchSummaryLayout.json";

    struct ElementState {
        std::string path; // names from below the window down; a later one of the same path ends with "#2"
        std::optional<float> x, y, width, height, scaleX, scaleY, rotationZ, alpha;
        int fontSize = 0;
        RECORD(ElementState, path, x, y, width, height, scaleX, scaleY, rotationZ, alpha, fontSize)
    };
    struct LayoutFile {
        std::string version = "1";
        std::vector<ElementState> elements;
        RECORD(LayoutFile, version, elements)
    };
    struct Piece {
        Ref<Object> object;
        std::string path;
    };
    static std::vector<Piece> Pieces(const Object& window);
    static void Apply(const std::string& file, const Object& window);
};
