#include "wire/brief.h"

namespace wire {

// A member can't be mistaken: within a text its quotes would be written otherwise.
std::string WithoutFresh(std::string json, const FreshMembers& members)
{
    for (const auto& [name, value] : members) {
        if (value.empty()) continue;
        const std::string member = "\"" + name + "\":" + value;
        for (size_t at = 0; (at = json.find(member, at)) != json.npos;) {
            const size_t end = at + member.size();
            if (json[end] == ',')
                json.erase(at, member.size() + 1);
            else if (json[end] == '}' && json[at - 1] == ',')
                json.erase(at - 1, member.size() + 1);
            else if (json[end] == '}')
                json.erase(at, member.size());
            else
                at = end; // a longer number
        }
    }
    return json;
}

} // namespace wire
