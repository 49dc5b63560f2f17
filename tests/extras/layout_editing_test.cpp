// Authors place things by mouse and keys, whatever the editor.
#include "author/home/background_frame.h"
#include "author/home/screen_editors.h"
#include "author/home/settings_button.h"
#include "desk/layout/store.h"
#include "device/prefs.h"
#include "editing/keys.h"
#include "editing/layout_editing.h"
#include "editing/picture_shelf.h"
#include "engine/core/frame.h"
#include "engine/core/time.h"

#include "engine/graphics/screen.h"
#include "engine/running_engine.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "engine/ui/appear.h"
#include "engine/ui/painter.h"
#include "home/home_bootstrap.h"
#include "match/layout/screen_layout.h"

#include <cstring>
#include <filesystem>

namespace {

Ref<Object> sign;
int written = 0;
bool isDiskFull = false;
std::string mood = "calm"; // of the page: no element's

class SignEditor final : public LayoutEditing {
public:
    SignEditor() : LayoutEditing({"Signs", ""}, "TEST_LOCK_") {}

protected:
    std::vector<LayoutElement> Elements() override { return {{sign, "sign", {"Sign", ""}}}; }
    bool Write(const std::vector<LayoutElement>& changed) override
    {
        if (!isDiskFull) written += int(changed.size());
        return !isDiskFull;
    }
    std::string Values() const override { return mood; }
    void GiveValues(const std::string& values) override { mood = values; }
};

class LayoutEditingTest : public RunningEngine {};

TEST_F(LayoutEditingTest, DragsTakesBackLocksAndSavesWhenItCloses)
{
    sign = Box(Canvas(), {1, 0, 0}, ui::TopLeft{300, 100, 100, 50});
    const Vec2 built = sign->transform.AnchoredPosition();
    AuthorKeys::Add({.key = engine::Key::F3,
                     .name = "signs",
                     .isHere = [] { return bool(sign); },
                     .open = [] { return Ref<engine::Component>(Object::Create("EDITOR")->Add<SignEditor>()); }});
    AuthorKeys::Listen();
    const auto play = [&](const char* script) { ASSERT_TRUE(engine::ScriptPlayer(*engine, script).Run()); };
    const auto moved = [&] { return glm::round(sign->transform.AnchoredPosition() - built); };

    play("key F3\nkey Tab\ndrag 350 125 390 165 0.1\n");
    EXPECT_EQ(engine::Time::Scale(), 0);
    EXPECT_EQ(moved(), Vec2(40, -40));
    play("key L\ndrag 390 165 350 125 0.1\nkey L\n");
    EXPECT_EQ(moved(), Vec2(40, -40));
    mood = "bright";
    play("key Ctrl+Z\n");
    EXPECT_EQ(mood, "calm");
    EXPECT_EQ(moved(), Vec2(40, -40)) << "one step at a time";
    play("key Ctrl+Z\n");
    EXPECT_EQ(moved(), Vec2(0, 0));
    play("drag 400 125 450 125 0.1\n"); // the right edge: the left one stays
    EXPECT_NEAR(sign->transform.LocalScale().x, 1.5f, 0.01f);
    EXPECT_NEAR(sign->transform.WorldCorners()[0].x, 300, 0.5f);
    engine::Input::FeedCtrl(true);
    engine::Input::FeedShift(true);
    play("hover 350 125\nwheel 1\n");
    engine::Input::FeedCtrl(false);
    engine::Input::FeedShift(false);
    EXPECT_NEAR(sign->transform.LocalScale().x, 1.575f, 0.01f);
    EXPECT_EQ(sign->transform.LocalScale().y, 1) << "the width alone";
    play("drag 350 125 3000 3000 0.1\n");
    const Vec2 middle = ui::ScreenBox(*sign).Center();
    EXPECT_LT(glm::distance(middle, Vec2(engine::Screen::Width(), 0)), 2) << "no farther than the screen's edge";
    EXPECT_EQ(written, 0);
    isDiskFull = true;
    play("key Escape\n");
    EXPECT_TRUE(AuthorKeys::IsEditorOpen()) << "its work would be lost";
    isDiskFull = false;
    engine::Preferences::Open(engine::Files::Folder() + "/missing/preferences");
    VRXPrefsV1::SetInt("turned by an editor", 1);
    EXPECT_FALSE(AuthorKeys::SaveWork()) << "its settings are still waiting";
    EXPECT_FALSE(AuthorKeys::SaveWork()) << "and are when it is asked again";
    std::filesystem::create_directories(engine::Files::Folder() + "/missing");
    EXPECT_TRUE(AuthorKeys::SaveWork());
    play("key Escape\n");
    EXPECT_EQ(written, 1);
    EXPECT_EQ(engine::Time::Scale(), 1);

    play("key F3\nkey Tab\ndrag 790 390 700 300 0.1\n");
    engine::World::TellQuit();
    EXPECT_EQ(written, 2) << "the game ends while it is open";

    play("key Tab\ntap 757 169\ntype \"7\"\nkey Ctrl+S\nwait 0.1\n");
    EXPECT_EQ(sign->transform.AnchoredPosition().x, 7) << "what is being typed belongs to what is saved";
    EXPECT_EQ(written, 3);

    const auto x = [] { return sign->transform.AnchoredPosition().x; };
    play("key Shift+Right\n");
    const float further = x();
    play("tap 170 332\n");
    EXPECT_EQ(x(), 7) << "as last saved";
    play("key Ctrl+Z\n");
    EXPECT_GT(further, 7);
    EXPECT_EQ(x(), further) << "the key was pressed by mistake";
    play("tap 170 332\n");
    EXPECT_EQ(x(), 7);
}

TEST_F(LayoutEditingTest, AuthorsPicturesAreFoundInAllTheirFolders)
{
    const std::string path = "VantrelEditorImages/signs/round/stop.png";
    engine::Files::Write(path, "");
    const auto picture = engine::Texture::Create(1, 1);
    picture->name = "stop";
    EXPECT_EQ(PictureShelf().PathOf(*engine::Sprite::Create(picture)), path);
}

TEST_F(LayoutEditingTest, AScreensPiecesStandAsSavedWhenItIsBuiltAnew)
{
    AddScreenEditors();
    AuthorKeys::Listen();
    Ref<Object> screen, title, plate;
    const auto build = [&] {
        if (screen) engine::Destroy(screen);
        screen = ui::Build(Canvas(), {"SCREEN", ui::Empty{}, ui::TopLeft{0, 0, 800, 400}});
        plate = ui::Build(screen, {"PLATE", ui::Box{engine::White}, ui::TopLeft{100, 200, 60, 40}});
        title = ui::Build(screen, {"TITLE", ui::Label{"Hello", 30}, ui::TopLeft{300, 100, 100, 50}});
        screen->Add<ScreenLayout>(ScreenLayout::Home);
        engine->Step(2);
    };
    build();
    const Vec2 builtTitle = title->transform.AnchoredPosition();
    const auto play = [&](const char* script) { ASSERT_TRUE(engine::ScriptPlayer(*engine, script).Run()); };
    play("key F2\nkey Tab\ndrag 350 125 390 165 0.1\nhover 130 220\nrightclick 130 220\nkey H\nkey Escape\nkey "
         "Escape\n");
    EXPECT_EQ(glm::round(title->transform.AnchoredPosition() - builtTitle), Vec2(40, -40));
    build();
    EXPECT_EQ(glm::round(title->transform.AnchoredPosition() - builtTitle), Vec2(40, -40));
    EXPECT_EQ(plate->Get<ui::CanvasGroup>()->alpha, 0) << "hidden";
    title->transform.SetAnchoredPosition(builtTitle + Vec2(5, 0)); // the screen moves it by itself
    engine->Step(1);
    EXPECT_EQ(glm::round(title->transform.AnchoredPosition() - builtTitle), Vec2(45, -40));

    play("key F2\nkey Tab\ndrag 395 165 395 185 0.1\n");
    EXPECT_TRUE(AuthorKeys::IsEditorOpen());
    ui::Vanish(std::exchange(screen, {})); // nobody asks the author
    build();
    EXPECT_EQ(glm::round(title->transform.AnchoredPosition() - builtTitle), Vec2(40, -60)) << "kept as it was";
    engine->Step(10); // until its picture has faded
    EXPECT_FALSE(AuthorKeys::IsEditorOpen()) << "there is nothing left to edit";
    title->transform.SetAnchoredPosition(builtTitle);

    PieceLook::Show(*title, {.text = "Welcome", .textSize = 40});
    title->Get<ui::Text>()->SetValue("Hello again");
    engine->Step(1);
    EXPECT_EQ(title->Get<ui::Text>()->Value(), "Welcome");
    PieceLook::Show(*title, {});
    EXPECT_EQ(title->Get<ui::Text>()->Value(), "Hello again");
    EXPECT_EQ(title->Get<ui::Text>()->fontSize, 30);

    const auto caption = ui::Build(screen, {"CAPTION", ui::Label{"PLAY", 56}.ShrinksTo(20), ui::Fill{}});
    const auto letters = [&] { return engine::LayOut("PLAY", caption->Get<ui::Text>()->Style(), {400, 200}).fontSize; };
    PieceLook::Show(*caption, {.textSize = 14});
    EXPECT_EQ(letters(), 14);
    PieceLook::Show(*caption, {});
    EXPECT_EQ(letters(), 56);

    const auto picture = plate->Get<ui::Image>();
    const auto usual = picture->sprite;
    PieceLook::Show(*plate, {.pressedPicture = "resources/vantrelglobal/Texture2D/Coins Symbol.png"});
    Press(0, 130, 220);
    engine->Step(2);
    EXPECT_NE(picture->sprite, usual) << "while a finger lies on it";
    Release(0, 130, 220);
    engine->Step(2);
    EXPECT_EQ(picture->sprite, usual);
}

TEST_F(LayoutEditingTest, AHiddenKeyTakesNoTouchAndComesBackAsClearAsItWas)
{
    AddScreenEditors();
    AuthorKeys::Listen();
    int presses = 0;
    const auto build = [&] {
        const auto screen = ui::Build(Canvas(), {"SCREEN", ui::Empty{}, ui::TopLeft{0, 0, 800, 400}});
        const auto key =
            ui::Build(screen, {"KEY", ui::Press{"", "", [&] { ++presses; }}, ui::TopLeft{300, 100, 100, 50}});
        key->Add<ui::CanvasGroup>()->alpha = 0.5f;
        screen->Add<ScreenLayout>(ScreenLayout::Home);
        return key;
    };
    const auto tap = [&] {
        engine->Step(30); // what has just come below the finger isn't meant
        Tap(350, 125);
    };
    const auto play = [&](const char* script) { ASSERT_TRUE(engine::ScriptPlayer(*engine, script).Run()); };
    const auto key = build();
    play("key F2\nkey Tab\ntap 350 125\nkey H\nkey Escape\n");
    key->Get<ui::CanvasGroup>()->alpha = 1; // the game lights it by itself
    tap();
    EXPECT_EQ(key->Get<ui::CanvasGroup>()->alpha, 0);
    EXPECT_EQ(presses, 0);
    engine::Destroy(key->Parent());

    const auto next = build();
    tap();
    EXPECT_EQ(presses, 0) << "hidden in its file, too";
    play("key F2\nkey Tab\ntap 350 125\nkey H\nkey Escape\n");
    EXPECT_EQ(next->Get<ui::CanvasGroup>()->alpha, 0.5f);
    tap();
    EXPECT_EQ(presses, 1);
}

// Other tools read and write these files.
TEST(LayoutFormats, EachScreenHasItsOwnNamesAndLosesNothing)
{
    const UnifiedLayout::ElementState state{.key = "A/B", .x = 1, .sx = 2, .sy = 3, .visible = false, .textSize = 20};
    const std::pair<const LayoutFormat*, const char*> cases[]{
        {&LayoutFormat::Card, R"({"version":"1","elements":[{"path":"A/B","x":1,"scaleX":2,"scaleY":3,"fontSize":20)"},
        {&LayoutFormat::Home,
         R"({"version":"2","referenceWidth":1520,"referenceHeight":1600,"elements":[{"path":"A/B",)"
         R"("active":false,"anchoredX":1,"textSize":20,"text":"","scaleX":2)"},
        {&LayoutFormat::Shop, R"({"items":[{"id":"A/B","x":1,"sx":2,"sy":3,"active":false)"}};
    for (const auto& [format, beginning] : cases) {
        const std::string text = format->Write({.elements = {state}}, engine::JsonStyle::Compact);
        EXPECT_EQ(text.substr(0, std::strlen(beginning)), beginning);
        EXPECT_EQ(engine::ToJson(format->Read(text)->elements.at(0)), engine::ToJson(state));
    }
    EXPECT_EQ(LayoutFormat::Shop.Read(R"({"items":[{"id":"A","w":2,"sx":0}]})")->elements.at(0).width, 4);
}

// As other tools write them, and as this game did earlier. Saved again, each has the names that others know.
TEST_F(LayoutEditingTest, LayoutsByHandAndFromBeforePlaceTheirPieces)
{
    const std::string earlier = R"({"version":"2","elements":[{"key":"PLATE/TITLE","x":7,"sx":2}]})";
    const struct {
        const LayoutStore& store;
        std::string text;
        const char* saved;
    } cases[]{
        {ScreenLayout::Home, earlier, R"("path": "PLATE#0/TITLE#1")"},
        {ScreenLayout::Home,
         R"({"version":"2","elements":[{"path":"PAGE#0/TITLE#5","objectName":"TITLE","anchoredX":7,"scaleX":2}]})",
         R"("siblingIndex": 1)"},
        {ScreenLayout::Shop, earlier, R"("id":"F10/PLATE#0/TITLE#1","x":7)"},
        {ScreenLayout::Shop, R"({"items":[{"id":"f10/PLATE#3/TITLE#4","x":7,"sx":2}]})", R"("sibling":1)"},
        {ScreenLayout::PlayerCard, earlier, R"("view": "Full",
            "path": "PLATE/TITLE")"},
        {ScreenLayout::PlayerCard,
         R"({"version":"1","elements":[{"view":"Quick","path":"PLATE/TITLE","x":99},{"view":"Full",)"
         R"("path":"PLATE/TITLE","x":7,"scaleX":2,"hasSiblingIndex":false,"siblingIndex":0}]})",
         R"("hasSiblingIndex": true,
            "siblingIndex": 1)"},
        {ScreenLayout::League, earlier, R"("leaderboardTitle": {
        "initialized": true)"},
        {ScreenLayout::League,
         R"({"version":"378","leaderboardTitle":{"initialized":true,"x":7,"scaleX":2},"weeklyRoot":{"x":9}})",
         R"("siblingOrder": 1)"},
    };
    for (const auto& [store, text, saved] : cases) {
        if (store.in == LayoutStore::In::File)
            engine::Files::Write(store.name, text);
        else
            engine::Preferences::SetString(store.name, text);
        const auto screen = ui::Build(Canvas(), {"SCREEN", ui::Empty{}, ui::TopLeft{0, 0, 800, 400}});
        const auto plate = ui::Build(screen, {"PLATE", ui::Box{}, ui::Centre{0, 0, 600, 300}});
        ui::Build(plate, {"GROUND", ui::Box{}, ui::Fill{}});
        const auto title = ui::Build(plate, {"TITLE", ui::Label{"Hello", 30}, ui::Centre{0, 30, 100, 50}});
        const auto layout = screen->Add<ScreenLayout>(store);
        auto& entries = layout->file.elements; // the first waits for its own page
        entries.insert(entries.begin(), {.key = "CLOSED WINDOW/TITLE", .x = 99, .builtX = 0});
        engine->Step(2);
        EXPECT_EQ(title->transform.AnchoredPosition(), Vec2(7, 30)) << text;
        EXPECT_EQ(title->transform.LocalScale().x, 2) << text;
        EXPECT_EQ(title->transform.SizeDelta(), Vec2(100, 50)) << text;
        layout->Save(layout->file);
        EXPECT_THAT(store.in == LayoutStore::In::File ? engine::Files::Read(store.name).value_or("")
                                                      : engine::Preferences::GetString(store.name),
                    testing::HasSubstr(saved));
        engine::Destroy(screen);
    }
}

// Other tools write down all that a home has, also what only holds others, and the balance of the day.
TEST_F(LayoutEditingTest, AHomesGroupMovesAsAWholeAndItsBalanceStaysTheAccounts)
{
    engine::Files::Write(ScreenLayout::Home.name, R"({"version": "2", "elements": [
        {"path": "PILL#0", "objectName": "PILL", "anchoredX": 7},
        {"path": "PILL#0/BALANCE#1", "objectName": "BALANCE", "text": "5M"}]})");
    const auto screen = ui::Build(Canvas(), {"SCREEN", ui::Empty{}, ui::TopLeft{0, 0, 800, 400}});
    const auto pill = ui::Build(screen, {"PILL", ui::Empty{}, ui::Centre{0, 30, 200, 50}});
    ui::Build(pill, {"BAR", ui::Box{}, ui::Fill{}});
    const auto balance = ui::Build(pill, {"BALANCE", ui::Label{"1K", 30}, ui::Fill{}});
    const auto layout = screen->Add<ScreenLayout>(ScreenLayout::Home);
    engine->Step(2);
    EXPECT_EQ(pill->transform.AnchoredPosition(), Vec2(7, 30));
    EXPECT_EQ(TextOn(*balance), "1K");
    layout->Save(layout->file);
    EXPECT_THAT(engine::Files::Read(ScreenLayout::Home.name).value_or(""), testing::Not(testing::HasSubstr("1K")));
}

// Both labels hold a number on some days. The first words were written by hand, the others by the game's own editor.
TEST_F(LayoutEditingTest, AnAuthorsWordsStayOnAHomeWhereverANumberStood)
{
    engine::Files::Write(ScreenLayout::Home.name, R"({"version": "2", "elements": [
        {"path": "HEADING#0", "text": "Best of the week"}]})");
    for (const char* own : {"No prize", "Prize 10", "Prize 2000"}) {
        const auto screen = ui::Build(Canvas(), {"SCREEN", ui::Empty{}, ui::TopLeft{0, 0, 800, 400}});
        const auto heading = ui::Build(screen, {"HEADING", ui::Label{"TOP 3", 30}, ui::TopLeft{0, 0, 200, 50}}),
                   prize = ui::Build(screen, {"PRIZE", ui::Label{own, 30}, ui::TopLeft{0, 100, 200, 50}});
        const auto layout = screen->Add<ScreenLayout>(ScreenLayout::Home);
        engine->Step(2);
        if (own == std::string("No prize"))
            layout->file.elements.push_back({.key = "PRIZE", .x = 7, .builtX = 0, .text = "8-Ball Club"});
        for (int save = 0; save < 2; ++save) {
            EXPECT_TRUE(layout->Save(layout->file));
            engine->Step(2);
            EXPECT_EQ(TextOn(*heading), "Best of the week") << own;
            EXPECT_EQ(TextOn(*prize), "8-Ball Club") << own;
        }
        engine::Destroy(screen);
    }
}

