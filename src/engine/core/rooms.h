#pragma once

#include <memory>
#include <type_traits>
#include <vector>

namespace engine {

// The parts of something large, which holds a reference to each. They end the other way round.
//
//     template <class Room> Room& Make();   // in its .cpp: return rooms.Add<Room>(*this);
//     Kitchen& kitchen = Make<Kitchen>();   // only that .cpp includes the kitchen's header
class Rooms {
public:
    Rooms() = default;
    Rooms(const Rooms&) = delete;
    ~Rooms()
    {
        while (!all.empty()) all.pop_back();
    }
    template <class Room, class House>
    Room& Add(House& house)
    {
        std::shared_ptr<Room> room;
        if constexpr (std::is_constructible_v<Room, House&>)
            room = std::make_shared<Room>(house);
        else
            room = std::make_shared<Room>();
        all.push_back(room);
        return *room;
    }

private:
    std::vector<std::shared_ptr<void>> all;
};

} // namespace engine
