#include "wire/packet.h"

#include <algorithm>

std::string ToShortJson(const PoolOnlinePacket& packet, std::initializer_list<std::string_view> always)
{
    const auto valueText = [](const engine::Field& field, const PoolOnlinePacket& of) {
        engine::JsonWriter out(engine::JsonStyle::Compact);
        field.type->write(out, field.in(const_cast<PoolOnlinePacket*>(&of))); // only read through the address
        return std::move(out.text);
    };
    static const std::vector<std::string> unset = [&] {
        std::vector<std::string> texts;
        for (const engine::Field& field : PoolOnlinePacket::RecordFields())
            texts.push_back(valueText(field, PoolOnlinePacket{}));
        return texts;
    }();

    std::string text = "{";
    const auto fields = PoolOnlinePacket::RecordFields();
    for (size_t i = 0; i < fields.size(); ++i) {
        const std::string value = valueText(fields[i], packet);
        if (value == unset[i] && std::find(always.begin(), always.end(), fields[i].name) == always.end()) continue;
        if (text.size() > 1) text += ',';
        text.append("\"").append(fields[i].name).append("\":").append(value);
    }
    return text += '}';
}
