#pragma once

void AddLayoutSeed(); // F3 at the phone's home
