#include "game/random_fingers.h"

#include "engine/core/frame.h"
#include "engine/data/log.h"
#include "engine/data/pieces.h"
#include "engine/data/text.h"
#include "engine/graphics/screen.h"
#include "engine/ui/painter.h"
#include "engine/ui/widgets.h"
#include "languages/language_selector.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/input/shot_controls.h"

#include <algorithm>
#include <array>
#include <thread>

using engine::Input;
using engine::Object;
using engine::Ref;
using engine::Screen;
using engine::TouchPhase;
using engine::Vec2;

namespace {

constexpr size_t DeedsTold = 40;
constexpr std::chrono::milliseconds LongestWay{4}; // to the server and back

// "SELECT cue_maple" and "SELECT cue_oak" are the same to somebody who has pressed one of them, and every window has a
// "CLOSE" of its own.
std::string KindOf(const Object& key)
{
    std::string kind = key.GetAbove<ui::Canvas>()->Owner().Name() + ": ";
    for (const std::string& word : engine::Split(key.Name(), ' '))
        if (word.find_first_of("_0123456789") == word.npos) kind += word + " ";
    return kind;
}

// What a touch there would press.
Ref<Object> PressedAt(Vec2 place)
{
    const auto hits = ui::HitsAt(place);
    for (Ref<Object> object = hits.empty() ? Ref<Object>{} : hits.front(); object; object = object->Parent())
        if (const auto button = object->Get<ui::Button>(); button || object->Get<ui::InputField>()) return object;
    return {};
}

Vec2 MiddleOf(const Object& key) { return ui::ScreenBox(key).Center(); }

// A match draws some of its keys by itself: chat and menu, names and faces.
constexpr Vec2 SpotsAtTable[] = {{0.958f, 0.83f}, {0.958f, 0.931f}, {0.35f, 0.95f}, {0.65f, 0.95f}, {0.5f, 0.95f}};

// To where luck seldom leads.
using Way = std::array<const char*, 4>;
constexpr Way Ways[] = {{"APK TOURNAMENTS - WEB SHARED", "Enter super8", "Confirm cup entry"},
                        {"APK TOURNAMENTS - WEB SHARED", "Next tournaments arrow", "Enter carom8", "Confirm cup entry"},
                        {"APK TOURNAMENTS - WEB SHARED", "Weekly League tab", "Open League Leaderboard"},
                        {"APK HOME PROFILE", "TAB Avatar", "SHOP AVATAR"},
                        {"APK PLAY WIN", "Effect Button"},
                        {"Return Button", "Free friendly rematch", "Effect Button"},
                        {"Return Button", "Replay TV clapper V30", "Save replay video"}};

} // namespace

bool RandomFingers::CanTap(const std::string& name)
{
    const auto key = engine::FindObject(name);
    return key && PressedAt(MiddleOf(*key)) == key;
}

// Each seed has places where it is at home: together they get deeper than one that is everywhere alike.
double RandomFingers::LikingOf(const std::string& kind) const
{
    static constexpr double Likings[] = {0.1, 1, 1, 10};
    uint32_t sum = taste;
    for (const char letter : kind) sum = sum * 16'777'619u ^ uint8_t(letter);
    return Likings[(sum >> 8) % std::size(Likings)];
}

std::vector<RandomFingers::Key> RandomFingers::KeysInSight() const
{
    std::vector<Key> keys;
    const auto add = [&](const Object& key) {
        const std::string kind = KindOf(key);
        const auto known = taps.find(kind);
        const double times = known == taps.end() ? 0 : known->second;
        const auto alike = std::ranges::count(keys, kind, &Key::kind); // a shelf is no better than its one neighbour
        if (alike < 3) keys.push_back({const_cast<Object*>(&key), kind, LikingOf(kind) / (1 + times * times)});
    };
    for (const auto& button : engine::FindAll<ui::Button>())
        if (button->IsInteractable()) add(button->Owner());
    for (const auto& field : engine::FindAll<ui::InputField>()) add(field->Owner());
    return keys;
}

void RandomFingers::Note(const std::string& deed)
{
    engine::LogInfo("FINGERS: " + deed); // a crash tells what came before it
    deeds.push_back(deed);
    if (deeds.size() > DeedsTold) deeds.pop_front();
}

