#pragma once

// On the sign-in page F12 offers the ways in that a device without a picker would take.
void AddWaysToSignIn();
