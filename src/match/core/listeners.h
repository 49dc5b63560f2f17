#pragma once

class GameRebuildBootstrap;

// Once, when a match opens.
void SubscribeListeners(GameRebuildBootstrap& match);
