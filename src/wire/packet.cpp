#include "wire/packet.h"

#include <algorithm>

std::string ToShortJson(const PoolOnlinePacket& packet, const std::vector<std::string_view>& always)
{
    const auto fields = PoolOnlinePacket::RecordFields();
    const auto write = [](engine::JsonWriter& out, const engine::Field& field, const PoolOnlinePacket& of) {
        field.type->write(out, field.in(const_cast<PoolOnlinePacket*>(&of))); // only read through the address
    };
    static const std::vector<std::string> unset = [&] {
        std::vector<std::string> texts;
        for (const engine::Field& field : fields) {
            engine::JsonWriter value(engine::JsonStyle::Compact);
            write(value, field, PoolOnlinePacket{});
            texts.push_back(std::move(value.text));
        }
        return texts;
    }();

    // A server writes thousands a second: each value goes to its place at once, and is taken back if it says nothing.
    engine::JsonWriter out(engine::JsonStyle::Compact);
    out.text.reserve(packet.stateJson.size() * 5 / 4 + 512);
    out.text = "{";
    for (size_t i = 0; i < fields.size(); ++i) {
        const size_t begin = out.text.size();
        if (begin > 1) out.text += ',';
        out.text.append("\"").append(fields[i].name).append("\":");
        const size_t value = out.text.size();
        write(out, fields[i], packet);
        const bool saysNothing = std::string_view(out.text).substr(value) == unset[i];
        if (saysNothing && std::find(always.begin(), always.end(), fields[i].name) == always.end())
            out.text.resize(begin);
    }
    out.text += '}';
    return std::move(out.text);
}
