#pragma once

#include "engine/core/object.h"
#include "engine/graphics/renderer.h"

class PoolBootstrap;

// Shows what balls really meet: the edges of cushions and pockets. An author drags their points with the mouse, and the
// next ball rebounds there. They are kept for the table.
class TableOutlines final : public engine::Component {
public:
    static constexpr int Order = -20; // before the cue takes the same press
    explicit TableOutlines(PoolBootstrap& game) : game(game) {}
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    static void ApplySaved(PoolBootstrap& game);
    static void Reset(PoolBootstrap& game); // as the table was built

private:
    void Draw();

    PoolBootstrap& game;
    engine::Ref<engine::Object> root;
    std::vector<engine::Ref<engine::LineRenderer>> lines;
    engine::Vec2* dragged = nullptr; // one of the table's own points
};
