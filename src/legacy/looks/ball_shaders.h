#pragma once

// The shaders of the older balls: a lit sphere, an unlit one, and a flat disc on which a ball rolls.
void AddOlderBallShaders();
