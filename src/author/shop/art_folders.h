#pragma once

// F12 in the shop at a desk: cues from packaged folders of art stand among the products.
void AddArtFolders();
