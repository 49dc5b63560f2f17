// Every screen in another language, and no text on it that nobody has translated.
#include "game/at_home.h"

#include "engine/data/text.h"
#include "engine/graphics/screen.h"
#include "game/texts_on_screen.h"
#include "languages/language_selector.h"
#include "shop/shop_catalog.h"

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
            std::this_thread::sleep_for(std::chrono::milliseconds(2)); // the server has a clock of its own
        }
    }
    // As tools/screens/show walks, up to a line; whoever comes along looks at each screen that has a picture there.
    void Walk(const std::string& end, const std::function<void(const std::string& screen)>& look)
    {
        std::ifstream tour(SOURCE_FOLDER "/tools/screens/tour.txt");
        for (std::string line; std::getline(tour, line) && line != end;) {
            if (line.starts_with("shot")) {
                look(line.substr(5));
                continue;
            }
            if (line.starts_with("tap \"")) { // what the server must allow first may take its time
                const std::string name = line.substr(5, line.rfind('"') - 5);
                ASSERT_NO_FATAL_FAILURE(Until(name.c_str(), [&] { return bool(engine::FindObject(name)); }));
                engine->Step(10); // it has come to its place
            }
            if (line == "wait 12") Table();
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

// On a phone that is as large as a hand, smaller letters than these can't be read. German has the long words.
TEST_F(Screens, ShowAllWordsWholeAndLargeEnoughToBeRead)
{
    constexpr float Smallest = 25.0f / 1080; // of the screen's height
    const std::set<std::string, std::less<>> seenLargeElsewhere{"MOBILE TROPHY EARNED / TOTAL V1",
                                                                "Actual account rank", "BATTERY TEXT V482"};
    Open("de");
    std::set<std::string> faults;
    Walk("# Last, for a cup begins by itself.", [&](const std::string& screen) {
        for (const SeenText& text : TextsOnScreen()) {
            if (seenLargeElsewhere.contains(text.name)) continue;
            if (text.letters < Smallest * float(engine::Screen::Height()))
                faults.insert(screen + ": small: " + text.words);
            if (!text.isWhole) faults.insert(screen + ": cut: " + text.words);
        }
    });
    for (const auto& fault : faults) ADD_FAILURE() << fault;
}
