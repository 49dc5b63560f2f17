#include "match/layout/screen_keys.h"

#include "engine/data/text.h"
#include "engine/ui/widgets.h"

#include <algorithm>

namespace screen_keys {

namespace {

template <class Step>
std::string Path(const Object& screen, const Object& piece, Step step)
{
    if (&piece == &screen) return {};
    const auto parent = piece.Parent();
    return (parent.Get() == &screen ? std::string{} : Path(screen, *parent, step) + "/") + step(piece);
}

std::string WithPlace(std::string name, const Object& piece)
{
    return name + "#" + std::to_string(piece.SiblingIndex());
}

// What is left of a path below its first steps, or `none`.
std::string Below(const std::string& path, int steps, const char* none)
{
    size_t at = 0;
    while (steps-- > 0 && at != path.npos) at = path.find('/', at + 1);
    return at == path.npos ? none : path.substr(at + 1);
}

} // namespace

std::string NameOf(const Object& piece)
{
    const auto name = piece.Get<LayoutName>();
    return name ? name->name : piece.Name();
}

std::string Names(const Object& screen, const Object& piece) { return Path(screen, piece, NameOf); }

std::string Places(const Object& screen, const Object& piece)
{
    return Path(screen, piece, [](const Object& step) {
        std::string name;
        for (const char c : NameOf(step)) // the signs that part a path
            name += c == '%' ? "%25" : c == '/' ? "%2F" : c == '#' ? "%23" : std::string(1, c);
        return WithPlace(std::move(name), step);
    });
}

std::string OfShop(const Object& screen, const Object& piece)
{
    const std::string names = Names(screen, piece), places = Path(screen, piece, [](const Object&step) {
                                                        std::string name = NameOf(step);
                                                        std::ranges::replace(name, '/', '_');
                                                        return WithPlace(std::move(name), step);
                                                    });
    constexpr std::string_view Card = "CUE CARDS/CARD ", Dot = "PAGE DOTS/PAGE DOT ",
                               Hover = "CUE HOVER INFO PANEL V474/";
    if (names == "CUE CARDS") return "SYSTEM/CARDS_ROOT";
    if (names == "PAGE DOTS") return "SYSTEM/PAGE_DOTS_ROOT";
    if (names.starts_with(Card))
        return std::string("V185/CARD_SLOT/") + names[Card.size()] + "/" + Below(places, 2, "ROOT");
    if (names.starts_with(Dot)) return "V180/PAGE_DOT/" + names.substr(Dot.size());
    if (names.starts_with(Hover)) return "V481/HOVER/" + NameOf(piece);
    return "F10/" + places;
}

std::string OfLeague(const Object& screen, const Object& piece)
{
    constexpr std::pair<const char*, const char*> Known[]{{"SEPARATOR", "leaderboardSeparator"},
                                                          {"Remaining Time:", "remainingLabel"},
                                                          {"Remaining Time: VALUE", "remainingValue"},
                                                          {"Total Prize Money:", "prizeLabel"},
                                                          {"Total Prize Money: VALUE", "prizeValue"},
                                                          {"80% Payout Pool:", "payoutLabel"},
                                                          {"80% Payout Pool: VALUE", "payoutValue"},
                                                          {"This Week:", "weekLabel"},
                                                          {"This Week: VALUE", "weekValue"},
                                                          {"Matches:", "matchesLabel"},
                                                          {"Matches: VALUE", "matchesValue"},
                                                          {"Score:", "scoreLabel"},
                                                          {"Score: VALUE", "scoreValue"},
                                                          {"Wins / Losses:", "recordLabel"},
                                                          {"Wins / Losses: VALUE", "recordValue"},
                                                          {"TITLE", "leaderboardTitle"},
                                                          {"PLACES", "leaderboardValues"},
                                                          {"Rank:", "rankLabel"},
                                                          {"Rank: VALUE", "rankValue"},
                                                          {"Registered:", "registeredLabel"},
                                                          {"Registered: VALUE", "registeredValue"},
                                                          {"STATUS", "statusText"},
                                                          {"REGISTER PLAY BAR", "registerPlayBar"}};
    const std::string name = NameOf(piece);
    const auto known = std::ranges::find(Known, name, [](const auto& pair) { return std::string_view(pair.first); });
    if (known != std::end(Known)) return known->second;
    const bool isInBar = piece.Parent().Get() != &screen && NameOf(*piece.Parent()) == "REGISTER PLAY BAR";
    return isInBar && piece.Get<ui::Text>() ? "registerPlayText" : name == "PLACE" ? name : Names(screen, piece);
}

std::string Loosely(std::string_view key)
{
    std::string names;
    for (size_t at = 0; at < key.size(); ++at) {
        const bool isInName = at > 0 && key[at - 1] != '/';
        if (key[at] == '#' && isInName) at = std::min(key.find('/', at), key.size());
        if (at < key.size()) names += key[at];
    }
    return engine::ToLower(names);
}

} // namespace screen_keys
