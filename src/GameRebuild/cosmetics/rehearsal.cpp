#include "GameRebuild/cosmetics/rehearsal.h"

#include "GameRebuild/cosmetics/films/film_set.h"
#include "GameRebuild/cosmetics/films/flames.h"
#include "GameRebuild/cosmetics/films/solids.h"
#include "GameRebuild/cosmetics/sparks.h"

namespace {

class Rehearsal final : public engine::Component {
public:
    explicit Rehearsal(EffectStage& stage) : set(stage, {0, 0, 8, 8}, {0, 0}), flames(stage)
    {
        constexpr engine::Color Unseen{0, 0, 0, 0};
        set.Add("SPECK", set.World(), Solids().Ball({0, 0, 0}, 0.001f, 4).mesh);
        flames.AddComet({0, 0}, {0, 1}, 1, 1, 0, 0);
        stage.lamps.push_back({{0, 0}, 1, 1, Unseen});
        for (const bool isLight : {false, true}) {
            const auto shape = stage.AddShape("SPECK", isLight);
            shape->texture = EffectStage::SoftDisc();
            sparks::AddGlow(shape->triangles, {0, 0}, 1, Unseen);
        }
    }
    void Update() override
    {
        constexpr int Frames = 3;
        if (++shown > Frames) engine::Destroy(engine::Ref<engine::Object>(&Owner()));
    }

private:
    FilmSet set;
    Flames flames;
    int shown = 0;
};

} // namespace

void RehearseCelebrations()
{
    static bool isDone = false;
    if (std::exchange(isDone, true)) return;
    const auto stage = EffectStage::Open();
    stage->Owner().Add<Rehearsal>(*stage);
}
