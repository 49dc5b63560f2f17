#include "legacy/room.h"

#include "device/doors.h"
#include "legacy/lab/physics_lab.h"
#include "legacy/league/page.h"
#include "legacy/looks/ball_shaders.h"
#include "legacy/looks/looks.h"
#include "legacy/prototype/pool_bootstrap.h"
#include "legacy/prototype/screens.h"

void OpenLegacyRoom()
{
    AddOlderBallShaders();
    Doors::scenes["physics-lab"] = Donor3DPhysicsLab::Open;
    Doors::scenes["prototype"] = [] { PoolBootstrap::Open(false); };
    Doors::scenes["prototype-placed"] = [] { PoolBootstrap::Open(true); };
    if (!Launch::author) return;
    AddMatchLooks();
    AddPrototypeLooks();
    AddLeagueLook();
}