// The game writes down more than its author has moved, for whoever edits the file. What he changes there counts.
TEST_F(LayoutEditingTest, WhatIsChangedInASavedFileIsSeen)
{
    const auto build = [&](float height) {
        const auto screen = ui::Build(Canvas(), {"SCREEN", ui::Empty{}, ui::TopLeft{0, 0, 800, 400}});
        ui::Build(screen, {"PLATE", ui::Box{}, ui::Centre{0, 0, 100, height}});
        screen->Add<ScreenLayout>(ScreenLayout::PlayerCard);
        engine->Step(2);
        return screen;
    };
    const auto screen = build(50);
    EXPECT_TRUE(screen->Get<ScreenLayout>()->Save({.elements = {{.key = "PLATE", .x = 7}}}));
    engine::Destroy(screen);
    std::string file = *engine::Files::Read(ScreenLayout::PlayerCard.name);
    file.replace(file.find("\"width\": 100"), 12, "\"width\": 140");
    engine::Files::Write(ScreenLayout::PlayerCard.name, file);
    EXPECT_EQ(build(60)->Find("PLATE")->transform.SizeDelta(), Vec2(140, 60)) << "the height is still the game's";
}

TEST_F(LayoutEditingTest, ThePageArrowsOfTheTopPlayersStandWhereTheirSettingsSay)
{
    const std::string left = "VRX.TopPlayers.Nav.V114P.Left";
    engine::Preferences::SetFloat(left + "X", 48);
    engine::Preferences::SetFloat(left + "Y", 209);
    engine::Preferences::SetFloat(left + "Scale", 2);
    const auto screen = ui::Build(Canvas(), {"SCREEN", ui::Empty{}, ui::TopLeft{0, 0, 800, 400}});
    const auto arrow = ui::Build(screen, {"VRX PREV PAGE V2", ui::Box{}, ui::Centre{100, 30, 50, 50}});
    arrow->transform.SetLocalScale({-1, 1, 1}); // it points to the left
    const auto layout = screen->Add<ScreenLayout>(ScreenLayout::TopPlayers);
    engine->Step(2);
    EXPECT_EQ(arrow->transform.AnchoredPosition(), Vec2(110, 50));
    EXPECT_EQ(arrow->transform.LocalScale(), Vec3(-2, 2, 1));

    AddScreenEditors();
    AuthorKeys::Listen();
    ASSERT_TRUE(engine::ScriptPlayer(*engine, "key F11\nkey Tab\ntap 510 150\nkey =\nkey Escape\n").Run());
    EXPECT_NEAR(arrow->transform.LocalScale().y, 2 * 1.04f, 1e-3f);

    auto changed = layout->file;
    changed.elements.at(0).x = 98; // 60 from its own place
    changed.elements.at(0).builtX = 38;
    layout->Save(changed);
    EXPECT_EQ(engine::Preferences::GetFloat(left + "X"), 98);
    EXPECT_NEAR(engine::Preferences::GetFloat(left + "Scale"), 2 * 1.04f, 1e-3f);

    changed.elements.at(0).builtX = {}; // written by hand
    layout->Save(changed);
    EXPECT_THAT(engine::Files::Read(ScreenLayout::TopPlayers.name).value_or(""), testing::HasSubstr(R"("x": 98)"));
}

