#pragma once

#include "editing/column.h"

#include <string>
#include <vector>

// The pictures that come with the game, and those in the author's own folder `VantrelEditorImages`, as cards to choose
// from.
class PictureShelf {
public:
    // The path of the card that was pressed, as layouts keep it; or nothing. What a press does stands at the right: one
    // of several ways, when there are any.
    std::string Draw(const gui::Rect& place, const std::string& shown, const std::vector<Words>& ways, int& way);
    // Of a picture that the game itself shows; nothing when the shelf doesn't have it.
    std::string PathOf(const engine::Sprite& sprite);

private:
    struct Picture {
        std::string name, path, source; // as it is found among the game's pictures
        engine::Ref<engine::Texture> texture;
        bool isLoaded = false;
    };
    void Collect();
    void CollectOwn(const std::string& folder); // and all folders in it
    void Filter();
    bool DrawCard(const gui::Rect& card, Picture& picture, bool isChosen);

    std::vector<Picture> all;
    std::vector<size_t> shown;
    std::string search;
    float scrolled = 0;
    bool mayLoad = false; // one in each frame: decoding takes a while
};
