#pragma once

#include "match/layout/unified_layout.h"

#include <span>

// How a screen's layout is written down: what its file, or its settings, call the values. Within the game all screens
// share one record.
struct LayoutFormat {
    using LayoutFile = UnifiedLayout::LayoutFile;
    struct Name {
        const char *written, *field; // the latter: of `ElementState`. What has no name here keeps that one.
    };
    std::span<const Name> names{}; // told of every element, in this order
    const char* list = "elements";
    const char* version = "";
    engine::Vec2 page{0, 0}; // its size, for whoever else reads the file
    // Beyond them a piece would be lost from sight.
    struct Limits {
        float size = 1, scale = 0.01f, mostScale = 100;
        bool nothingIsOwn = false; // a scale of 0 and a place below 0 among its siblings: as the game has it
    } limits{};

    // How the entries find their pieces, if not by the names on the way down to them.
    struct Pieces {
        std::span<const Name> renamed{}; // known by another name than their object's
        bool byLastName = false;         // an entry whose path has changed means the one piece of its name
        const char* whole = nullptr;     // the screen itself, where it can be placed
        const char* view = nullptr;      // its name among those that share the file
        std::string (*keyOf)(const Object& screen, const Object& piece) = nullptr;
    } pieces{};

    // For what is kept elsewhere than in the record.
    struct Beside {
        void (*read)(LayoutFile&) = nullptr;
        void (*write)(LayoutFile&) = nullptr;
    } beside{};
    // For a record that is no list of elements.
    struct Own {
        std::string (*write)(const LayoutFile&) = nullptr;
        engine::Result<LayoutFile> (*read)(std::string_view text) = nullptr;
    } own{};

    std::string Write(const LayoutFile& file, engine::JsonStyle style) const;
    engine::Result<LayoutFile> Read(std::string_view text) const;
    std::vector<engine::Field> Fields() const, FieldsToRead() const;             // of an element
    void TellAll(UnifiedLayout::ElementState& state, const Object& piece) const; // also what its author left alone
    void Check(UnifiedLayout::ElementState& state) const; // after reading: nothing may be lost from sight

    // Each value as a setting of its own: the prefix, the element, the value's name.
    void WriteSettings(const std::string& prefix, const LayoutFile& file) const;
    LayoutFile ReadSettings(const std::string& prefix) const;

    static const LayoutFormat Usual, Card, Summary, Home, Shop, Profile, Avatar, Recharge, TopPlayers, League;
};
