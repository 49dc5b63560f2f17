#pragma once

void AddDeskLooks(); // F12's choices on the home at a desk
