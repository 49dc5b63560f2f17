#pragma once

void AddHomeLayoutEditor(); // for authors: places of the home at a desk, and of each level's room
