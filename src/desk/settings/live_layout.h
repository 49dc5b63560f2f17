#pragma once

// Tools that place the pages of the settings read where everything stood at first: the text is written once on a
// device.
void StoreSettingsPlaces();
