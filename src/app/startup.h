#pragma once

#include "engine/core/frame.h"

#include <vector>

// Everything that runs by itself when the game starts, by stage.
std::vector<engine::StartupHook> StartupHooks();
