#pragma once

#include <string>

// Several people may play on one phone. The avatar's settings stand under keys that know of no account, so they are put
// away when somebody signs out or another account comes, and brought back with their owner.
class PoolAvatarAccountPrefsV1 {
public:
    static void Install();
    static void SwitchToAccount(const std::string& userId);
    static void SignOut();

    // Where pictures of the account that plays now belong, in the player's folder.
    static std::string GetAccountAvatarFilePath(const std::string& fileName);
};
