#include "app/launch.h"
#ifndef VANTREL_PHONE_ONLY
#include "author/room.h"
#include "desk/room.h"
#include "legacy/room.h"
#endif

int main(int count, char** arguments)
{
    const std::vector<std::string> wishes(arguments + 1, arguments + count);
#ifdef VANTREL_PHONE_ONLY
    return LaunchGame(wishes);
#else
    return LaunchGame(wishes, {OpenAuthorRoom, OpenDeskRoom, OpenLegacyRoom});
#endif
}
