/*
 * Cuts single frames out of larger PNG sheets and gives each back as a PNG file of its own. The
 * first request reads the index and groups the frames by `atlasKey`; later ones find their frame
 * there, and what was cut stays in memory as long as the process runs. These maps are shared
 * without a lock, so calls must come one at a time. The index is read from the `assets` of the
 * first call, whatever later calls pass.
 */
#include "server/addresses/sheets.h"

#include "engine/data/record.h"

#include <png.h>

#include <fstream>
#include <iterator>
#include <map>
#include <utility>
#include <vector>

namespace server {

namespace {

struct Frame {
    std::string atlasKey, imagePath;
    int x = 0, y = 0, w = 0, h = 0; // from the upper left corner
    RECORD(Frame, atlasKey, imagePath, x, y, w, h)
};
struct Index {
    std::vector<Frame> frames;
    RECORD(Index, frames)
};

// By the item's name, read once.
using Sheets = std::map<std::string, std::vector<Frame>, std::less<>>;
// Frames keep the order they have in the file, and their place is the number by which they are
// asked for. An index that can't be read gives an empty map, so no item is known.
Sheets ReadIndex(const std::string& assets)
{
    std::ifstream file(assets + "/VantrelGlobalV403/Data/AvatarAtlasIndex.json");
    const auto index = engine::FromJson<Index>(std::string(std::istreambuf_iterator<char>(file), {}));
    Sheets sheets;
    for (const Frame& frame : index ? index->frames : std::vector<Frame>{}) sheets[frame.atlasKey].push_back(frame);
    return sheets;
}

std::string Cut(const std::string& assets, const Frame& frame)
{
    png_image sheet{};
    sheet.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_file(&sheet, (assets + "/" + frame.imagePath + ".png").c_str())) return "";
    sheet.format = PNG_FORMAT_RGBA;
    std::vector<png_byte> pixels(PNG_IMAGE_SIZE(sheet));
    // Worked out here but looked at only after the reading: png_image_finish_read also frees what
    // the beginning has allocated, and returning before it would leak that.
    const bool fits = frame.x >= 0 && frame.y >= 0 && frame.w > 0 && frame.h > 0 &&
                      frame.x + frame.w <= int(sheet.width) && frame.y + frame.h <= int(sheet.height);
    const size_t stride = PNG_IMAGE_ROW_STRIDE(sheet);
    if (!png_image_finish_read(&sheet, nullptr, pixels.data(), 0, nullptr) || !fits) return "";

    png_image picture{};
    picture.version = PNG_IMAGE_VERSION;
    picture.format = PNG_FORMAT_RGBA;
    picture.width = png_uint_32(frame.w);
    picture.height = png_uint_32(frame.h);
    // No pixels are copied. The writer starts at the frame's corner and steps by the row length of
    // the whole sheet: in one 100 wide, x 10 and y 2 begin at byte 2 * 400 + 10 * 4 = 840.
    const png_byte* corner = pixels.data() + size_t(frame.y) * stride + size_t(frame.x) * 4;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(picture);
    std::string file(size, '\0');
    if (!png_image_write_to_memory(&picture, file.data(), &size, 0, corner, png_int_32(stride), nullptr)) return "";
    file.resize(size);
    return file;
}

} // namespace

// To cut one takes a hundredth of a second, in which nobody else is served: so each is cut once. There are some
// hundred.
const std::string& FrameOfItem(const std::string& assets, const std::string& item, int number)
{
    static const Sheets sheets = ReadIndex(assets);
    static std::map<std::pair<std::string, size_t>, std::string> cut;
    static const std::string none;
    const auto sheet = sheets.find(item);
    if (sheet == sheets.end() || number < 0) return none;
    // With 8 frames, number 10 gives frame 2. A list is never empty, since it comes into being
    // with its first frame.
    const size_t at = size_t(number) % sheet->second.size();
    std::string& known = cut[{item, at}];
    if (known.empty()) known = Cut(assets, sheet->second[at]);
    return known;
}

} // namespace server
