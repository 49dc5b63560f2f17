/*
 * Turns values, objects and types into text for the measuring instruments.
 */
#include "author/measure/report_text.h"

#include <algorithm>
#include <cstdarg>
#include <cstdio>
#include <cstdlib>
#include <cxxabi.h>

// Formats twice: once without a buffer to learn the length, then into a string of that size. The
// first pass uses up its argument list, so the second needs the copy. A failed first pass returns
// a negative length, which becomes 0.
std::string report::Format(const char* format, ...)
{
    va_list values, again;
    va_start(values, format);
    va_copy(again, values);
    std::string text(size_t(std::max(std::vsnprintf(nullptr, 0, format, values), 0)), '\0');
    std::vsnprintf(text.data(), text.size() + 1, format, again);
    va_end(values);
    va_end(again);
    return text;
}

std::string report::FullPath(const engine::Object* object)
{
    if (!object) return "<null>";
    std::string path = object->Name();
    for (auto above = object->Parent(); above; above = above->Parent()) path = above->Name() + "/" + path;
    return path;
}

std::string report::TypeName(const engine::Component& component)
{
    int status = 0;
    // The demangled name is allocated with malloc and must be freed; on failure it is null, which
    // free accepts.
    char* plain = abi::__cxa_demangle(typeid(component).name(), nullptr, nullptr, &status);
    std::string name = status == 0 ? plain : typeid(component).name();
    std::free(plain);
    return name.substr(name.rfind(':') + 1); // npos + 1 is the beginning
}

std::vector<engine::Component*> report::AllComponents(bool inactiveToo)
{
    return engine::FindComponents(
        typeid(engine::Component), [](engine::Component&) { return true; }, inactiveToo);
}

std::string report::OneLine(std::string text)
{
    std::replace_if(
        text.begin(), text.end(), [](char c) { return c == '\r' || c == '\n'; }, ' ');
    return text;
}
