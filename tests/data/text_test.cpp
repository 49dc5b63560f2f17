#include "engine/data/clock.h"
#include "engine/data/digest.h"
#include "engine/data/log.h"
#include "engine/data/text.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Text, CountsAndCutsInUtf16)
{
    const std::string text = "až😀م";
    EXPECT_EQ(Utf16Length(text), 5u);
    EXPECT_EQ(CutUtf16(text, 3), "až");
    EXPECT_EQ(CutUtf16(text, 4), "až😀");
    EXPECT_EQ(CutUtf16(text, 99), text);
    size_t at = 0;
    EXPECT_EQ(NextCharacter("\xe2\x82", at), U'\uFFFD');
    EXPECT_EQ(at, 1u);
    std::string erased = "až😀";
    for (const char* left : {"až", "a", "", ""}) {
        EraseLastCharacter(erased);
        EXPECT_EQ(erased, left);
    }
}

TEST(Text, ComparesEveryScriptAlike)
{
    EXPECT_EQ(ToUpper("straße žluť ответ σ i"), "STRAßE ŽLUŤ ОТВЕТ Σ I");
    EXPECT_EQ(ToLower("ŽLUŤ İI"), "žluť ii");
    EXPECT_TRUE(EqualIgnoringCase("Жук", "жУК"));
    EXPECT_FALSE(EqualIgnoringCase("a", "ab"));
    EXPECT_EQ(Trim("\u3000 a b\u00A0\n"), "a b");
    EXPECT_TRUE(IsBlank(" \u2003"));
    EXPECT_TRUE(IsLetter(U'ش'));
    EXPECT_FALSE(IsLetter(U'7'));
}

TEST(Text, WritesNumbersAsPeopleReadThem)
{
    EXPECT_EQ(Grouped(0), "0");
    EXPECT_EQ(Grouped(-1234567), "-1,234,567");
    EXPECT_EQ(Grouped(-123), "-123");
    struct {
        double value;
        int decimals;
        const char *fixed, *shortest;
    } const cases[] = {{1.25, 1, "1.3", "1.3"},
                       {2.675, 2, "2.68", "2.68"},
                       {999.95, 1, "1000.0", "1000"},
                       {12, 1, "12.0", "12"},
                       {0.04, 1, "0.0", "0"},
                       {-0.04, 1, "0.0", "0"},
                       {-2.5, 0, "-3", "-3"},
                       {0.0005, 3, "0.001", "0.001"},
                       {1e20, 0, "100000000000000000000", "100000000000000000000"},
                       {0.1 + 0.2, 3, "0.300", "0.3"},
                       {100, 0, "100", "100"}};
    for (const auto& c : cases) {
        EXPECT_EQ(Decimals(c.value, c.decimals), c.fixed) << c.value;
        EXPECT_EQ(UpToDecimals(c.value, c.decimals), c.shortest) << c.value;
    }
    EXPECT_EQ(RoundToEven(2.5), 2);
    EXPECT_EQ(RoundToEven(-3.5), -4);
}

TEST(Digest, KnownValues)
{
    EXPECT_EQ(Sha256::HexOf("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    Sha256 sliced;
    sliced.Add("a");
    sliced.Add("bc");
    EXPECT_EQ(sliced.Finish(), Sha256::Of("abc"));
    EXPECT_EQ(Base64("\xfb\xff\xfe!"), "+//+IQ==");
    EXPECT_EQ(Base64Url("\xfb\xff\xfe!"), "-__-IQ");
    EXPECT_EQ(FromBase64("+//+IQ=="), "\xfb\xff\xfe!");
    EXPECT_EQ(FromBase64("-__-IQ"), "\xfb\xff\xfe!");
    EXPECT_EQ(FromBase64("a b="), std::nullopt);
    EXPECT_EQ(FromBase64("abcde"), std::nullopt);
    EXPECT_TRUE(EqualSecrets("same", "same"));
    EXPECT_FALSE(EqualSecrets("same", "some"));
    EXPECT_EQ(NewGuid().size(), 32u);
    EXPECT_NE(NewGuid(), NewGuid());
}

TEST(Clock, TicksMatchMilliseconds)
{
    EXPECT_EQ(TicksFromUnixMs(0), 621355968000000000); // 1970-01-01
    EXPECT_NEAR(double(UnixMsFromTicks(UtcTicks())), double(UnixMilliseconds()), 1000);
}

TEST(Log, ListenersHearEveryLevelInsideTheCall)
{
    std::string heard;
    const int listener = AddLogListener([&](std::string_view text, LogLevel level) {
        heard += std::string(LogLevelName(level)) + ":" + std::string(text) + " ";
    });
    LogInfo("a");
    LogError({"b", "="});      // two texts, and not where one begins and ends
    LogException({"c=", 300}); // nor so many letters
    EXPECT_EQ(heard, "Log:a Error:b= Exception:c=300 ");
    RemoveLogListener(listener);
    LogWarning("d");
    EXPECT_EQ(heard, "Log:a Error:b= Exception:c=300 ");
}
