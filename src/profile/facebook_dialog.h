#pragma once

#include "engine/ui/build.h"

// Where the number of the player's profile on that network is typed.
struct FacebookDialog {
    static void Open(engine::Ref<engine::Object> parent);
};
