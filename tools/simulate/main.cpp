// Shows and tests how balls roll, without the game.
#include "GameRebuild/physics/geometry_file.h"

#include <cstdio>
#include <string_view>

int main(int argc, char** argv)
{
    if (argc == 2 && std::string_view(argv[1]) == "--geometry") {
        std::fputs(physics::GeometryJson().c_str(), stdout);
        return 0;
    }
    std::fputs("simulate --geometry > assets/tables/geometry.json\n", stderr);
    return 2;
}
