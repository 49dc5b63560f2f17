#pragma once

// Fetches the art of the player's own cues without a visit to the shop, and previews of all others for when he goes
// there: a few at a time, the living ones first.
struct PoolOwnedCueAutoLoadV1 {
    static void Install();
};
