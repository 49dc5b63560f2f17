#pragma once

void ShowHowToPlay(int level); // six sentences on its game, over everything on the home
