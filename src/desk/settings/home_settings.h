#pragma once

#include "desk/settings/volumes.h"

class PoolAppBootstrap;

// The settings of the home at a desk, above the gear that opens them: sound and music with their volumes, the picture,
// and the way out of the account.
class DeskHomeSettings final : public engine::Component {
public:
    static engine::Ref<engine::Object> Open(PoolAppBootstrap& app);

    explicit DeskHomeSettings(PoolAppBootstrap& app) : app(app) {}
    void Awake() override;

private:
    void HangOnGear(const engine::Object& opener);
    void BuildPicture();
    void OpenGraphics();
    void Close();

    PoolAppBootstrap& app;
    engine::Ref<engine::Object> stage, panel, graphics;
    desk_settings::Volumes volumes;
    desk_settings::Choices choices;
};
