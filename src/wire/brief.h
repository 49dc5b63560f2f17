#pragma once

#include "engine/data/record.h"

#include <functional>
#include <map>
#include <string>

namespace wire {

// What members hold in new records, by name. Nothing, where that isn't the same in all of them.
using FreshMembers = std::map<std::string, std::string, std::less<>>;

template <class Record>
void AddFresh(FreshMembers& members)
{
    Record fresh{};
    for (const engine::Field& field : engine::FieldsOf<Record>()) {
        engine::JsonWriter value(engine::JsonStyle::Compact);
        const bool isAbsent = field.type->absent && field.type->absent(field.in(&fresh));
        if (!isAbsent) field.type->write(value, field.in(&fresh));
        const auto [known, isNew] = members.try_emplace(std::string(field.name), value.text);
        if (known->second != value.text) known->second.clear();
    }
}

std::string WithoutFresh(std::string json, const FreshMembers& members);

} // namespace wire

// A record's JSON without what a new record has anyway, for what many phones are told again and again. `Inner` are the
// records within it.
template <class... Inner, class Record>
std::string ToBriefJson(const Record& record)
{
    static const wire::FreshMembers members = [] {
        wire::FreshMembers all;
        wire::AddFresh<Record>(all);
        (wire::AddFresh<Inner>(all), ...);
        return all;
    }();
    return wire::WithoutFresh(engine::ToJson(record), members);
}
