#pragma once

#include <string>

namespace server {

struct Request {
    std::string method, path; // without the query, which only keeps caches away
    std::string idToken;      // of "Authorization: Bearer ..."
    std::string body;
};

struct Reply {
    int status = 200;
    std::string body;
    std::string type = "application/json";
    bool lasting = false; // may be kept by caches for a day
};

} // namespace server
