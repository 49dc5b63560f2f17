#pragma once

void AddShadowEditor(); // of the balls' shadows and how they roll
