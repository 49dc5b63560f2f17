#pragma once

#include "server/accounts/account.h"

struct PoolOnlinePacket;

namespace server {

// The account as the phone copies it. Most of what is missing would be deleted there, so every field is filled.
PoolOnlinePacket DescribeAccount(const Account& account);
std::string AccountText(const PoolOnlinePacket& packet);

} // namespace server
