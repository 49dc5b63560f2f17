// Sounds start in time and follow their switches, also without a device.
#include "running_engine.h"

#include "engine/audio/audio.h"
#include "engine/core/time.h"

#include <fstream>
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
    // Nine seconds, long enough to be read while they play.
    static Ref<AudioClip> LongFile()
    {
        constexpr uint32_t Rate = 8000, Bytes = 9 * Rate * 2;
        const auto file =
            std::filesystem::temp_directory_path() / ("vantrel-long-" + std::to_string(getpid()) + ".wav");
        std::ofstream out(file, std::ios::binary);
        const auto number = [&](uint32_t value, int size) { out.write(reinterpret_cast<const char*>(&value), size); };
        out << "RIFF";
        number(36 + Bytes, 4);
        out << "WAVEfmt ";
        for (const auto& [value, size] : {std::pair(16u, 4), {1, 2}, {1, 2}, {Rate, 4}, {Rate * 2, 4}, {2, 2}, {16, 2}})
            number(value, size);
        out << "data";
        number(Bytes, 4);
        out << std::string(Bytes, '\x11');
        out.close();
        return AudioClip::FromFile("long", file.string());
    }
    void PlayFor(double seconds)
    {
        for (const double end = Time::Outside() + seconds; Time::Outside() < end;) {
            engine->Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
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

TEST_F(SoundTest, LongSoundsAreReadWhileTheyPlayAndGoOnUnheard)
{
    const auto once = Source(), again = Source();
    once->clip = again->clip = LongFile();
    again->loop = true;
    for (const auto& source : {once, again}) source->Play(8.7f);
    PlayFor(0.15);
    EXPECT_NEAR(again->PlayTime(), 8.85f, 0.1f);
    PlayFor(0.5);
    EXPECT_FALSE(once->IsPlaying());
    EXPECT_NEAR(again->PlayTime(), 0.35f, 0.15f);
    again->SetMute(true);
    PlayFor(2.6); // the device rests by now
    again->SetMute(false);
    PlayFor(0.2);
    EXPECT_NEAR(again->PlayTime(), 3.15f, 0.2f);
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

TEST_F(SoundTest, AFileCutShortPlaysAsFarAsItGoes)
{
    std::ifstream whole(SOURCE_FOLDER "/assets/AudioClip/Music_cornerPub.ogg", std::ios::binary);
    std::string bytes(std::istreambuf_iterator<char>(whole), {});
    const std::string path = engine::Files::Folder() + "/music.ogg";
    std::ofstream(path, std::ios::binary) << bytes.substr(0, 20'000);
    const auto source = Source();
    source->clip = AudioClip::FromFile("music", path);
    ASSERT_TRUE(source->clip);
    source->Play();
    PlayFor(0.2);
    EXPECT_TRUE(source->IsPlaying());
    for (int i = 0; i < 40 && source->IsPlaying(); ++i) PlayFor(0.1);
    EXPECT_FALSE(source->IsPlaying());
}

// A headset is pulled out: its device fails, and the sounds go on with the next one. In a process of its own, since the
// library chooses its way out once.
TEST(SoundDeviceTest, MusicGoesOnWhenItsDeviceHasGone)
{
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto play = [] {
        const std::string folder =
            std::filesystem::temp_directory_path() / ("vantrel-device-" + std::to_string(getpid()));
        std::filesystem::create_directories(folder);
        std::filesystem::create_symlink("/dev/full", folder + "/out"); // nothing can be written there
        std::ofstream(folder + "/conf") << "[wave]\nfile = " << folder << "/out\n";
        setenv("ALSOFT_DRIVERS", "wave", 1);
        setenv("ALSOFT_CONF", (folder + "/conf").c_str(), 1);
        Options options;
        options.headless = true;
        options.dataFolder = folder;
        options.scenes = {"Test"};
        options.firstScene = "Test";
        bool wentOn = false;
        {
            Engine engine(options);
            engine.Step(2); // into the scene
            const auto source = Object::Create("Source")->Add<AudioSource>();
            source->clip = AudioClip::FromFile("music", SOURCE_FOLDER "/assets/AudioClip/Music_cornerPub.ogg");
            source->loop = true;
            source->Play();
            const auto playUntil = [&](bool playing) {
                for (const double end = Time::Outside() + 20;
                     source->IsPlaying() != playing && Time::Outside() < end;) {
                    engine.Step();
                    std::this_thread::sleep_for(std::chrono::milliseconds(10));
                }
                return source->IsPlaying() == playing;
            };
            const bool wasLost = playUntil(false);
            std::filesystem::remove(folder + "/out");
            wentOn = wasLost && playUntil(true);
        }
        std::filesystem::remove_all(folder);
        std::_Exit(wentOn ? 0 : 1);
    };
    EXPECT_EXIT(play(), testing::ExitedWithCode(0), "");
}

} // namespace
