/*
 * Makes the computer opponents out of a fixed table of names. A bot is nothing but its number:
 * face, public id, points, match record and luck are all calculated from it, and nothing is
 * stored, so each run of the server gives the same. Changing the order of the table, or a constant
 * in the sums, therefore changes bots that players already know.
 */
#include "server/bots/bots.h"

#include "wire/avatar.h"
#include "wire/brief.h"
#include "wire/level_economy.h"

#include <algorithm>
#include <array>
#include <vector>

namespace server {

namespace {

// A bot's number is its row times five plus its place in `names`, so a row put in between
// renumbers all that follow. The place counts twice more: AvatarOf takes odd ones for women, and
// BotRankAbove is the place itself. Each row needs all five names, since a shorter one would
// compile with a null pointer in it.
struct Countrymen {
    const char* country;
    std::array<const char*, 5> names;
};
// From countries whose flag the game has, men and women in turn.
constexpr Countrymen People[] = {
    {"Germany", {"Jonas", "Lena", "Jannik", "Emma", "Paul"}},
    {"Italy", {"Milo", "Bianca", "Marco", "Chiara", "Enzo"}},
    {"Spain", {"Diego", "Lucia", "Iker", "Carmen", "Hugo"}},
    {"France", {"Jules", "Lea", "Theo", "Elodie", "Remy"}},
    {"Brazil", {"Thiago", "Natalia", "Caio", "Bruna", "Davi"}},
    {"Egypt", {"Karim", "Yasmine", "Omar", "Salma", "Youssef"}},
    {"Turkey", {"Emre", "Defne", "Kerem", "Elif", "Deniz"}},
    {"Poland", {"Kuba", "Ola", "Marek", "Agata", "Tomek"}},
    {"India", {"Arjun", "Kavya", "Karan", "Anika", "Vikram"}},
    {"Mexico", {"Mateo", "Regina", "Hector", "Sofia", "Chuy"}},
    {"Argentina", {"Tomas", "Julieta", "Nicolas", "Sol", "Joaquin"}},
    {"Portugal", {"Tiago", "Benedita", "Joao", "Matilde", "Nuno"}},
    {"Netherlands", {"Daan", "Sofie", "Sem", "Eva", "Bram"}},
    {"Sweden", {"Viktor", "Alva", "Nils", "Ebba", "Linus"}},
    {"Norway", {"Henrik", "Randi", "Sander", "Selma", "Lars"}},
    {"Finland", {"Eero", "Enni", "Lauri", "Venla", "Veikko"}},
    {"Greece", {"Nikos", "Ioanna", "Petros", "Dafni", "Yannis"}},
    {"Austria", {"Lukas", "Magdalena", "Tobias", "Leonie", "Florian"}},
    {"Czech Republic", {"Ondrej", "Lucie", "Vojta", "Petra", "Matej"}},
    {"Switzerland", {"Reto", "Lara", "Gian", "Nadja", "Beat"}},
    {"Belgium", {"Wout", "Marie", "Jef", "Noor", "Bastien"}},
    {"Morocco", {"Amine", "Hiba", "Yassine", "Zineb", "Rachid"}},
    {"Algeria", {"Farid", "Nesrine", "Sofiane", "Lina", "Walid"}},
    {"Tunisia", {"Anis", "Syrine", "Skander", "Dorra", "Fares"}},
    {"Saudi Arabia", {"Faisal", "Nouf", "Turki", "Basma", "Majed"}},
    {"Jordan", {"Zaid", "Leen", "Hamza", "Dana", "Laith"}},
    {"Lebanon", {"Elie", "Maya", "Charbel", "Jana", "Ziad"}},
    {"China", {"Haoyu", "Hui", "Lei", "Jiayi", "Jun"}},
    {"Denmark", {"Mikkel", "Freja", "Rasmus", "Signe", "Anders"}},
    {"Japan", {"Haruto", "Hina", "Ren", "Himari", "Riku"}},
    {"South Korea", {"Minjun", "Yeeun", "Hyunwoo", "Nayeon", "Dohyun"}},
    {"Canada", {"Liam", "Olivia", "Noah", "Claire", "Owen"}},
    {"USA", {"Mason", "Emily", "Logan", "Kayla", "Wyatt"}},
    {"England", {"Alfie", "Rosie", "Freddie", "Florence", "Archie"}},
    {"Ireland", {"Cian", "Aoife", "Eoin", "Saoirse", "Declan"}},
    {"Australia", {"Cooper", "Matilda", "Lachlan", "Willow", "Jack"}},
    {"South Africa", {"Lwazi", "Karabo", "Pieter", "Palesa", "Sipho"}},
    {"Chile", {"Benja", "Valentina", "Vicente", "Amanda", "Ignacio"}},
    {"Peru", {"Adriano", "Nicole", "Rodrigo", "Alessia", "Gael"}},
    {"Ukraine", {"Danylo", "Nadiia", "Artem", "Anna", "Taras"}},
};
// 40 countries with 5 names make 200. Another country needs BotCount raised by five.
static_assert(std::size(People) * 5 == BotCount);

// The ten faces that follow from names are kings and princes: women bring a packaged portrait.
constexpr const char* WomensPortraits[] = {"alma", "bella", "clara", "dina",  "emma", "freya",
                                           "gina", "hana",  "iris",  "julia", "kira", "luna"};

// The face follows from the name, except at places 1 and 3 of a row, where a portrait replaces it.
std::string AvatarOf(const std::string& name, int number)
{
    const int place = number % 5;
    AvatarSyncPacket avatar = FaceForName(name);
    if (place % 2 == 1) {
        // Counts the women alone, two to a row: number 8 is row 1, place 3, so 1 * 2 + 1 = 3,
        // which is "dina". There are more women than portraits, so number 31 comes to 12 and has
        // "alma" again.
        const int woman = number / 5 * 2 + place / 2;
        // Otherwise the layers of the face made from the name would be sent along with the
        // portrait.
        avatar.plusLayers.clear();
        avatar.baseAvatarId =
            std::string("select/female/") + WomensPortraits[size_t(woman) % std::size(WomensPortraits)];
    }
    return ToBriefJson<VRXAvatarPlusLayer, PlayerCardFigures>(avatar);
}

} // namespace

// Numbers outside the range are pulled to the nearest end: -3 gives bot 0, and 200 gives bot 199.
// The list is built on the first call and never changes, so the reference stays good.
const Bot& BotNumber(int number)
{
    static const std::vector<Bot> bots = [] {
        std::vector<Bot> all;
        // The size before the push is the number of the bot being added: Marco is 7, from row 1,
        // place 2.
        for (const Countrymen& people : People)
            for (const char* name : people.names)
                all.push_back({name, people.country, AvatarOf(name, int(all.size()))});
        return all;
    }();
    return bots[size_t(std::clamp(number, 0, BotCount - 1))];
}

// Bots 0 to 199 get "1000" to "1199". Unlike BotNumber, this doesn't clamp.
std::string BotPublicId(int number) { return std::to_string(1000 + number); }

// Between 5 and 94 hundredths of the way to the next level, so the points always fit the level
// shown. From 1000 to 2000, a remainder of 40 gives 1000 + 1000 * 45 / 100 = 1450.
int64_t BotWinnerPoints(int bot, int accountLevel)
{
    const int64_t from = WinnersForAccountLevel(accountLevel), to = WinnersForAccountLevel(accountLevel + 1);
    return from + (to - from) * (5 + BotLuck(bot, accountLevel) % 90) / 100;
}

// Both figures only grow with the level. 17 and 23 have no common factor, so no two of the 200
// bots have the same record on one level: bot 40 on level 10 has won 46 and lost 47.
BotMatches MatchesOfBot(int bot, int accountLevel)
{
    return {accountLevel * 4 + bot % 17, accountLevel * 3 + bot % 23};
}

// Mixes both numbers without any state. The products are meant to wrap around, which unsigned
// numbers may do. The shift by 33 keeps the upper 31 bits, which a multiplication mixes best, so
// callers can take a remainder, and the result also fits a signed int.
uint32_t BotLuck(int bot, int64_t occasion)
{
    uint64_t mixed = uint64_t(bot) * 0x9E3779B97F4A7C15u ^ uint64_t(occasion) * 0xC2B2AE3D27D4EB4Fu;
    mixed ^= mixed >> 29;
    return uint32_t((mixed * 0xBF58476D1CE4E5B9u) >> 33);
}

} // namespace server
