#pragma once

#include "engine/core/object.h"

#include <string>

// How the measuring instruments write.
namespace report {

std::string Format(const char* format, ...) __attribute__((format(printf, 1, 2)));
std::string FullPath(const engine::Object* object);       // names from the root down, joined by "/"
std::string TypeName(const engine::Component& component); // without its namespaces
std::vector<engine::Component*> AllComponents(bool inactiveToo);
std::string OneLine(std::string text);
inline const char* Flag(bool value) { return value ? "True" : "False"; }

} // namespace report
