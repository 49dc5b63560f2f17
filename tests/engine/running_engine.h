#pragma once

#include "engine/core/scenes.h"
#include "engine/engine.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/storage/files.h"
#include "engine/ui/build.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <unistd.h>

// A whole engine that draws into memory, with an empty scene; one in each process. Pixels are asked for as one looks at
// a picture: from the top left.
class RunningEngine : public testing::Test {
protected:
    void SetUp() override
    {
        engine::Options options;
        options.headless = true;
        options.width = 800;
        options.height = 400;
        options.fixedDelta = 1.0 / 60;
        options.dataFolder = std::filesystem::temp_directory_path() / ("vantrel-test-" + std::to_string(getpid()));
        options.scenes = {"Test"};
        options.firstScene = "Test";
        engine = std::make_unique<engine::Engine>(options);
        engine->Step(2);
    }

    void TearDown() override
    {
        const std::string folder = engine::Files::Folder();
        engine.reset();
        std::filesystem::remove_all(folder);
    }

    engine::Color32 Pixel(int x, int y)
    {
        int width = 0, height = 0;
        const auto pixels = engine->ScreenPixels(width, height);
        return pixels[size_t((height - 1 - y) * width + x)];
    }

    // A canvas whose units are the screen's pixels.
    engine::Ref<engine::Object> Canvas(int order = 1)
    {
        return &ui::CreateCanvas("Canvas", ui::Canvas::Scaling::Pixels, {}, order)->Owner();
    }
    engine::Ref<engine::Object> Box(engine::Ref<engine::Object> parent, engine::Color color, const ui::Place& place)
    {
        return ui::Build(parent, {"Box", ui::Box{color}, place});
    }
    engine::Ref<engine::Object> Camera(float halfHeight = 2)
    {
        const auto camera = engine::Object::Create("Camera")->Add<engine::Camera>();
        camera->isMain = true;
        camera->halfHeight = halfHeight;
        camera->Pose().SetPosition({0, 0, -10});
        return &camera->Owner();
    }

    void Press(int finger, float x, float y) { Feed(finger, engine::TouchPhase::Began, x, y); }
    void Move(int finger, float x, float y) { Feed(finger, engine::TouchPhase::Moved, x, y); }
    void Release(int finger, float x, float y) { Feed(finger, engine::TouchPhase::Ended, x, y); }
    void Tap(float x, float y)
    {
        Press(0, x, y);
        engine->Step(2);
        Release(0, x, y);
        engine->Step(2);
    }

    std::unique_ptr<engine::Engine> engine;

private:
    void Feed(int finger, engine::TouchPhase phase, float x, float y)
    {
        engine::Input::Feed(finger, phase, {x, float(engine::Screen::Height()) - y});
    }
};

inline const engine::Color32 Red{255, 0, 0, 255}, Green{0, 255, 0, 255}, Blue{0, 0, 255, 255}, Dark{0, 0, 0, 255};
inline constexpr engine::Color RedInk{1, 0, 0}, GreenInk{0, 1, 0}, BlueInk{0, 0, 1};
namespace engine {
inline void PrintTo(Color32 c, std::ostream* out)
{
    *out << "rgba " << int(c.r) << " " << int(c.g) << " " << int(c.b) << " " << int(c.a);
}
} // namespace engine
