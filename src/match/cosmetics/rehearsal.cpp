/*
 * Draws and loads what celebrations need before a show. RehearseCelebrations puts a few specimens
 * far off the screen for some frames, once while the program runs. PrepareCelebrations can be
 * asked again and again: its first call starts a component that works off props and sounds update
 * by update, and later calls tell whether that component has gone. ForgetCelebrations ends such
 * work and lets the next call begin it anew.
 */
#include "match/cosmetics/rehearsal.h"

#include "engine/storage/assets.h"
#include "kit/layers.h"
#include "match/cosmetics/films/cinematic.h"
#include "match/cosmetics/films/film_set.h"
#include "match/cosmetics/films/flames.h"
#include "match/cosmetics/films/solids.h"
#include "match/cosmetics/programmed_celebration.h"
#include "match/cosmetics/sparks.h"

namespace {

constexpr engine::Vec2 OffScreen{-9000, 0};

class Rehearsal final : public engine::Component {
public:
    explicit Rehearsal(EffectStage& stage) : set(stage, OffScreen, {9, 9}), flames(stage)
    {
        stage.Owner().Get<ui::Canvas>()->SetSortingOrder(kit::layer::Rehearsal);
        // With no alpha the glows and the lamp are handed over for drawing, yet add nothing to
        // see.
        constexpr engine::Color Unseen{0, 0, 0, 0};
        set.Add("SPECK", set.World(), Solids().Ball({0, 0, 0}, 0.02f, 4).mesh);
        flames.AddComet({0, 0}, {0, 1}, 1, 1, 0, 0);
        flames.AddBlast({0, 0}, 1, 0, 0);
        stage.lamps.push_back({{0, 0}, 1, 1, Unseen});
        for (const auto& disc : {stage.AddLight("SPECK"), stage.AddShade("SPECK")})
            sparks::AddGlow(disc->triangles, {0, 0}, 1, Unseen);
    }
    void Update() override
    {
        // Counted after the light is set, so there are five updates: black, white, black, white,
        // black, and then shown is 5 and the object goes.
        constexpr int Frames = 4;
        set.Light({0, 0, 0}, engine::White * float(shown % 2)); // bodies are drawn otherwise beside a fire
        if (++shown > Frames) engine::Destroy(engine::Ref<engine::Object>(&Owner()));
    }

private:
    FilmSet set;
    Flames flames;
    int shown = 0;
};

// Brings one body after the other to the card, and has the sounds read meanwhile.
class Preparation final : public engine::Component {
public:
    explicit Preparation(EffectStage& stage) : set(stage, OffScreen)
    {
        for (const auto& more : {VRXCinematic3DCelebrationsV2::Sounds(), VRXProgrammedCelebrationGraphicV1::Sounds()})
            sounds.insert(sounds.end(), more.begin(), more.end());
    }
    void Update() override
    {
        // The prop of the previous update goes only now, so that a frame lies between its making
        // and its end.
        if (last) engine::Destroy(last);
        if (!sounds.empty()) {
            engine::Assets::Audio(sounds.back());
            sounds.pop_back();
        }
        // Props do not wait for the sounds. The end comes in the first update that finds no prop
        // to build and no sound left.
        if (Prop* prop = Prop::NextToBuild())
            last = set.Add("PROP", set.World(), *prop);
        else if (sounds.empty()) {
            FilmSet::MakeSparePicture(); // one more, since there are films with two sets
            engine::Destroy(engine::Ref<engine::Object>(&Owner()));
        }
    }

private:
    FilmSet set;
    engine::Ref<engine::Object> last;
    std::vector<std::string> sounds;
};
engine::Ref<Preparation> preparation;
bool isPrepared = false;

} // namespace

void RehearseCelebrations()
{
    static bool isDone = false;
    if (std::exchange(isDone, true)) return;
    const auto stage = EffectStage::Open();
    stage->Owner().Add<Rehearsal>(*stage);
}

bool PrepareCelebrations()
{
    if (!std::exchange(isPrepared, true)) {
        const auto stage = EffectStage::Open();
        preparation = stage->Owner().Add<Preparation>(*stage);
    }
    return !preparation;
}

void ForgetCelebrations()
{
    // A match can end while the preparation is still under way.
    if (preparation) engine::Destroy(engine::Ref<engine::Object>(&preparation->Owner()));
    FilmSet::ForgetPictures();
    isPrepared = false;
    Prop::ForgetAll();
}
