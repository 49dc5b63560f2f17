#pragma once

#include "match/cosmetics/films/black.h"
#include "match/cosmetics/films/film.h"

// What the black eight ball's films share: the ring of light in the cloth on which it rises and goes, and the room that
// darkens around it.
class BlackFilm : public Film {
protected:
    static constexpr engine::Vec2 Floor{-285, -325};

    explicit BlackFilm(EffectStage& stage);
    void ShowRing(float time, float ambient);

    EffectStage& stage;
    engine::Ref<ui::Shape> shade, ring, behind;
    FilmSet set;
    Black black;
};
