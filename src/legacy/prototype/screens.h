#pragma once

class PoolBootstrap;

// The older game had several screens around the same table. One stands at a time; authors change it behind F12.
enum class PrototypeScreen { Today, First, Reference };
PrototypeScreen ScreenChosen();
void ShowScreen(PoolBootstrap& game, PrototypeScreen which);

void AddPrototypeLooks();
