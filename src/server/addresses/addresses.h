#pragma once

#include "server/accounts/sign_ins.h"
#include "server/addresses/errands.h"
#include "server/net/request.h"

#include <functional>
#include <map>
#include <string>
#include <utility>

namespace server {

// Plain HTTP: who answers which address, and who may ask. The rooms' addresses stand beside this file, a group in each
// source; groups.h names them all.
class Addresses {
public:
    enum class For { Anybody, SignedIn, Players }; // a banned account can still sign in, to be told so
    using Handler = std::function<Reply(const Request&, const Identity&)>;

    Addresses(SignIns& signIns, Accounts& accounts, Errands& errands)
        : signIns(signIns), accounts(accounts), errands(errands)
    {
    }

    void On(const char* method, const std::string& path, For whom, Handler handler);
    void OnBelow(const char* method, const std::string& folder, Handler handler); // every path that begins so

    Reply Answer(const Request& request);

private:
    struct Address {
        For whom;
        Handler handler;
    };
    SignIns& signIns;
    Accounts& accounts;
    Errands& errands;
    std::map<std::pair<std::string, std::string>, Address> addresses; // by method and path
    std::map<std::pair<std::string, std::string>, Handler> folders;
};

} // namespace server
