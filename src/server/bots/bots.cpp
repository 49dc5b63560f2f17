#include "server/bots/bots.h"

#include "wire/level_economy.h"

#include <algorithm>
#include <array>
#include <vector>

namespace server {

namespace {

struct Countrymen {
    const char* country;
    std::array<const char*, 5> names;
};
// From countries whose flag the game has.
constexpr Countrymen People[] = {
    {"Germany", {"Jonas", "Lena", "Felix", "Mia", "Paul"}},
    {"Italy", {"Milo", "Giulia", "Marco", "Chiara", "Enzo"}},
    {"Spain", {"Diego", "Lucia", "Pablo", "Carmen", "Hugo"}},
    {"France", {"Louis", "Chloe", "Theo", "Manon", "Remy"}},
    {"Brazil", {"Thiago", "Larissa", "Caio", "Bruna", "Davi"}},
    {"Egypt", {"Karim", "Nour", "Omar", "Salma", "Youssef"}},
    {"Turkey", {"Emre", "Zeynep", "Kerem", "Elif", "Deniz"}},
    {"Poland", {"Kuba", "Ola", "Marek", "Zofia", "Tomek"}},
    {"India", {"Arjun", "Priya", "Rohan", "Anika", "Vikram"}},
    {"Mexico", {"Mateo", "Ximena", "Emiliano", "Valeria", "Beto"}},
    {"Argentina", {"Tomas", "Martina", "Facundo", "Camila", "Joaquin"}},
    {"Portugal", {"Tiago", "Ines", "Rui", "Beatriz", "Nuno"}},
    {"Netherlands", {"Daan", "Fleur", "Sem", "Lotte", "Bram"}},
    {"Sweden", {"Elias", "Alva", "Nils", "Ebba", "Axel"}},
    {"Norway", {"Henrik", "Ingrid", "Sander", "Thea", "Lars"}},
    {"Finland", {"Aino", "Eero", "Helmi", "Onni", "Veikko"}},
    {"Greece", {"Nikos", "Eleni", "Stavros", "Dafni", "Yannis"}},
    {"Austria", {"Lukas", "Magdalena", "Tobias", "Leonie", "Florian"}},
    {"Czech Republic", {"Ondrej", "Tereza", "Vojta", "Eliska", "Matej"}},
    {"Switzerland", {"Reto", "Seraina", "Urs", "Nadja", "Beat"}},
    {"Belgium", {"Wout", "Amelie", "Jef", "Noor", "Bastien"}},
    {"Morocco", {"Amine", "Hiba", "Yassine", "Kenza", "Rachid"}},
    {"Algeria", {"Bilal", "Amel", "Sofiane", "Lina", "Walid"}},
    {"Tunisia", {"Aziz", "Rim", "Skander", "Yosra", "Fares"}},
    {"Saudi Arabia", {"Faisal", "Reem", "Turki", "Hessa", "Majed"}},
    {"Jordan", {"Zaid", "Rania", "Hamza", "Dana", "Laith"}},
    {"Lebanon", {"Elie", "Maya", "Charbel", "Yara", "Ziad"}},
    {"China", {"Haoyu", "Xinyi", "Lei", "Meilin", "Jun"}},
    {"Denmark", {"Mikkel", "Freja", "Rasmus", "Signe", "Anders"}},
    {"Japan", {"Haruto", "Yui", "Ren", "Aoi", "Kaito"}},
    {"South Korea", {"Minjun", "Seoyeon", "Jiho", "Hana", "Dohyun"}},
    {"Canada", {"Liam", "Maddie", "Noah", "Claire", "Owen"}},
    {"USA", {"Mason", "Harper", "Logan", "Stella", "Wyatt"}},
    {"England", {"Alfie", "Poppy", "Freddie", "Daisy", "Archie"}},
    {"Ireland", {"Cian", "Aoife", "Oisin", "Niamh", "Declan"}},
    {"Australia", {"Cooper", "Matilda", "Lachlan", "Willow", "Jack"}},
    {"South Africa", {"Thabo", "Lerato", "Pieter", "Naledi", "Sipho"}},
    {"Chile", {"Benja", "Antonia", "Vicente", "Josefa", "Ignacio"}},
    {"Peru", {"Adriano", "Luana", "Rodrigo", "Fernanda", "Gael"}},
    {"Ukraine", {"Danylo", "Solomiia", "Artem", "Kateryna", "Taras"}},
};
static_assert(std::size(People) * 5 == BotCount);

} // namespace

const Bot& BotNumber(int number)
{
    static const std::vector<Bot> bots = [] {
        std::vector<Bot> all;
        for (const Countrymen& people : People)
            for (const char* name : people.names) all.push_back({name, people.country});
        return all;
    }();
    return bots[size_t(std::clamp(number, 0, BotCount - 1))];
}

int64_t BotWinnerPoints(int bot, int accountLevel)
{
    const int64_t from = WinnersForAccountLevel(accountLevel), to = WinnersForAccountLevel(accountLevel + 1);
    return from + (to - from) * (5 + BotLuck(bot, accountLevel) % 90) / 100;
}

uint32_t BotLuck(int bot, int64_t occasion)
{
    uint64_t mixed = uint64_t(bot) * 0x9E3779B97F4A7C15u ^ uint64_t(occasion) * 0xC2B2AE3D27D4EB4Fu;
    mixed ^= mixed >> 29;
    return uint32_t((mixed * 0xBF58476D1CE4E5B9u) >> 33);
}

} // namespace server
