#pragma once

#include "server/addresses/addresses.h"

#include <string>

namespace server {

class BrowserRelay;
class Claims;
class Economy;
class GoldenWheel;
class LevelRewards;
class Matches;
class Queue;
class Rankings;
class Reports;
class RoyalPass;
class Sales;
class Sessions;
class Slots;

// All addresses, by what they are about. `allowedBuild` is a test switch: phones with another build must be updated.
void OpenSignIns(Addresses& addresses, SignIns& signIns, Sessions& sessions, BrowserRelay& relay);
void OpenLists(Addresses& addresses, const Economy& economy, const Queue& queue, Rankings& rankings, Clock& clock,
               const std::string& allowedBuild);
void OpenRewards(Addresses& addresses, Claims& claims, Slots& slots, GoldenWheel& wheel, RoyalPass& pass,
                 LevelRewards& levels);
void OpenShop(Addresses& addresses, Sales& sales, Matches& matches);
void OpenReports(Addresses& addresses, Reports& reports, const std::string& deviceReports);
void OpenFiles(Addresses& addresses, Accounts& accounts, const std::string& assets, const std::string& updates);

} // namespace server
