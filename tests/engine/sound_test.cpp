// Sounds start in time and follow their switches, also without a device.
#include "running_engine.h"

#include "engine/audio/audio.h"

#include <thread>

namespace {

using namespace engine;

class SoundTest : public RunningEngine {
protected:
    static Ref<AudioClip> Tone(const char* name, float seconds)
    {
        constexpr int Rate = 8000;
        std::vector<float> samples(size_t(seconds * Rate));
        for (size_t i = 0; i < samples.size(); ++i) samples[i] = std::sin(float(i) * 0.3f) * 0.2f;
        return AudioClip::FromSamples(name, std::move(samples), Rate);
    }
    Ref<AudioSource> Source() { return Object::Create("Source")->Add<AudioSource>(); }
};

TEST_F(SoundTest, ManyStrokesSoundAtOnceAndEachIsHeard)
{
    const auto source = Source();
    const auto knock = Tone("knock", 0.3f);
    Mixer::TakeStarted();
    for (int i = 0; i < 33; ++i) {
        source->PlayOnce(knock, 0.5f);
        engine->Step();
    }
    EXPECT_EQ(Mixer::TakeStarted().size(), 33u);
}

TEST_F(SoundTest, AClipStartsWhereItIsToldAndPausesWithTheListener)
{
    const auto music = Source(), click = Source();
    music->clip = Tone("music", 4);
    music->Play(1.5f);
    EXPECT_NEAR(music->PlayTime(), 1.5f, 0.1f);
    click->ignoresListener = true;
    click->clip = Tone("click", 2);
    click->loop = true;
    click->Play();
    AudioListener::SetPaused(true);
    engine->Step(2);
    EXPECT_TRUE(click->IsPlaying());
    const float stopped = music->PlayTime();
    std::this_thread::sleep_for(std::chrono::milliseconds(60));
    EXPECT_NEAR(music->PlayTime(), stopped, 0.02f);
    AudioListener::SetPaused(false);
    music->SetMute(true);
    EXPECT_TRUE(music->IsPlaying()); // muted music plays on
}

TEST_F(SoundTest, WithoutAClipNothingHappens)
{
    const auto source = Source();
    source->PlayOnce({});
    source->Play();
    engine->Step();
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_FALSE(AudioClip::FromFile("broken", "/dev/null"));
}

} // namespace
