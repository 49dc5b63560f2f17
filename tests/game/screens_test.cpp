// Every screen in another language, and no text on it that nobody has translated.
#include "game/at_home.h"

#include "engine/data/pieces.h"
#include "engine/data/text.h"
#include "engine/graphics/screen.h"
#include "engine/ui/painter.h"
#include "game/texts_on_screen.h"
#include "languages/language_selector.h"
#include "shop/shop_catalog.h"

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <regex>
#include <set>

using Selector = VantrelGlobalLanguageSelectorV172;

class Screens : public AtHome {
protected:
    Screens() { player = "rich"; }
    void SetUp() override {}
    void Open(const char* language)
    {
        OpenGame(false);
        Selector::SetLanguage(language);
        Tap("Continue with Google Button");
        Until("the home", [] { return bool(engine::FindObject("APK PLAY WIN")); });
    }
    void Wait(float seconds)
    {
        for (int frame = 0; frame < int(seconds * 60); ++frame) {
            engine->Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1)); // the server has a clock of its own
        }
    }
    // As tools/screens/show walks, up to a line; whoever comes along looks at each screen that has a picture there.
    void Walk(const std::string& end, const std::function<void(const std::string& screen)>& look)
    {
        std::ifstream tour(SOURCE_FOLDER "/tools/screens/tour.txt");
        for (std::string line; std::getline(tour, line) && line != end;) {
            if (line.starts_with("shot")) {
                const std::string screen = line.substr(5);
                look(screen);
                if (screen == "opponent") // no moment is like another while the fees fly
                    Until("both fees together", [&] {
                        look(screen);
                        return IsSeen("Combined entry fees");
                    });
                continue;
            }
            if (line.starts_with("tap \"")) { // what the server must allow first may take its time
                const std::string name = line.substr(5, line.rfind('"') - 5);
                ASSERT_NO_FATAL_FAILURE(Until(name.c_str(), [&] { return bool(engine::FindObject(name)); }));
                engine->Step(10); // it has come to its place
            }
            if (line == "wait 8.6") { // the server says when
                Until("an opponent", [] { return IsSeen("Opponent entry fee"); });
                continue;
            }
            if (line == "wait 5") Table();
            if (line.starts_with("wait"))
                Wait(std::stof(line.substr(5)));
            else
                ASSERT_TRUE(engine::ScriptPlayer(*engine, line).Run()) << line;
        }
    }
};

// Numbers, signs and addresses, and the names that places, cues and the like have everywhere.
bool NeedsNoTranslation(const std::string& text)
{
    static const std::regex sign(R"([^A-Za-z]*(<color=#\w+>[^A-Za-z]*</color>|[A-Z])?|\+1 C|.*FPS.*|https:.*)");
    static const std::set<std::string, std::less<>> names{"Pro",
                                                          "+Pro",
                                                          "MAX",
                                                          "ULTRA",
                                                          "HD",
                                                          "BOT",
                                                          "Corner Pub",
                                                          "Nine Ball Hall",
                                                          "Old Town Pool Hall",
                                                          "Carom Lounge",
                                                          "Rooftop Minisnooker"};
    if (std::regex_match(text, sign) || names.contains(text)) return true;
    const auto isCalledSo = [&](const ShopProduct* product) {
        return engine::EqualIgnoringCase(engine::Trim(product->skin), text);
    };
    const auto &products = VantrelGlobalShopCatalog::Products(), &avatars = VantrelGlobalShopCatalog::AvatarProducts();
    return std::any_of(products.begin(), products.end(), isCalledSo) ||
           std::any_of(avatars.begin(), avatars.end(), isCalledSo);
}

TEST_F(Screens, SayNothingThatTheTranslationsDontKnow)
{
    std::set<std::string> unknown;
    Open("ru");
    Selector::Translation().onUnknown = [&](std::string_view text) {
        if (!NeedsNoTranslation(std::string(text))) unknown.emplace(text);
    };
    Walk("tap \"Enter super8\"", [](const std::string&) {}); // from there on the server sets the pace
    for (const auto& text : unknown) ADD_FAILURE() << text;
}

TEST_F(Screens, KeepBothFeesOfTheDearestRoomsBetweenTheCards)
{
    level = 14;
    Open("en");
    Tap("APK PLAY WIN");
    std::optional<SeenText> sum;
    Until("a million", [&] {
        if (!IsSeen("Combined entry fees")) return false;
        for (const SeenText& text : TextsOnScreen())
            if (text.name == "Amount" && text.words == "1,000,000") sum = text;
        return sum.has_value();
    });
    EXPECT_LT(sum->ink.Right(), ui::ScreenBox(*engine::FindObject("Reference player opponent")).x);
}

// One runs into the other, so that neither can be read.
bool Collide(const SeenText& a, const SeenText& b)
{
    constexpr float Touch = 2; // pixels
    return std::ranges::any_of(a.letters, [&](const engine::Rect& mine) {
        return std::ranges::any_of(b.letters, [&](const engine::Rect& other) {
            return std::min(mine.Right(), other.Right()) - std::max(mine.x, other.x) > Touch &&
                   std::min(mine.Top(), other.Top()) - std::max(mine.y, other.y) > Touch;
        });
    });
}

// German and Russian have the long words, Arabic is read from the right. Others on demand, as in
// SCREENS_IN="fr ja" build/release/tests/test_game --gtest_filter='*ShowAllWords*'
std::vector<std::string> LanguagesToTry()
{
    const char* wanted = std::getenv("SCREENS_IN");
    return engine::Split(wanted ? wanted : "de ru ar", ' ');
}

class ScreensInLanguages : public Screens, public testing::WithParamInterface<std::string> {};
INSTANTIATE_TEST_SUITE_P(, ScreensInLanguages, testing::ValuesIn(LanguagesToTry()), [](const auto& test) {
    std::string name = test.param;
    std::erase(name, '-');
    return name;
});

// On a phone that is as large as a hand, smaller letters than these can't be read.
TEST_P(ScreensInLanguages, ShowAllWordsWholeApartAndLargeEnoughToBeRead)
{
    constexpr float Smallest = 25.9f / 1080; // of the screen's height
    const std::set<std::string, std::less<>> seenLargeElsewhere{
        "MOBILE TROPHY EARNED / TOTAL V1", "Actual account rank", "BATTERY TEXT V482", "Dismiss decoration"};
    Open(GetParam().c_str());
    std::set<std::string> faults;
    Walk("# Last, for a cup begins by itself.", [&](const std::string& screen) {
        const auto texts = TextsOnScreen();
        for (auto text = texts.begin(); text != texts.end(); ++text) {
            if (!text->isWhole) faults.insert(screen + ": cut: " + text->words);
            if (text->height < Smallest * float(engine::Screen::Height()) && !seenLargeElsewhere.contains(text->name))
                faults.insert(screen + ": small: " + text->words);
            for (auto other = text + 1; other != texts.end(); ++other)
                if (Collide(*text, *other)) faults.insert(screen + ": over: " + text->words + " / " + other->words);
        }
    });
    for (const auto& fault : faults) ADD_FAILURE() << fault;
}
