// What reaches the screen, in which order, and through off-screen pictures.
#include "running_engine.h"

#include "engine/core/frame.h"
#include "engine/graphics/gpu.h"
#include "engine/graphics/picture_memory.h"
#include "engine/graphics/still_world.h"
#include "engine/gui/gui.h"
#include "engine/storage/assets.h"
#include "engine/storage/pictures_ahead.h"

#include <SDL.h>

#include <atomic>
#include <thread>

namespace {

using namespace engine;

// Builds small scenes in a running engine and reads back the colours of single pixels. A test
// places a camera and things to draw, lets the engine step, and then asks World or Pixel; a change
// is seen only after a step has drawn it. Colours are plain ones on a dark ground, so one pixel in
// the right place tells whether a thing was drawn, left out or covered.
class PictureTest : public RunningEngine {
protected:
    // The white sprite is one unit wide, which makes 100 pixels, so it reaches half a unit to each
    // side of its place.
    Ref<SpriteRenderer> Square(const char* name, Color color, Vec2 at, int order)
    {
        const auto square = Object::Create(name)->Add<SpriteRenderer>();
        square->sprite = Sprite::White();
        square->color = color;
        square->SetSortingOrder(order);
        square->Pose().SetPosition(Vec3(at, 0));
        return square;
    }
    // The camera shows 8 x 4 units on 800 x 400 pixels.
    Color32 World(float x, float y) { return Pixel(int(400 + x * 100), int(200 - y * 100)); }
};

// Works against Hides: each frame the sprite is switched on in Update and off again in LateUpdate.
// Drawing has to go by the state after both, or the sprite would flash.
struct Shows final : Component {
    static constexpr int Order = -32000;
    void Update() override { Owner().Get<SpriteRenderer>()->SetEnabled(true); }
};
struct Hides final : Component {
    static constexpr int Order = 40100;
    void LateUpdate() override { Owner().Get<SpriteRenderer>()->SetEnabled(false); }
};

TEST_F(PictureTest, WhatALatePassHidesNeverShowsAPixel)
{
    Camera();
    const auto sprite = Square("Flashing", RedInk, {0, 0}, 1);
    sprite->Owner().Add<Shows>();
    sprite->Owner().Add<Hides>();
    // Looks at each frame, since a flash in one of them would be gone by the next.
    for (int i = 0; i < 5; ++i) {
        engine->Step();
        EXPECT_EQ(World(0, 0), Dark);
    }
}

TEST_F(PictureTest, AWorldThatStandsIsShownAgainUntilSomethingInItChanges)
{
    Camera();
    Square("Ground", BlueInk, {-2, 0}, 0);
    const auto sprite = Square("Still", RedInk, {0, 0}, 1);
    // The wish is repeated before each frame, as a game would do it.
    const auto steps = [&](int count) {
        while (count-- > 0) {
            StillWorld::Want();
            engine->Step();
        }
    };
    Gpu::draws = false; // the window is hidden: there is nothing to keep
    steps(4);
    Gpu::draws = true;
    // The first frame after the window is back must draw the world and not show a picture that was
    // never made.
    steps(1);
    EXPECT_EQ(World(0, 0), Red);
    const auto moving = Square("Moving", GreenInk, {0, 1.5f}, 2);
    const auto plate = Box(Canvas(), GreenInk, ui::TopLeft{0, 0, 50, 50});
    // Turned by 90 degrees the square mesh is a line to the camera, yet its material draws a round
    // ball. If the room it takes were measured by the flat mesh, the ball would leave traces
    // behind when it moves.
    const auto ball = Object::Create("Ball, seen from the side")->Add<MeshRenderer>();
    ball->mesh = Mesh::Square();
    ball->material = Material::Create("vantrelglobal/Shaders/VantrelGlobalBall");
    ball->SetSortingOrder(3);
    ball->Pose().SetLocalRotation(Euler(0, 90, 0));
    ball->Pose().SetPosition({0, -1, 0});
    // Four frames for the new things to settle before the counting starts.
    steps(4);
    EXPECT_NE(World(0.4f, -1), Dark);
    const double copied = Gpu::copied;
    for (const float x : {-2.0f, 2.0f, -3.0f}) { // what it leaves is shown again, and no more than that
        moving->Pose().SetPosition({x, 1.5f, 0});
        ball->Pose().SetPosition({x, -1, 0});
        // Brings the plate along in canvas units: x = -3 gives 100, so it covers 100 to 150 across
        // and 300 to 350 down, with its middle at (125, 325).
        plate->transform.SetAnchoredPosition({400 + x * 100, -300});
        steps(1);
    }
    EXPECT_GT(Gpu::copied, copied) << "all is drawn anew";
    // A fifth of three full screens: 3 x 320000 x 0.2 = 192000. Copying the whole screen each time
    // would come to 960000.
    EXPECT_LT(Gpu::copied, copied + 3 * 800 * 400 * 0.2);
    // The places that were left have to be dark again: first where things stood at the start, then
    // where they were at x = 2.
    EXPECT_EQ(World(0, 1.5f), Dark);
    EXPECT_EQ(World(0.4f, -1), Dark);
    EXPECT_EQ(World(2, 1.5f), Dark);
    EXPECT_EQ(World(-3, 1.5f), Green);
    EXPECT_EQ(Pixel(625, 325), Dark);
    EXPECT_EQ(Pixel(125, 325), Green);
    EXPECT_EQ(World(0, 0), Red);
    // Now something moves that had stood still and was part of the kept picture. That has to be
    // made anew, or the square would be seen in both places.
    sprite->Pose().SetPosition({2, 0, 0});
    steps(1);
    EXPECT_EQ(World(0, 0), Dark);
    EXPECT_EQ(World(2, 0), Red);
    EXPECT_EQ(World(-2, 0), Blue);
    Screen::SetSmoothing(4); // in the middle of a match
    steps(2);
    EXPECT_EQ(World(-2, 0), Blue);
}

TEST_F(PictureTest, TextsAreTranslatedAfterAllCodeHasWrittenThem)
{
    const auto text = ui::Build(Canvas(), {"Text", ui::Label{"Shop", 20}, ui::Fill{}})->Get<ui::Text>();
    // Runs after the game's code in the same frame and changes what is shown, while Value stays as
    // the game wrote it.
    const auto translator = FrameEvents::BeforeCanvases.Subscribe(text, [&] { text->SetShown("Boutique"); });
    text->SetValue("Shop");
    engine->Step();
    EXPECT_EQ(text->Value(), "Shop"); // what the game wrote
    EXPECT_EQ(text->Shown(), "Boutique");
    // The width follows the shown text, not the value: "Boutique" needs far more room than "Shop".
    const float translated = text->PreferredWidth();
    text->SetShown("Shop");
    EXPECT_GT(translated, text->PreferredWidth() * 1.3f); // at once, without a frame between
}

// Others choose them, and would write across everybody's screen.
TEST_F(PictureTest, ANameOfOneEndlessWordStaysInItsBox)
{
    const auto name =
        ui::Build(Canvas(), {"Name", ui::Label{std::string(128, 'W'), 40, ui::Bold, White}, ui::Centre{0, 0, 200, 50}})
            ->Get<ui::Text>();
    // Marks the text as one that others wrote, which keeps it to its box.
    name->foreign = true;
    engine->Step(2);
    int width = 0, height = 0, inside = 0;
    const auto pixels = engine->ScreenPixels(width, height);
    for (size_t i = 0; i < pixels.size(); ++i) {
        if (pixels[i].r < 128) continue;
        // The index modulo the width is the column. The box reaches 100 pixels to each side of the
        // middle; 15 more are allowed.
        ASSERT_NEAR(int(i) % width, width / 2, 115);
        ++inside;
    }
    // Without this a name that isn't drawn at all would pass too.
    EXPECT_GT(inside, 500);
}

TEST_F(PictureTest, SpritesSortByOrderThenDistanceThenAge)
{
    Camera();
    Square("older", RedInk, {0, 0}, 1);
    Square("newer", GreenInk, {0, 0}, 1);
    // The comma makes sure that the frame is drawn before the pixel is read.
    EXPECT_EQ((engine->Step(), World(0, 0)), Green);
    FindObject("older")->transform.SetPosition({0, 0, -1}); // nearer
    EXPECT_EQ((engine->Step(), World(0, 0)), Red);
    // The older one is still nearer, so this shows that the order counts before the distance.
    FindObject("newer")->Get<SpriteRenderer>()->SetSortingOrder(2);
    EXPECT_EQ((engine->Step(), World(0, 0)), Green);
}

TEST_F(PictureTest, SmoothingGivesEdgesTonesBetween)
{
    Camera();
    // Slanted, because upright edges that fall between two pixels have no tones between, even when
    // smoothed.
    Square("slanted", RedInk, {0, 0}, 1)->Pose().SetLocalRotation(TurnZ(20));
    const auto tones = [this] {
        engine->Step();
        int width = 0, height = 0;
        const auto pixels = engine->ScreenPixels(width, height);
        // Counts pixels that are neither nearly dark nor nearly full red. Without smoothing each
        // pixel is one or the other.
        return std::count_if(pixels.begin(), pixels.end(), [](Color32 p) { return p.r > 20 && p.r < 235; });
    };
    EXPECT_EQ(tones(), 0);
    Screen::SetSmoothing(4);
    EXPECT_GT(tones(), 100);
    // The setting belongs to Screen and would stay for the tests after this one.
    Screen::SetSmoothing(1);
}

TEST_F(PictureTest, ASimplerQualityShowsTheSame)
{
    Camera();
    const auto corner = Square("corner", White, {2, 1}, 1);
    const auto picture = Texture::Create(8, 8, Red);
    picture->sampling = {.filter = Texture::Filter::Trilinear, .mips = true, .anisotropy = 4};
    corner->sprite = Sprite::Create(picture, {.pixelsPerUnit = 8});
    // Draws with half the lines: 800 x 400 becomes 400 x 200, while places and sizes in the game
    // stay as they were.
    Screen::SetLines(0, 0.5f);
    Texture::SetQuality(true, true);
    engine->Step();
    int width = 0, height = 0;
    engine->ScreenPixels(width, height);
    EXPECT_EQ(std::pair(width, height), std::pair(400, 200));
    EXPECT_EQ(Screen::Width(), 800) << "touches and texts count as before";
    // The corner at (2, 1) would be at (600, 100) in full size and is at (300, 50) here. It is 50
    // pixels high, so row 120 lies outside it.
    EXPECT_EQ(Pixel(300, 50), Red);
    EXPECT_EQ(Pixel(300, 120), Dark);
    Screen::SetLines(0);
    Texture::SetQuality(false, false);
}

TEST_F(PictureTest, ALitBallIsASphereWithItsPictureAndCleanEdges)
{
    Camera();
    const auto ball = Object::Create("Ball")->Add<MeshRenderer>();
    ball->mesh = Mesh::Square();
    ball->material = Material::Create("ZQOriginalSnooker/OriginalURPLit");
    ball->material->SetTexture("_MainTex", Texture::Create(4, 4, Red));
    ball->Pose().SetLocalScale(2);
    engine->Step();
    // The square reaches from -1 to 1. This point is 1.34 from the middle and so outside the
    // circle, though inside the mesh.
    EXPECT_EQ(World(0.95f, 0.95f), Dark); // a corner of its square
    const Color32 middle = World(0, 0), low = World(0, -0.8f);
    EXPECT_GT(middle.r, 120);
    EXPECT_LT(middle.g, 90);
    EXPECT_GT(middle.r, low.r); // light comes from above
}

TEST_F(PictureTest, AnOffscreenPictureDrawnAgainLooksLikeTheThingItself)
{
    Camera();
    const auto half = Color(1, 0, 0, 0.5f);
    Square("ground", BlueInk, {0, 0}, 0)->Pose().SetLocalScale({8, 4, 1});
    Square("direct", half, {-2, 0}, 1);
    const auto hidden = Square("hidden", half, {0, 0}, 1);
    hidden->Owner().SetLayer(29);
    // Takes layer 29 away from the main camera, so that the hidden square shows up only through
    // the other one's picture.
    FindObject("Camera")->Get<engine::Camera>()->layers = ~(1u << 29);

    const auto other = Object::Create("Other")->Add<engine::Camera>();
    other->layers = 1u << 29;
    // The ground must be transparent, or the picture would cover the blue with its own background.
    other->background = Clear;
    // A view one unit high on 100 pixels: the square fills the picture exactly, at the same scale
    // as on the screen.
    other->halfHeight = 0.5f;
    other->depth = -1;
    other->target = RenderTarget::Create(100, 100);
    other->Pose().SetPosition({0, 0, -10});
    const auto again = Square("again", White, {2, 0}, 1);
    again->sprite = Sprite::Create(other->target->Picture());
    engine->Step(2);
    const Color32 direct = World(-2, 0), copied = World(2, 0);
    EXPECT_NEAR(direct.r, copied.r, 1);
    EXPECT_NEAR(direct.b, copied.b, 1);
    // Half of 255. If the alpha were applied twice on the way through the picture, red would come
    // to about 64.
    EXPECT_NEAR(direct.r, 128, 2);
    EXPECT_EQ(World(0, 0), Blue);
}

TEST_F(PictureTest, LooksTheSameAfterThePhoneTookTheCardAway)
{
    Camera();
    Square("Sprite", RedInk, {-2, 0}, 1);
    const Ref<Object> ball = Object::Create("Body");
    ball->Add<MeshRenderer>()->mesh = Mesh::Square();
    const Ref<Object> canvas = Canvas();
    ui::Build(canvas, {"Text", ui::Label{"Shop", 40}, ui::Fill{}});
    // A turned box can't be cut out by an upright rectangle, so this mask takes another way of
    // drawing that also has to survive.
    const auto turned = ui::Build(canvas, {"Turned", ui::Empty{}, ui::Centre{200, 0, 80, 80}});
    turned->transform.SetLocalRotation(TurnZ(30));
    turned->Add<ui::RectMask>();
    Box(turned, GreenInk, ui::Centre{0, 0, 300, 300});
    engine->Step(2);
    int width = 0, height = 0;
    const auto before = engine->ScreenPixels(width, height);

    SDL_Window* const window = SDL_GL_GetCurrentWindow();
    // With the context everything on the card is gone: textures, buffers and programs. The new one
    // becomes current when it is created, and the event comes last because the engine answers it
    // by building everything again.
    SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
    ASSERT_TRUE(SDL_GL_CreateContext(window));
    SDL_Event event{};
    event.type = SDL_RENDER_DEVICE_RESET;
    SDL_PushEvent(&event);
    engine->Step(2);
    EXPECT_TRUE(engine->ScreenPixels(width, height) == before);
    EXPECT_EQ(World(-2, 0), Red);
}

TEST_F(PictureTest, ThingsFarFromTheMiddleOfTheWorldStandStill)
{
    const auto camera = Camera();
    // This far out a float can tell apart steps of about 0.0005 units, and sums of such large
    // numbers lose more. The square has to reach from column 350 to 450 all the same.
    camera->transform.SetPosition({5100, 5100, 5090});
    Square("far", RedInk, {5100, 5100}, 1)->Pose().SetPosition({5100, 5100, 5100});
    engine->Step();
    EXPECT_EQ(Pixel(449, 200), Red); // its edges are where they should be, to the pixel
    EXPECT_EQ(Pixel(451, 200), Dark);
    EXPECT_EQ(Pixel(351, 200), Red);
    EXPECT_EQ(Pixel(348, 200), Dark);
}

struct Corner final : Component {
    void OnGui() override { gui::Fill({0, 0, 20, 20}, GreenInk); }
};

TEST_F(PictureTest, ACopyOfTheScreenHoldsEverythingOnIt)
{
    Camera();
    Square("world", RedInk, {0, 0}, 1);
    Object::Create("Gui")->Add<Corner>();
    engine->Step();
    const auto copy = CopyScreen();
    ASSERT_TRUE(copy);
    EXPECT_EQ(copy->At(400, 200), Red);
    // The corner was filled from the top, so in 400 rows counted from the bottom its fifth is row
    // 395.
    EXPECT_EQ(copy->At(5, 395), Green); // rows run from the bottom
}

TEST_F(PictureTest, AScriptPutsItWhereItSaysAlsoBehindABlank)
{
    // The name has a blank in it, so the command must take the rest of the line and not just the
    // next word.
    const std::string file = Files::Folder() + "/My Games (1).png";
    ASSERT_TRUE(ScriptPlayer(*engine, "shot " + file + "\n").Run());
    EXPECT_TRUE(std::filesystem::exists(file));
}

TEST_F(PictureTest, APictureThatLeftMemoryComesBackAndItsEditedPixelsStay)
{
    Camera();
    int painted = 0;
    // Nothing is painted until somebody needs the pixels. The first frame paints them, hands them
    // to the card and lets them go; Sample then needs them here and has them painted a second
    // time.
    const auto texture = PictureMemory::Painted(2, 2, [&] {
        ++painted;
        return std::vector<Color32>(4, Red);
    });
    const auto square = Square("picture", White, {0, 0}, 1);
    square->sprite = Sprite::Create(texture, {.pixelsPerUnit = 2});
    EXPECT_EQ(painted, 0);
    engine->Step();
    EXPECT_EQ(World(0, 0), Red);
    EXPECT_FALSE(texture->HasPixels());
    EXPECT_EQ(texture->Sample(0.5f, 0.5f).r, 1);
    EXPECT_EQ(painted, 2) << "the card had the only copy";
    {
        // While this lives the pixels stay in memory across a frame, so they needn't be painted a
        // third time.
        const auto held = PictureMemory::Hold(*texture);
        engine->Step();
        EXPECT_TRUE(texture->HasPixels());
        EXPECT_EQ(painted, 2);
    }
    // The painter only knows red. Once edited the pixels can't be got from it again, so they have
    // to stay in memory, even after they went to the card.
    for (Color32& pixel : texture->Edit()) pixel = Blue;
    engine->Step(2);
    EXPECT_EQ(World(0, 0), Blue);
    EXPECT_EQ(texture->At(0, 0), Blue);
}

TEST_F(PictureTest, PicturesReachTheCardAheadAPieceAFrame)
{
    Assets::Open(SOURCE_FOLDER "/assets");
    const std::string path = "OriginalVideoUI/LevelPairs/Pair_01_02_Table";
    // The second path doesn't exist and must not keep the queue waiting for ever.
    Assets::LoadAhead({path, "not/there"});
    // Pictures arrive bit by bit over several frames, so the engine has to keep stepping; the
    // number of rounds ends the wait if something hangs.
    for (int i = 0; i < 2000 && PicturesAhead::Any(); ++i) {
        engine->Step();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_FALSE(PicturesAhead::Any());
    const auto texture = Assets::Texture(path);
    // Nothing has drawn it yet, so it can only have got there ahead of time.
    ASSERT_TRUE(texture && Gpu::IsOnCard(*texture));
    Camera();
    const auto table = Square("table", White, {0, 0}, 1);
    table->sprite = Sprite::Create(texture, {.pixelsPerUnit = 200});
    engine->Step();
    const Color32 cloth = ToBytes(texture->Sample(0.5f, 0.5f)), seen = World(0, 0);
    // 200 picture pixels to a unit on 100 of the screen: it is shown at half its size, and
    // neighbours are mixed, hence the tolerance.
    EXPECT_NEAR(seen.r, cloth.r, 12);
    EXPECT_NEAR(seen.g, cloth.g, 12);
}

TEST_F(PictureTest, WhatIsDrawnBeforeItWasBroughtIsNoLongerOnItsWay)
{
    Assets::Open(SOURCE_FOLDER "/assets");
    const std::string path = "VRXMatchHudClassicV1/CuesTab";
    Assets::LoadAhead({path});
    Camera();
    Square("tab", White, {0, 0}, 1)->sprite = Assets::Sprite(path);
    // Drawn at once, without waiting for the picture to be brought. That has to load it on the
    // spot and take it off the list, or it would be loaded twice.
    engine->Step();
    EXPECT_FALSE(PicturesAhead::Any());
}

TEST_F(PictureTest, PicturesThatOtherThreadsPaintArePaintedOnceAndThereWhenTheyAreDrawn)
{
    Camera();
    constexpr int Many = 50;
    // Atomic, because the painters run on other threads and each adds the pixels of the rows it
    // was given.
    std::atomic<int> painted = 0;
    std::vector<Ref<Texture>> all;
    for (int i = 0; i < Many; ++i)
        all.push_back(PictureMemory::PaintedAhead(64, 100, [&painted, i](auto rows, int) {
            painted += int(rows.size());
            std::ranges::fill(rows, i % 2 ? Red : Blue);
        }));
    const auto square = Square("picture", White, {0, 0}, 1);
    // Each picture is drawn whether or not its painter is done, so the frame has to wait for it.
    // Red and blue take turns, so that a neighbour's picture would be noticed.
    for (int i = 0; i < Many; ++i) {
        square->sprite = Sprite::Create(all[size_t(i)], {.pixelsPerUnit = 64});
        engine->Step();
        EXPECT_EQ(World(0, 0), i % 2 ? Red : Blue);
    }
    for (const auto& texture : all) EXPECT_TRUE(texture->HasPixels()); // nobody would paint them again in time
    // 50 x 64 x 100 = 320000 pixels: more would mean that some rows were painted twice, fewer that
    // some were left out.
    EXPECT_EQ(painted, Many * 64 * 100);
}

} // namespace