std::string RandomFingers::LastDeeds() const
{
    std::string text = "The last deeds:";
    for (const auto& deed : deeds) text += "\n  " + deed;
    return text;
}

// A frame that takes as long as the server: its answers to all that was asked before come in it.
void RandomFingers::StepAsAnswersCome()
{
    if (IsIn(2)) std::this_thread::sleep_for(lateness + LongestWay);
    engine.Step();
}

void RandomFingers::Rest(int frames)
{
    for (; frames > 0; --frames) {
        engine.Step();
        std::this_thread::sleep_for(std::chrono::microseconds(200)); // the server has a clock of its own
    }
    if (meanwhile) meanwhile();
}

void RandomFingers::TapAt(Vec2 at)
{
    Input::Feed(0, TouchPhase::Began, at);
    Input::Feed(0, TouchPhase::Ended, at);
    engine.Step();
    StepAsAnswersCome();
}

// One that nothing lies over, or none.
Ref<Object> RandomFingers::ChooseKey()
{
    for (auto keys = KeysInSight(); !keys.empty();) {
        double all = 0;
        for (const Key& key : keys) all += key.weight;
        double left = all * Below(1 << 20) / (1 << 20);
        auto chosen = keys.begin();
        while (chosen + 1 != keys.end() && (left -= chosen->weight) >= 0) ++chosen;
        const Key key = *chosen;
        keys.erase(chosen);
        if (PressedAt(MiddleOf(*key.object)) != key.object) continue;
        ++taps[key.kind];
        return key.object;
    }
    return {};
}

void RandomFingers::TapKey()
{
    const auto key = ChooseKey();
    if (!key) return Watch(); // something is on its way
    Note("tap " + key->Name());
    TapAt(MiddleOf(*key));
    if (IsIn(6)) HurryOut();
}

// Both are pressed before either has done its work.
void RandomFingers::TapTwoKeys()
{
    const auto first = ChooseKey(), second = ChooseKey();
    if (!first) return Watch();
    Note("tap at once " + first->Name() + " and " + second->Name());
    const Vec2 places[] = {MiddleOf(*first), MiddleOf(*second)};
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
        for (const int finger : {0, 1}) Input::Feed(finger, phase, places[finger]);
        engine.Step();
    }
    if (IsIn(3)) Input::Feed(engine::Key::Escape);
    StepAsAnswersCome();
}

void RandomFingers::Drag(Vec2 from, Vec2 to)
{
    const int steps = 2 + Below(8);
    Input::Feed(1, TouchPhase::Began, from);
    for (int step = 1; step <= steps; ++step) {
        engine.Step();
        Input::Feed(1, TouchPhase::Moved, engine::Lerp(from, to, float(step) / float(steps)));
    }
    engine.Step();
    Input::Feed(1, TouchPhase::Ended, to);
    StepAsAnswersCome();
}

void RandomFingers::Strike()
{
    const engine::Rect bar = engine::FindFirst<ShotControls>(true)->PowerBar();
    const Vec2 top(bar.Center().x, float(Screen::Height()) - bar.y - bar.h * 0.2f);
    Note("strike");
    Drag(top, top - Vec2(0, bar.h * float(1 + Below(6)) / 8));
}

void RandomFingers::TapBesideTable()
{
    Note("tap beside the table");
    TapAt(SpotsAtTable[Below(std::size(SpotsAtTable))] * Vec2(float(Screen::Width()), float(Screen::Height())));
}

void RandomFingers::Type()
{
    static constexpr const char* Words[] = {"a", "Ann", "12", "9999999", "\xC3\xA9\xE2\x82\xAC", "  ", "<b>"};
    const char* word = Words[Below(std::size(Words))];
    Note(std::string("type ") + word);
    Input::FeedText(word);
    if (IsIn(3)) Input::Feed(IsIn(2) ? engine::Key::Enter : engine::Key::Backspace);
    engine.Step();
}

void RandomFingers::Leave()
{
    const bool isCall = IsIn(2); // covers the game; the other takes its place
    Note(isCall ? "a call" : "another program");
    Input::CancelAll();
    engine::World::TellFocus(false);
    if (!isCall) engine::World::TellPause(true);
    if (isCall) Rest(Below(30));
    std::this_thread::sleep_for(std::chrono::milliseconds(Below(30)));
    if (!isCall) engine::World::TellPause(false);
    engine::World::TellFocus(true);
    engine.Step();
}

