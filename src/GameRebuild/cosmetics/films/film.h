#pragma once

#include "GameRebuild/cosmetics/films/black.h"

#include <memory>

// One film: whatever it shows follows from the time since it began.
class Film {
public:
    virtual ~Film() = default;
    virtual void Show(float time) = 0;
};

std::unique_ptr<Film> SupercarRun(EffectStage& stage);
std::unique_ptr<Film> PoolShot(EffectStage& stage);
std::unique_ptr<Film> FireAttack(EffectStage& stage);
std::unique_ptr<Film> NoobBanner(EffectStage& stage);
std::unique_ptr<Film> PeruDance(EffectStage& stage);

// What the black eight ball's films share: the ring of light in the cloth on which it rises and goes, and the room that
// darkens around it.
class BlackFilm : public Film {
protected:
    static constexpr engine::Vec2 Floor{-285, -325};

    BlackFilm(EffectStage& stage, const engine::Rect& seen);
    void ShowRing(float time, float ambient);

    EffectStage& stage;
    engine::Ref<ui::Shape> shade, ring;
    FilmSet set;
    Black black;
};

// A number of its own for the nth of many, from 0 to 1, the same at every showing.
inline float Lot(int n, int salt)
{
    uint32_t h = uint32_t(n) * 374761393u + uint32_t(salt) * 668265263u;
    h = (h ^ (h >> 13)) * 1274126177u;
    return float((h ^ (h >> 16)) & 0xffff) / 65536;
}
