#pragma once

// The first picture of a show takes long, unless what it is drawn with has been used before.
void RehearseCelebrations(); // when a match opens
// What only shows need is made when one is near, a piece in each frame. True as soon as all is there.
bool PrepareCelebrations();
void ForgetCelebrations(); // the match is over
