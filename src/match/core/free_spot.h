#pragma once

#include "match/core/match_types.h"

#include <functional>
#include <vector>

// No other ball on the table lies closer to the point than `clearance` ball diameters.
bool IsSpotFree(const std::vector<Ref<PrototypeBall>>& balls, const PrototypeBall& ignored, Vec2 point,
                float clearance);

// A place for a ball that comes back: the first free one of the wanted spots, else the nearest free point to both sides
// of the first along the table, in steps of a share of the ball's diameter. When all is taken, the first spot.
Vec2 FindFreeSpot(const std::vector<Ref<PrototypeBall>>& balls, const PrototypeBall& ball,
                  const std::vector<Vec2>& wanted, float clearance, float step, int tries,
                  const std::function<Vec2(Vec2)>& clamp = {});
