// What a phone's card has to do for each kind of screen, and how much memory the game takes while it is drawn.
#include "phone.h"

#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "match/bot/bot_turn.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "online/match/online_match.h"
#include "online/online_runtime.h"

namespace {

constexpr bool InTime = true, Draws = true;

// Millions of pixels that a frame shades or copies.
double Megapixels(Phone& phone)
{
    constexpr int Frames = 30;
    constexpr GLenum SamplesPassed = 0x8914; // unknown to the headers of a phone
    GLuint query = 0, shaded = 0;
    glGenQueries(1, &query);
    const double copied = engine::Gpu::copied;
    glBeginQuery(SamplesPassed, query);
    phone.engine->Step(Frames);
    glEndQuery(SamplesPassed);
    glGetQueryObjectuiv(query, GL_QUERY_RESULT, &shaded);
    return (shaded + engine::Gpu::copied - copied) / Frames / 1e6;
}

double Thinking()
{
    Phone phone(!InTime, 5, Draws);
    phone.engine->Step(60);
    return Megapixels(phone);
}

double Rolling()
{
    BotTurn::PlaysBothSides = true;
    Phone phone(!InTime, 5, Draws);
    phone.engine->Step(2);
    while (!engine::FindFirst<GameRebuildBootstrap>(true)->shotInProgress) phone.engine->Step();
    phone.engine->Step(10);
    return Megapixels(phone);
}

// Of a page that these buttons lead to, one after the other.
double OfPage(std::initializer_list<const char*> buttons)
{
    Online online;
    Phone phone(InTime, 0, Draws);
    online.GoHome(phone);
    for (const char* button : buttons) {
        phone.Tap(button);
        phone.LongestIn(3);
    }
    return Megapixels(phone);
}
double Slots() { return OfPage({"SGW MOBILE SLOTS BUTTON", "Golden Slots"}); }
double Shop() { return OfPage({"ORIGINAL APK TOP LEFT CUE SHOP ICON"}); }

// The longest frame while a finger leafs through the shop and the server sends its pictures.
double ShopScroll()
{
    Online online;
    Phone phone(InTime);
    online.GoHome(phone);
    phone.Tap("ORIGINAL APK TOP LEFT CUE SHOP ICON");
    phone.LongestIn(0.5);
    int frame = 0;
    return phone.LongestUntil("the shelves' end", [&] {
        constexpr int Swipe = 20, Swipes = 25;
        const int at = frame++ % Swipe;
        const auto phase = at == 0           ? engine::TouchPhase::Began
                           : at == Swipe - 1 ? engine::TouchPhase::Ended
                                             : engine::TouchPhase::Moved;
        const engine::Vec2 screen(engine::Screen::Width(), engine::Screen::Height());
        engine::Input::Feed(1, phase, screen * engine::Vec2(0.9f - 0.04f * float(at), 0.4f));
        return frame == Swipe * Swipes;
    });
}

double MemoryOfHome()
{
    Online online;
    Phone phone(InTime, 0, Draws);
    online.GoHome(phone);
    phone.LongestIn(5);
    return ResidentMegabytes();
}

double MemoryOfSearch()
{
    Online online;
    Phone phone(InTime, 0, Draws);
    online.GoHome(phone);
    phone.Tap("APK PLAY WIN");
    phone.LongestUntil("an opponent", [] { return PoolOnlineRuntime::Ensure()->match.HasActiveMatch(); });
    return ResidentMegabytes();
}

double MemoryWithoutWindow()
{
    BotTurn::PlaysBothSides = true;
    Phone phone(!InTime, 5, Draws);
    phone.engine->Step(20 * 60);
    return ResidentMegabytes();
}

constexpr Figure Figures[] = {{"match.thinking_pixels", "Mpx", Thinking},
                              {"match.rolling_pixels", "Mpx", Rolling},
                              {"slots.pixels", "Mpx", Slots},
                              {"shop.pixels", "Mpx", Shop},
                              {"shop.scroll", "ms", ShopScroll},
                              {"memory.home", "MB", MemoryOfHome},
                              {"memory.search", "MB", MemoryOfSearch},
                              {"memory.headless", "MB", MemoryWithoutWindow}};

} // namespace

int main(int argc, char** argv) { return PrintFigures(Figures, argc, argv); }
