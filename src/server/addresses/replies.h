#pragma once

#include "engine/data/record.h"
#include "server/net/request.h"
#include "wire/refusals.h"

#include <string>
#include <string_view>

namespace server {

inline Reply Refuse(int status, RefusalCode why)
{
    return {status, R"({"ok":false,"error":")" + std::string(why.text) + "\"}"};
}

// A refusal is a record like any other, with its reason in it.
template <class Record>
Reply Json(const Record& record)
{
    constexpr int Done = 200, Refused = 409;
    if constexpr (requires { record.ok; })
        return {record.ok ? Done : Refused, engine::ToJson(record)};
    else
        return {Done, engine::ToJson(record)};
}

template <class Record>
Record Body(const Request& request)
{
    return engine::FromJson<Record>(request.body).record.value_or(Record{}); // what is missing will be refused
}

// The last word of the path.
inline std::string_view Operation(const Request& request)
{
    return std::string_view(request.path).substr(request.path.rfind('/') + 1);
}

} // namespace server
