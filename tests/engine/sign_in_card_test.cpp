// The card that asks on a desktop who plays, on a server for tests.
#include "engine/platform/services.h"

#include "engine/running_engine.h"

namespace {

using namespace engine;

class SignInCardTest : public RunningEngine {};

TEST_F(SignInCardTest, ANameIsTypedAsTheServerTakesItAndEnterSignsIn)
{
    std::string token;
    platform::BeginSignIn("", [&](const platform::SignInResult& result) { token = result.idToken; });
    ASSERT_TRUE(ScriptPlayer(*engine, "wait 0.5\ntap \"OTHER NAME\"\ntype \"Zoë O'Neil_Smith the Second of York\"\n"
                                      "wait 0.1\nkey Enter\n")
                    .Run());
    EXPECT_EQ(token, "test:Zoë O'NeilSmith the Seco");
}

} // namespace
