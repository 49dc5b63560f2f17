#pragma once

void AddAimEditor(); // of how the aim guide is drawn
