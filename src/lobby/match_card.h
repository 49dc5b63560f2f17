#pragma once

#include "engine/ui/build.h"

#include <string>

// A player before and after a match: his face, flag, name and way to the next level on a blue card.
struct MatchCard {
    static constexpr float Width = 258, Height = 434, Scale = 0.5725f; // as drawn, and on the home
    // Over the home's room: both cards, and the line between them.
    static constexpr float OwnX = 305.5f, OtherX = 575.5f, MiddleX = 440, Y = 378;

    engine::Ref<engine::Object> root, portrait;
    engine::Ref<ui::Image> progress, flag;
    engine::Ref<ui::Text> name, rank;
    engine::Vec2 bar{205, 39}; // when it is full

    void ShowLevel(int level, float toNext); // 0 to 1
};
MatchCard BuildMatchCard(engine::Ref<engine::Object> parent, const char* name, float x);
void FillWithLocalPlayer(MatchCard& card);
void ShowOwnLevel(MatchCard& card);

// A ring that fades out towards its beginning; turned, it says that somebody is looked for.
engine::Ref<engine::Sprite> SearchingRing();
// A mark of coins or winner points and how many.
engine::Ref<engine::Object> BuildAmount(engine::Ref<engine::Object> parent, const char* name,
                                        const std::string& picture, int64_t amount, float x, float y);
void ShowAmount(const engine::Object& block, int64_t amount);
// A part of a picture, which keeps its borders at any size.
void ShowPlate(ui::Image& image, const std::string& path, const engine::Rect& part, float border);
