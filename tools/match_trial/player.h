#pragma once

struct Order;

// Inside one of the two games: somebody signs in, looks for a match, plays it by touch and goes home. He tells the
// trial what he sees, and at each moment that counts he waits for its word, until it ends him.
void LiveInGame(const Order& order);