TEST_F(LayoutEditingTest, AProfilesPiecesAreSettingsOfTheirOwn)
{
    const std::string piece = std::string(ScreenLayout::Profile.name) + "COINS_VALUE";
    engine::Preferences::SetFloat(piece + "_X", -40);
    engine::Preferences::SetFloat(piece + "_S", 9);
    const auto screen = ui::Build(Canvas(), {"SCREEN", ui::Empty{}, ui::TopLeft{0, 0, 800, 400}});
    const auto value = ui::Build(screen, {"COINS_VALUE", ui::Label{"7", 30}, ui::Centre{100, 30, 100, 50}});
    const auto layout = screen->Add<ScreenLayout>(ScreenLayout::Profile);
    engine->Step(2);
    EXPECT_EQ(value->transform.AnchoredPosition(), Vec2(-40, 30));
    EXPECT_EQ(value->transform.LocalScale().y, 4) << "the most";
    layout->Save({.elements = {{.key = "COINS_VALUE", .y = 5}}});
    EXPECT_FALSE(engine::Preferences::Has(piece + "_X"));
    EXPECT_EQ(engine::Preferences::GetFloat(piece + "_Y"), 5);
}

TEST_F(LayoutEditingTest, TheGearStandsWhereItWasDraggedAndIsNotPressedByThat)
{
    int presses = 0;
    const auto build = [&] {
        const auto gear =
            ui::Build(Canvas(), {"GEAR", ui::Press{"", "", [&] { ++presses; }}, ui::TopLeft{300, 100, 60, 60}});
        gear->Add<PoolHomeSettingsButtonDragV1044>();
        return gear;
    };
    const auto gear = build();
    engine->Step();
    const Vec2 usual = gear->transform.AnchoredPosition();
    ASSERT_TRUE(engine::ScriptPlayer(*engine, "drag 330 130 430 180 0.1\n").Run());
    EXPECT_EQ(presses, 0);
    const Vec2 dragged = gear->transform.AnchoredPosition();
    EXPECT_NEAR(dragged.x - usual.x, 100, 1);

    const auto again = [&] {
        engine::Destroy(engine::FindObject("GEAR"));
        const auto next = build();
        engine->Step();
        return next;
    };
    const auto next = again();
    EXPECT_EQ(next->transform.AnchoredPosition(), dragged);
    next->Get<PoolHomeSettingsButtonDragV1044>()->F11ResetDefault();
    EXPECT_EQ(next->transform.AnchoredPosition(), usual);
    EXPECT_EQ(engine::Preferences::GetFloat("VRX_V1044_HOME_SETTINGS_BUTTON_X"), usual.x);

    for (const char* place : {"VRX_V1044_HOME_SETTINGS_BUTTON_X", "VRX_V1044_HOME_SETTINGS_BUTTON_Y"})
        engine::Preferences::Delete(place);
    engine::Preferences::SetFloat("VRX_V40_HOME_SETTINGS_BUTTON_WIDTH", 90);
    EXPECT_EQ(again()->transform.SizeDelta(), Vec2(90, 60)) << "a size counts without a place";
}

