#pragma once

#include <functional>
#include <type_traits>

namespace engine {

// What a file remembers of the game that runs. Name its variables below them, and they are as new when the engine ends:
// the next one in this process begins as the first did.
//
//     bool isPicking = false;
//     std::vector<Call> waiting;
//     const engine::PerRun run(isPicking, waiting);
class PerRun {
public:
    template <class... T>
    explicit PerRun(T&... values)
    {
        (Keep(values), ...);
    }
    static void End();

private:
    template <class T>
    static void Keep(T& value)
    {
        if constexpr (std::is_copy_constructible_v<T>)
            AtEnd([&value, first = value] { value = first; });
        else
            AtEnd([&value] { value = T{}; });
    }
    static void AtEnd(std::function<void()> renew);
};

} // namespace engine
