#include "server/accounts/browser_relay.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

TEST(BrowserRelay, ASessionIsThereOnceAndForTwoMinutes)
{
    int64_t now = 1000;
    server::Clock clock([&] { return now; });
    server::BrowserRelay relay(clock);
    const auto ask = [&](const char* method, const std::string& rest, const std::string& body = {}) {
        server::Request request;
        request.method = method;
        request.path = std::string(server::BrowserRelay::Address) + rest;
        request.body = body;
        return relay.Answer(request);
    };
    const std::string code = "0123456789abcdef0123456789abcdef", other(32, 'a');
    EXPECT_THAT(ask("GET", "poll/" + code).body, HasSubstr("pending"));
    EXPECT_EQ(ask("POST", "answer/" + code, "a session").status, 200);
    EXPECT_THAT(ask("GET", "poll/" + other).body, HasSubstr("pending"));
    EXPECT_EQ(ask("GET", "poll/" + code).body, "a session");
    EXPECT_THAT(ask("GET", "poll/" + code).body, HasSubstr("pending"));

    ask("POST", "answer/" + code, "a session");
    for (int second = 0; second < 120; ++second, now += 1000) clock.RunDueTasks();
    EXPECT_THAT(ask("GET", "poll/" + code).body, HasSubstr("pending"));
    EXPECT_EQ(ask("POST", "answer/guess", "a session").status, 404);
    EXPECT_EQ(ask("POST", "answer/" + code, std::string(20'000, ' ')).status, 413);
}