// A phone's file knows no turn: there it stays straight.
TEST_F(LayoutEditingTest, TheHomesBackgroundKeepsItsTurnAtADesk)
{
    AddBackgroundFrame();
    AuthorKeys::Listen();
    Object::Create("APP")->Add<PoolAppBootstrap>()->SetEnabled(false);
    const auto turnAfter = [&](const char* keys) {
        EXPECT_TRUE(engine::ScriptPlayer(*engine, keys).Run());
        const float turn = LocalPose::Of(*engine::FindObject("V175 HOME BACKGROUND IMAGE - F1 EDITOR")).Turn();
        EXPECT_TRUE(engine::ScriptPlayer(*engine, "key Escape\n").Run());
        return turn;
    };
    EXPECT_EQ(turnAfter("key F1\nkey E\n"), 0);
    const auto store = Canvas()->Add<PoolTourManualLayout>();
    const float turned = turnAfter("key F1\nkey E\n");
    EXPECT_NE(turned, 0);
    EXPECT_FLOAT_EQ(turnAfter("key F1\n"), turned);
    bool& isVisible = store->layout.greenHomeBackground.visible = false;
    EXPECT_TRUE(engine::ScriptPlayer(*engine, "key F1\nkey Right\nkey Escape\n").Run());
    EXPECT_TRUE(isVisible) << "nobody places what he can't see";
}

} // namespace
