#include "engine/data/test_name.h"
#include "engine/platform/choice_card.h"
#include "engine/platform/services.h"

namespace engine::platform {

namespace {
std::optional<SignInResult> preset;
}

void BeginSignIn(std::string_view, std::function<void(SignInResult)> done)
{
    if (preset) return done(*preset);
    AskChoice("Choose an account", {"Daniel Brook", "Maya Stone", "rich", "new"},
              {"Another name", TestName::Longest, TestName::Takes},
              [done = std::move(done)](const std::optional<std::string>& name) {
                  if (name)
                      done({SignInResult::Kind::Signed, "test:" + *name, {}});
                  else
                      done({SignInResult::Kind::Cancelled});
              });
}

void PresetSignIn(SignInResult result) { preset = std::move(result); }

} // namespace engine::platform
