#pragma once

#include "GameRebuild/match/match_types.h"

// The colour in which an object ball's way is drawn: the ball's own, lightened where it would drown in the cloth.
Color AimColorOf(const PrototypeBall& ball, int level);