Vec2 RandomFingers::Anywhere() { return {float(Below(Screen::Width())), float(Below(Screen::Height()))}; }

void RandomFingers::GoBack()
{
    Note("back");
    Input::Feed(engine::Key::Escape);
    StepAsAnswersCome();
}

// Whoever has just asked for something leaves all that he has opened, and the answer meets a page that closes.
void RandomFingers::HurryOut()
{
    const int pages = 1 + Below(4), met = Below(pages);
    for (int page = 0; page < pages; ++page) {
        Note("back in a hurry");
        Input::Feed(engine::Key::Escape);
        if (page == met) std::this_thread::sleep_for(lateness + LongestWay);
        engine.Step();
    }
}

void RandomFingers::TapAnywhere()
{
    Note("tap anywhere");
    TapAt(Anywhere());
}

void RandomFingers::DragAnywhere()
{
    Note("drag");
    const Vec2 from = Anywhere();
    Drag(from, Anywhere());
}

void RandomFingers::Watch()
{
    Note("watch");
    Rest(60 + Below(240));
}

void RandomFingers::FollowWay()
{
    std::vector<Way> open;
    std::ranges::copy_if(Ways, std::back_inserter(open), [](const Way& way) { return CanTap(way[0]); });
    if (open.empty()) return TapKey();
    for (const char* name : open[size_t(Below(int(open.size())))]) {
        if (!name) return;
        for (int pause = 0; pause < 60 && !CanTap(name); ++pause) Rest(5); // its page opens, or the server tells of it
        if (!CanTap(name)) return;
        Note(std::string("on the way: ") + name);
        TapAt(MiddleOf(*engine::FindObject(name)));
    }
}

// The settings open over the home and a table, and no other page hears of it.
void RandomFingers::ChangeLanguage()
{
    using Languages = VantrelGlobalLanguageSelectorV172;
    if (!CanTap("APK HOME SETTINGS") && !CanTap("Effect Button")) return Watch();
    Languages::SetMobileLanguageByIndexV355015(Below(Languages::MobileLanguageCountV355015()));
    Note("language " + Languages::CurrentLanguageCode());
    engine.Step();
}

// A phone that is unfolded, or shares its screen with another program.
void RandomFingers::ResizeScreen()
{
    static constexpr std::pair<int, int> Sizes[] = {{2400, 1080}, {1280, 720}, {2000, 900}, {1440, 1080}};
    const auto [width, height] = Sizes[Below(std::size(Sizes))];
    Note("screen " + std::to_string(width) + "x" + std::to_string(height));
    engine.Resize(width, height);
    engine.Step();
}

void RandomFingers::Act()
{
    struct Deed {
        int share;
        void (RandomFingers::*act)();
    };
    static constexpr Deed Deeds[] = {
        {61, &RandomFingers::TapKey},       {5, &RandomFingers::TapTwoKeys},     {12, &RandomFingers::GoBack},
        {4, &RandomFingers::TapAnywhere},   {4, &RandomFingers::DragAnywhere},   {3, &RandomFingers::Type},
        {3, &RandomFingers::Leave},         {1, &RandomFingers::ChangeLanguage}, {1, &RandomFingers::ResizeScreen},
        {3, &RandomFingers::Watch},         {8, &RandomFingers::FollowWay},      {12, &RandomFingers::Strike},
        {5, &RandomFingers::TapBesideTable}};
    for (const auto& canvas : ui::Canvas::Overlays()) screens.insert(canvas->Owner().Name());
    const bool isAtTable = bool(engine::FindFirst<GameRebuildBootstrap>());
    int left = Below(isAtTable ? 122 : 105);
    const Deed* deed = Deeds;
    while (left >= deed->share) left -= deed++->share;
    (this->*deed->act)();
    Rest(IsIn(3) ? 0 : Below(25));
}

void RandomFingers::Wander()
{
    if (IsIn(2)) return Act();
    Note("back");
    Input::Feed(engine::Key::Escape);
    engine.Step();
    Rest(10);
}
