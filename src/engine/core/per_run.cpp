#include "engine/core/per_run.h"

#include <utility>
#include <vector>

namespace engine {

namespace {

// Made by whoever comes first: files begin in no certain order.
std::vector<std::function<void()>>& All()
{
    static std::vector<std::function<void()>> all;
    return all;
}

} // namespace

void PerRun::AtEnd(std::function<void()> renew) { All().push_back(std::move(renew)); }

void PerRun::End()
{
    for (const auto& renew : All()) renew();
}

} // namespace engine
