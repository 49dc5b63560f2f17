/*
 * Adds a choice that opens the offer wall outside a match.
 */
#pragma once

void AddOfferWall();
