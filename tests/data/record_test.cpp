#include "engine/data/flat_record.h"

#include "engine/core/math_records.h"

#include <gmock/gmock.h>

#include <cstring>
#include <random>

using namespace engine;

namespace {

enum class Game { Eight, Nine };

struct Ball {
    int number = -1;
    Vec2 place{0, 0};
    bool operator==(const Ball&) const = default;
    RECORD(Ball, number, place)
};

struct Table {
    std::string name;
    bool open = true;
    Game game = Game::Nine;
    int64_t coins = 0;
    float power = 8;
    double exact = 0;
    std::vector<Ball> balls;
    std::vector<std::string> notes;
    std::optional<int> seat;
    std::optional<Ball> called;
    RECORD(Table, name, open, game, coins, power, exact, balls, notes, seat, called)
};

struct Person {
    std::string name;
    int age = 0;
    RECORD(Person, name, age)
};
struct Visit {
    int hour = 0;
    Person host, guest;
    FLAT_RECORD(Visit, (engine::Flat<&Visit::host>(), engine::Flat<&Visit::guest>("guest")), hour)
};

} // namespace

TEST(Record, WritesEveryFieldInOrder)
{
    EXPECT_EQ(ToJson(Table{}),
              R"({"name":"","open":true,"game":1,"coins":0,"power":8,"exact":0,"balls":[],"notes":[]})");
    Table table{.name = "a\"\\\n\x01ž😀\xff", .coins = INT64_MIN, .power = 1234567, .exact = 1e300};
    table.balls = {{3, {0.1f, -2}}, {}};
    table.seat = 0;
    const std::string text = ToJson(table);
    EXPECT_THAT(text, testing::HasSubstr("\"name\":\"a\\\"\\\\\\n\\u0001ž😀\uFFFD\""));
    EXPECT_THAT(text, testing::HasSubstr(R"("coins":-9223372036854775808,"power":1234567,"exact":1e+300,)"
                                         R"("balls":[{"number":3,"place":{"x":0.1,"y":-2}},)"
                                         R"({"number":-1,"place":{"x":0,"y":0}}],"notes":[],"seat":0})"));
    EXPECT_EQ(ToJson(std::vector<Ball>{{1, {0, 0}}}, JsonStyle::Indented), R"([
    {
        "number": 1,
        "place": {
            "x": 0,
            "y": 0
        }
    }
])");
}

TEST(Record, NumbersReadBackExactly)
{
    std::mt19937_64 random(7);
    for (int i = 0; i < 100000; ++i) {
        Table table;
        const uint64_t bits = random();
        std::memcpy(&table.exact, &bits, 8);
        std::memcpy(&table.power, &bits, 4);
        table.coins = int64_t(random());
        if (!std::isfinite(table.exact) || !std::isfinite(table.power)) continue;
        const auto read = FromJson<Table>(ToJson(table));
        ASSERT_EQ(read->exact, table.exact);
        ASSERT_EQ(read->power, table.power);
        ASSERT_EQ(read->coins, table.coins);
    }
}

TEST(Record, ReadsWhatFitsAndKeepsInitialValues)
{
    const auto table = FromJson<Table>(R"( {"unknown":[{"a":null}],"coins":9007199254740993,"open":"yes","power":1e39,
        "balls":[null,{"number":5},{"place":{"y":2}}],"notes":["x",null,"y"],"called":{},"game":0,"seat":3e9} )");
    ASSERT_TRUE(table) << table.error.message;
    EXPECT_EQ(table->coins, 9007199254740993);
    EXPECT_TRUE(table->open);
    EXPECT_EQ(table->power, 8); // beyond float
    EXPECT_EQ(table->game, Game::Eight);
    EXPECT_EQ(table->balls, (std::vector<Ball>{{5, {0, 0}}, {-1, {0, 2}}}));
    EXPECT_EQ(table->notes, (std::vector<std::string>{"x", "y"}));
    EXPECT_EQ(table->called, Ball{});
    EXPECT_EQ(table->seat, std::nullopt); // beyond int
}

TEST(Record, TellsBlankFromBroken)
{
    const auto blank = FromJson<Table>("  \n");
    EXPECT_FALSE(blank);
    EXPECT_EQ(blank.error.type, "");
    for (const char* broken : {"{", "{\"a\":1,}", "[1]", "{} {}", "{\"a\":\"\xff\"}", "{'a':1}"}) {
        const auto none = FromJson<Table>(broken);
        EXPECT_FALSE(none) << broken;
        EXPECT_NE(none.error.type, "") << broken;
        EXPECT_NE(none.error.message, "") << broken;
    }
    EXPECT_FALSE(FromJson<Table>(std::string(100000, '[')));
}

TEST(Record, FindsFieldsByName)
{
    Table table;
    *FieldNamed<float>(table, "power") = 3;
    EXPECT_EQ(table.power, 3);
    EXPECT_EQ(FieldNamed<int>(table, "power"), nullptr);
    EXPECT_EQ(FieldNamed<float>(table, "Power"), nullptr);
}

TEST(Record, HoldsOthersFlat)
{
    const std::string text = R"({"hour":8,"name":"Ann","age":30,"guestName":"Ben","guestAge":31})";
    const auto visit = FromJson<Visit>(text);
    EXPECT_EQ(visit->host.name, "Ann");
    EXPECT_EQ(visit->guest.age, 31);
    EXPECT_EQ(ToJson(*visit), text);
}
