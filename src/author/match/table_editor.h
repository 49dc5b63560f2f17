#pragma once

void AddTableEditor(); // of the places where balls start, and of snooker's D
