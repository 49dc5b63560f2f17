#pragma once

// The weekly league of this device alone, on the home at a desk: authors choose it behind F12 in place of the server's.
void AddLeagueLook();
