// What a cheap phone feels of the whole game: its memory, its longest frames, its battery and its data. Each figure
// comes from a game of its own with a fresh folder.
#include "phone.h"

#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/ui/widgets.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/input/shot_controls.h"
#include "match/online/online_session.h"
#include "online/match/online_match.h"
#include "online/online_runtime.h"
#include "wire/packet.h"

namespace {

double Venues()
{
    Phone phone(false, 1);
    for (int level = 1; level <= 15; level += 2) {
        engine::Scenes::Load(PoolLevelSceneUtility::SceneNameForLevel(level));
        phone.engine->Step(180);
    }
    return ResidentMegabytes();
}

double MatchLeak()
{
    constexpr int Openings = 200;
    Phone phone(false, 1);
    const auto open = [&](int times) {
        for (int i = 0; i < times; ++i) {
            engine::Scenes::Load(PoolLevelSceneUtility::SceneNameForLevel(1));
            phone.engine->Step(5);
        }
        return ResidentMegabytes();
    };
    const double before = open(20);
    return (open(Openings) - before) / Openings;
}

double HomeOpen()
{
    Online online;
    Phone phone(true);
    return online.GoHome(phone);
}

double HomeIdle()
{
    Online online;
    Phone phone(true);
    online.GoHome(phone); // its theme begins
    return phone.ProcessorMsASecond();
}

// From the opponent's name on the card to the first balls that roll.
double OpenMatch(Online& online, Phone& phone)
{
    online.GoHome(phone);
    phone.Tap("APK PLAY WIN");
    phone.LongestUntil("an opponent", [] { return PoolOnlineRuntime::Ensure()->match.HasActiveMatch(); });
    phone.longestStill = 0;
    const auto match = [] { return engine::FindFirst<GameRebuildBootstrap>(true); };
    const double longest = phone.LongestUntil("a turn", [&] {
        return match() && (match()->shotInProgress || match()->online.OnlineLocalGameplayInputAllowedV1());
    });
    const engine::Rect bar = engine::FindFirst<ShotControls>(true)->PowerBar();
    const engine::Vec2 top(bar.Center().x, float(engine::Screen::Height()) - bar.y - bar.h * 0.2f);
    int drawn = -60;
    const double stroke = phone.LongestUntil("a stroke", [&] {
        if (match()->shotInProgress) return true;
        const auto phase = drawn < 0 ? engine::TouchPhase::Began : engine::TouchPhase::Moved;
        if (++drawn == 0) engine::Input::Feed(1, phase, top);
        if (drawn > 0)
            engine::Input::Feed(1, drawn < 40 ? phase : engine::TouchPhase::Ended, top - engine::Vec2(0, drawn * 8));
        if (drawn == 40) drawn = -60;
        return false;
    });
    return std::max({longest, stroke, phone.LongestIn(0.5)});
}

double MatchOpen()
{
    Online online;
    Phone phone(true);
    return OpenMatch(online, phone);
}

// Two people at this device: nothing has been made ready while an opponent was looked for.
double FriendOpen()
{
    Online online;
    Phone phone(true);
    online.GoHome(phone);
    phone.LongestIn(2);
    engine::FindObject("APK PLAY WITH FRIEND")->Get<ui::Button>()->Click(); // the frames of a tap aren't measured
    const double longest =
        phone.LongestUntil("the table", [] { return bool(engine::FindFirst<GameRebuildBootstrap>(true)); });
    return std::max(longest, phone.LongestIn(3));
}

// How many frames the last picture stands until the table's own are there.
double MatchStill()
{
    Online online;
    Phone phone(true);
    OpenMatch(online, phone);
    return phone.longestStill;
}

double MatchIdle()
{
    Phone phone(true, 1);
    phone.LongestIn(1);
    return phone.ProcessorMsASecond();
}

// What a finger on the table sends up to twenty times a second.
double Aim()
{
    PoolOnlinePacket aim;
    aim.type = "movestick";
    aim.matchId = aim.match_id = "m-1766473537-42";
    aim.fromSeat = 1;
    aim.aimX = 0.70710677f;
    aim.aimY = -0.70710677f;
    aim.power = 0.33333334f;
    aim.cueX = -2.3456789f;
    aim.cueY = 0.12345679f;
    return double(ToShortJson(aim).size());
}

constexpr Figure Figures[] = {
    {"memory.venues", "MB", Venues},    {"memory.match_leak", "MB", MatchLeak}, {"match.open", "ms", MatchOpen},
    {"match.friend", "ms", FriendOpen}, {"match.still", "frames", MatchStill},  {"home.open", "ms", HomeOpen},
    {"home.idle", "ms/s", HomeIdle},    {"match.idle", "ms/s", MatchIdle},      {"online.aim", "bytes", Aim}};

} // namespace

int main(int argc, char** argv) { return PrintFigures(Figures, argc, argv); }
