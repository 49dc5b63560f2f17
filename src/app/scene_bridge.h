#pragma once

// Sees to it that every match scene has its match controller, and every other scene its home.
class PoolSceneBridge {
public:
    static void Install();
};
