#pragma once

#include "engine/core/object.h"

#include <vector>

// Lays out a row as it is read. It is built as for English, and in languages that begin at the right its own pieces
// change sides, those that come later, too, and its lines begin there. A piece that has been placed again since counts
// as turned: build it anew.
class ReadingOrder final : public engine::Component {
public:
    static constexpr int Order = 32000; // after whoever builds
    void LateUpdate() override;

private:
    std::vector<engine::Ref<engine::Object>> turned;
};
