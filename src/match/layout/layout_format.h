#pragma once

#include "match/layout/unified_layout.h"

#include <span>

// How a screen's layout is written down: what its file, or its settings, call the values. Within the game all screens
// share one record.
struct LayoutFormat {
    struct Name {
        const char *written, *field; // the latter: of `ElementState`. What has no name here keeps that one.
    };
    std::span<const Name> names{};
    std::span<const Name> elements{}; // known by another name than their object's
    const char* list = "elements";
    const char* version = "";
    engine::Vec2 page{0, 0}; // its size, for whoever else reads the file
    float leastSize = 1, leastScale = 0.01f, mostScale = 100;

    std::string Write(const UnifiedLayout::LayoutFile& file, engine::JsonStyle style) const;
    engine::Result<UnifiedLayout::LayoutFile> Read(std::string_view text) const;

    // Each value as a setting of its own: the prefix, the element, the value's name.
    void WriteSettings(const std::string& prefix, const UnifiedLayout::LayoutFile& file) const;
    UnifiedLayout::LayoutFile ReadSettings(const std::string& prefix) const;

    static const LayoutFormat Usual, Card, Summary, Home, Shop, Profile, Avatar, Recharge;
};
