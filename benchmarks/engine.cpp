#include "figures.h"

#include "engine/audio/audio.h"
#include "engine/audio/device.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/engine.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/gpu.h"
#include "engine/gui/gui.h"
#include "engine/storage/assets.h"
#include "engine/ui/build.h"

#include <chrono>
#include <filesystem>
#include <thread>
#include <unistd.h>

using namespace engine;

namespace {

Options Headless(const std::string& dataFolder)
{
    Options options;
    options.headless = true;
    options.dataFolder = dataFolder;
    options.fixedDelta = 1.0 / 60;
    options.scenes = {"Bench"};
    options.firstScene = "Bench";
    return options;
}

Engine& Running()
{
    // One for each process: nobody else may use it meanwhile.
    static const struct Folder {
        const std::string path = std::filesystem::temp_directory_path() / ("vantrel-bench-" + std::to_string(getpid()));
        ~Folder() { std::filesystem::remove_all(path); }
    } folder;
    static Engine engine(Headless(folder.path));
    return engine;
}

// A ball that rolls: it moves and turns in every frame.
struct Rolling final : Component {
    void Update() override
    {
        angle += 3;
        Pose().SetLocalRotation(Euler(angle, angle, 0));
        Pose().SetLocalPosition({std::sin(angle * DegToRad) * 4, Pose().LocalPosition().y, 0});
    }
    float angle = 0;
};

// A text that changes now and then, as scores and clocks do.
struct Counting final : Component {
    void LateUpdate() override
    {
        if (++frame % 60 == 0) Owner().Get<ui::Text>()->SetValue("Score " + std::to_string(frame / 60));
    }
    int frame = 0;
};

struct Panel final : Component {
    explicit Panel(float y) : y(y) {}
    void OnGui() override
    {
        gui::Fill({10, y, 160, 24}, {0, 0, 0, 0.5f});
        TextStyle style;
        style.size = 16;
        gui::Label({10, y, 160, 24}, "A panel of the match", style);
    }
    float y;
};

// 25 sprites, 22 lit balls, 60 texts on 3 canvases and 10 members of the immediate-mode GUI.
void BuildMatchLikeScene()
{
    const auto camera = Object::Create("Camera")->Add<Camera>();
    camera->isMain = true;
    camera->Pose().SetPosition({0, 0, -10});
    for (int i = 0; i < 25; ++i) {
        const auto sprite = Object::Create("Sprite")->Add<SpriteRenderer>();
        sprite->sprite = Assets::Sprite(i == 0 ? "OriginalVideoUI/LevelPairs/Pair_01_02_Table"
                                               : "VRXMobileClassicStatusV357/redScoreCircle");
        sprite->SetSortingOrder(i);
        sprite->Pose().SetPosition({float(i % 5) * 2 - 4, float(i / 5) * 1.5f - 3, 0});
    }
    for (int i = 0; i < 22; ++i) {
        const auto ball = Object::Create("Ball");
        ball->transform.SetLocalPosition({0, float(i) * 0.4f - 4, 0});
        ball->transform.SetLocalScale(0.35f);
        ball->Add<Rolling>();
        const auto mesh = ball->Add<MeshRenderer>();
        mesh->mesh = Mesh::Square();
        mesh->material = Material::Create("ZQOriginalSnooker/OriginalURPLit");
        mesh->material->SetTexture("_MainTex", Assets::Texture("vantrelglobal/BallSkins/Ball_Texture_cornerPub_R"));
        mesh->SetSortingOrder(210);
    }
    for (int c = 0; c < 3; ++c) {
        const auto canvas = ui::CreateCanvas("Canvas", ui::Canvas::Scaling::Expand, {1280, 720}, 100 + c);
        for (int i = 0; i < 20; ++i) {
            const auto text = ui::Build(Ref<Object>(&canvas->Owner()),
                                        {"Text", ui::Label{"Text " + std::to_string(i), 20},
                                         ui::TopLeft{float(c) * 400 + 10, float(i) * 34 + 10, 300, 30}});
            text->Add<Counting>();
        }
    }
    for (int i = 0; i < 10; ++i) Object::Create("GUI member")->Add<Panel>(float(i) * 30 + 300);
}

void Frame(benchmark::State& state, bool draws)
{
    Engine& engine = Running();
    Scenes::Load("Bench");
    engine.Step();
    BuildMatchLikeScene();
    engine.Step(10); // pictures and glyphs reach the card
    Gpu::draws = draws;
    for (auto _ : state) engine.Step();
    Gpu::draws = true;
}
void FrameWithoutCard(benchmark::State& state) { Frame(state, false); }
void FrameInSoftware(benchmark::State& state) { Frame(state, true); }

void Unchanged(benchmark::State& state)
{
    Engine& engine = Running();
    Scenes::Load("Bench");
    engine.Step();
    const auto canvas = ui::CreateCanvas("Canvas", ui::Canvas::Scaling::Expand, {1280, 720}, 1);
    std::vector<Ref<ui::Text>> texts;
    for (int i = 0; i < 300; ++i)
        texts.push_back(
            ui::Build(Ref<Object>(&canvas->Owner()), {"Text", ui::Label{"What it says"}, ui::Fill{}})->Get<ui::Text>());
    for (auto _ : state) {
        for (const auto& text : texts) text->SetValue("What it says");
        for (int i = 0; i < 100; ++i) benchmark::DoNotOptimize(FindObject("NOT THERE"));
    }
}

void Churn(benchmark::State& state)
{
    Engine& engine = Running();
    Scenes::Load("Bench");
    engine.Step();
    std::vector<Ref<Object>> made(2000);
    for (auto _ : state) {
        for (auto& object : made) {
            object = Object::Create("Short-lived");
            object->Add<SpriteRenderer>();
        }
        for (const auto& object : made) Destroy(object);
        World::RemoveDestroyed();
    }
}

// From the contact of two balls to the moment at which the device plays it.
void SoundDelay(benchmark::State& state)
{
    Engine& engine = Running();
    Scenes::Load("Bench");
    engine.Step();
    const auto source = Object::Create("Balls")->Add<AudioSource>();
    source->clip = Assets::Audio("AudioClip/ballHit");
    if (!source->clip) return state.SkipWithError("run it where the assets are");
    source->loop = true; // a busy machine may look away for longer than a click lasts
    source->Play();      // the device may have rested
    engine.Step(30);
    for (auto _ : state) {
        const double contact = Time::Outside();
        source->Play();
        while (source->PlayTime() <= 0) Mixer::Update();
        state.SetIterationTime(Time::Outside() - contact + SoundDevice::SecondsAhead());
        std::this_thread::sleep_for(std::chrono::milliseconds(7)); // anywhere between two pieces of the mixer
    }
}

// A whole start of the game's engine, from nothing to the first picture of a match's room.
void Start(benchmark::State& state)
{
    setenv("PROGRAM", std::filesystem::canonical("/proc/self/exe").c_str(), 1); // whatever signs its folder's name has
    for (auto _ : state)
        if (std::system("\"$PROGRAM\" --start") != 0) state.SkipWithError("it did not start");
}

int StartOnce()
{
    Engine& engine = Running();
    engine.Step();
    BuildMatchLikeScene();
    engine.Step();
    return 0;
}

} // namespace

int main(int argc, char** argv)
{
    if (argc > 1 && std::string(argv[1]) == "--start") return StartOnce();
    const auto add = [](const char* name, void (*run)(benchmark::State&)) {
        return benchmark::RegisterBenchmark(name, run)->Unit(benchmark::kMillisecond);
    };
    add("engine.frame_cpu", FrameWithoutCard);
    add("engine.frame_software", FrameInSoftware);
    add("engine.unchanged", Unchanged);
    add("engine.churn", Churn);
    add("engine.start", Start)->Iterations(3);
    add("sound.delay", SoundDelay)->UseManualTime()->Iterations(100);
    return PrintFigures(argc, argv);
}
