#pragma once

// A plain ground on which one celebration plays: there the pictures on their cards are taken. The link names it, and
// the ground's colour: --scene celebration --link "vrx_fx_star_confetti_v1 5a3a9a"
void OpenStudio();
