#include "kit/back_key.h"

#include "engine/input/input.h"

#include <vector>

namespace kit {

namespace {

class BackKey final : public engine::Component {
public:
    BackKey(std::function<void()> close, bool isWrittenIn) : isWrittenIn(isWrittenIn), close(std::move(close)) {}
    void OnEnable() override
    {
        engine::Input::OpenScreen(this);
        seen.push_back(this);
    }
    void OnDisable() override
    {
        engine::Input::CloseScreen(this);
        std::erase(seen, engine::Ref<BackKey>(this));
    }
    void Update() override
    {
        if (engine::Input::TakeBack(this)) Press();
    }
    void Press() const
    {
        if (close) close();
    }
    const bool isWrittenIn;
    static inline std::vector<engine::Ref<BackKey>> seen; // the last opened at the end

private:
    std::function<void()> close;
};

} // namespace

void CloseScreens()
{
    constexpr int Presses = 2; // some first close a page of theirs
    const auto screens = BackKey::seen;
    for (size_t i = screens.size(); i-- > 0 && !(screens[i] && screens[i]->isWrittenIn);)
        for (int press = 0; press < Presses && screens[i]; ++press) screens[i]->Press();
}

void OnBack(engine::Object& screen, std::function<void()> close, bool isWrittenIn)
{
    screen.Add<BackKey>(std::move(close), isWrittenIn);
}

} // namespace kit
