#pragma once

#include "engine/data/record.h"

#include <string>
#include <vector>

// Which builds of the game the server still plays with. Phones ask once at their start.
struct ClientPolicy {
    struct Builds {
        std::string windows, android, web;
        RECORD(Builds, windows, android, web)
    };
    bool ok = false, enabled = false; // not enabled: all of them
    Builds allowedBuilds;
    std::vector<std::string> androidTestBuilds;
    RECORD(ClientPolicy, ok, enabled, allowedBuilds, androidTestBuilds)
};
