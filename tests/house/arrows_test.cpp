// Who may know whom. A room includes what it needs and nothing that needs it: so a change stays where it is made.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>
#include <vector>

namespace {

using Names = std::vector<std::string>;

struct Room {
    const char* what;
    Names files;   // beginnings of paths below src
    Names mayKnow; // the same, beside itself
};

const Room Rooms[] = {
    {"the engine knows no game", {"engine/"}, {}},
    {"windows and buttons know no screen", {"kit/"}, {"engine/", "home/home_audio.h"}},
    {"rules know nobody", {"GameRebuild/rules/"}, {}},
    {"balls roll by themselves", {"GameRebuild/physics/"}, {"GameRebuild/rules/"}},
    {"the planner sees numbers", {"GameRebuild/bot/planner/"}, {"GameRebuild/physics/", "GameRebuild/rules/"}},
    {"the wire carries records", {"Online/wire/"}, {"engine/data/"}},
    {"the server shares records, rules and what plays by them",
     {"server/"},
     {"engine/data/", "Online/wire/", "GameRebuild/rules/", "GameRebuild/physics/", "GameRebuild/bot/planner/"}},
    // Sounds, trays, panels and the replay listen to it; the last row is whom it still asks.
    {"the table raises events",
     {"GameRebuild/match/eight_ball", "GameRebuild/match/nine_ball", "GameRebuild/match/pocketing",
      "GameRebuild/match/prototype_ball", "GameRebuild/match/rack", "GameRebuild/match/referee",
      "GameRebuild/match/snooker", "GameRebuild/match/stroke", "GameRebuild/match/turn_clock"},
     {"engine/core/", "engine/data/", "GameRebuild/match/", "GameRebuild/physics/", "GameRebuild/rules/",
      "GameRebuild/layout/packaged_record.h", "GameRebuild/layout/saved_record.h",
      "GameRebuild/presentation/ball_sizes.h", "GameRebuild/presentation/ball_objects.h",
      "GameRebuild/results/match_stats.h", "GameRebuild/bot/bot_turn.h", "GameRebuild/cues/cue_ratings.h",
      "GameRebuild/input/shot_input.h", "GameRebuild/online/online_session.h", "GameRebuild/online/carom_table.h"}},
};
// Opening a match sees all rooms and is seen by none.
const Names Opening{"GameRebuild/match/life_cycle.h", "GameRebuild/match/listeners.h"};

bool BeginsWithOne(const std::string& path, const Names& beginnings)
{
    return std::ranges::any_of(beginnings, [&](const std::string& name) { return path.starts_with(name); });
}

Names IncludesOf(const std::filesystem::path& file)
{
    Names names;
    std::ifstream stream(file);
    for (std::string line; std::getline(stream, line);) {
        constexpr std::string_view Word = "#include \"";
        if (line.starts_with(Word)) names.push_back(line.substr(Word.size(), line.rfind('"') - Word.size()));
    }
    return names;
}

} // namespace

TEST(House, ArrowsPointOneWay)
{
    const std::filesystem::path source = std::filesystem::path(SOURCE_FOLDER) / "src";
    std::vector<int> arrows(std::size(Rooms));
    for (const auto& entry : std::filesystem::recursive_directory_iterator(source)) {
        if (entry.path().extension() != ".cpp" && entry.path().extension() != ".h") continue;
        const std::string file = entry.path().lexically_relative(source).generic_string();
        for (const std::string& name : IncludesOf(entry.path())) {
            for (size_t i = 0; i < std::size(Rooms); ++i) {
                const Room& room = Rooms[i];
                if (!BeginsWithOne(file, room.files)) continue;
                ++arrows[i];
                EXPECT_TRUE(BeginsWithOne(name, room.files) || BeginsWithOne(name, room.mayKnow))
                    << room.what << ", but " << file << " includes " << name;
            }
            EXPECT_TRUE(!BeginsWithOne(name, Opening) || file.starts_with("GameRebuild/match/"))
                << file << " includes " << name << ", which opens the match";
        }
    }
    for (size_t i = 0; i < arrows.size(); ++i) EXPECT_GT(arrows[i], 0) << Rooms[i].what << ": its files have moved";
}

// Pages for a desk, editors and the older game enter by doors; a phone's game is built without them.
TEST(House, TheGameNeverIncludesTheRoomsAroundIt)
{
    const std::filesystem::path source = std::filesystem::path(SOURCE_FOLDER) / "src";
    const Names around{"desk/", "author/", "legacy/"};
    for (const auto& entry : std::filesystem::recursive_directory_iterator(source)) {
        const std::string path = std::filesystem::relative(entry.path(), source).string();
        if (!entry.is_regular_file() || path == "app/main.cpp" || BeginsWithOne(path, around)) continue;
        for (const std::string& include : IncludesOf(entry.path()))
            EXPECT_FALSE(BeginsWithOne(include, around)) << path << " includes " << include;
    }
}

// Without it LogInfo({"shots=", count}) is still understood, as a text of `count` letters: it would be read past its
// end.
TEST(House, WhoLogsInPiecesIncludesTheirHeader)
{
    const std::string header = "engine/data/log_parts.h";
    int lines = 0;
    for (const auto& entry :
         std::filesystem::recursive_directory_iterator(std::filesystem::path(SOURCE_FOLDER) / "src")) {
        if (entry.path().extension() != ".cpp") continue;
        std::ifstream stream(entry.path());
        const std::string text(std::istreambuf_iterator<char>(stream), {});
        const auto isInPieces = [&](const std::string& call) {
            for (size_t at = text.find(call); at != text.npos; at = text.find(call, at + 1))
                if (text[text.find_first_not_of(" \n", at + call.size())] == '{') return true;
            return false;
        };
        if (!isInPieces("LogInfo(") && !isInPieces("LogWarning(") && !isInPieces("LogError(")) continue;
        ++lines;
        EXPECT_TRUE(std::ranges::count(IncludesOf(entry.path()), header)) << entry.path();
    }
    EXPECT_GT(lines, 0);
}
