#include "kit/back_key.h"

#include "engine/input/input.h"

namespace kit {

namespace {

class BackKey final : public engine::Component {
public:
    explicit BackKey(std::function<void()> close) : close(std::move(close)) {}
    void OnEnable() override { engine::Input::OpenScreen(this); }
    void OnDisable() override { engine::Input::CloseScreen(this); }
    void Update() override
    {
        if (engine::Input::TakeBack(this) && close) close();
    }

private:
    std::function<void()> close;
};

} // namespace

void OnBack(engine::Object& screen, std::function<void()> close) { screen.Add<BackKey>(std::move(close)); }

} // namespace kit
