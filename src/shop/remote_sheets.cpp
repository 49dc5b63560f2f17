#include "shop/remote_sheets.h"

#include "engine/data/text.h"

#include <algorithm>
#include <array>
#include <charconv>

using engine::Ref;

namespace {

constexpr int LongestSide = 4096;

bool ReadFrame(std::string_view text, SheetFrame& frame)
{
    const std::array<int*, 9> fields{&frame.page,         &frame.x,      &frame.y,
                                     &frame.width,        &frame.height, &frame.sourceWidth,
                                     &frame.sourceHeight, &frame.trimX,  &frame.trimY};
    for (size_t i = 0; i < fields.size(); ++i) {
        const size_t end = text.find(',');
        if ((end == text.npos) != (i + 1 == fields.size())) return false;
        std::string_view number = engine::Trim(text.substr(0, end));
        if (number.starts_with('+')) number.remove_prefix(1);
        const auto [rest, error] = std::from_chars(number.data(), number.data() + number.size(), *fields[i]);
        if (error != std::errc() || rest != number.data() + number.size()) return false;
        text.remove_prefix(end == text.npos ? text.size() : end + 1);
    }
    return true;
}

} // namespace

std::vector<SheetFrame> ParseAtlasFramesV114(std::string_view text)
{
    std::vector<SheetFrame> frames;
    while (!text.empty()) {
        const size_t end = std::min(text.find(';'), text.size());
        if (end > 0 && !ReadFrame(text.substr(0, end), frames.emplace_back())) return {};
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return frames;
}

Ref<engine::Sprite> CutFromSheet(const Ref<engine::Texture>& sheet, const SheetFrame& frame)
{
    const auto fits = [](int at, int size, int room) {
        return at >= 0 && size > 0 && size <= room && at <= room - size;
    };
    if (!fits(frame.x, frame.width, sheet->Width()) || !fits(frame.y, frame.height, sheet->Height())) return {};
    const int bottom = sheet->Height() - frame.y - frame.height;
    const bool hasMargins = frame.IsTrimmed() && std::max(frame.sourceWidth, frame.sourceHeight) <= LongestSide &&
                            fits(frame.trimX, frame.width, frame.sourceWidth) &&
                            fits(frame.trimY, frame.height, frame.sourceHeight);
    if (!hasMargins)
        return engine::Sprite::Create(
            sheet, {.rect = engine::Rect{float(frame.x), float(bottom), float(frame.width), float(frame.height)}});

    const auto whole = engine::Texture::Create(frame.sourceWidth, frame.sourceHeight);
    const auto from = sheet->Pixels();
    const auto to = whole->Edit();
    const int lowest = frame.sourceHeight - frame.trimY - frame.height;
    for (int row = 0; row < frame.height; ++row)
        std::copy_n(from.begin() + (bottom + row) * sheet->Width() + frame.x, frame.width,
                    to.begin() + (lowest + row) * frame.sourceWidth + frame.trimX);
    return engine::Sprite::Create(whole);
}
