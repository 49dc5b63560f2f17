#include "app/home_bootstrap.h"

#include "app/level_scenes.h"

void PoolAppBootstrap::StartLevel(int level)
{
    if (!levelLoadInProgressV10) levelLoadInProgressV10 = LaunchLevelScene(level);
}
