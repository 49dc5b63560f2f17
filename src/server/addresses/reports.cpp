#include "server/reports/reports.h"
#include "server/addresses/groups.h"
#include "server/addresses/replies.h"
#include "wire/addresses.h"

#include <algorithm>
#include <cstdio>
#include <fstream>

namespace server {

namespace {

// Phones tell what went wrong on them, a line each. Anybody may write here, so there is an end to it: a full file makes
// room for a new one, and only the last full one is kept.
Reply WriteDown(const std::string& body, const std::string& path)
{
    constexpr size_t LongestReport = 16 << 10;
    constexpr std::streamoff LongestFile = 4 << 20;
    if (body.size() > LongestReport) return Refuse(413, "too_long");
    std::string line = body;
    std::replace_if(
        line.begin(), line.end(), [](char c) { return static_cast<unsigned char>(c) < ' '; }, ' ');
    std::ofstream file(path, std::ios::app | std::ios::ate);
    if (file.tellp() >= LongestFile) {
        file.close();
        std::rename(path.c_str(), (path + ".old").c_str());
        file.open(path, std::ios::app);
    }
    file << line << '\n';
    return {200, R"({"ok":true})"};
}

} // namespace

void OpenReports(Addresses& addresses, Reports& reports, const std::string& deviceReports)
{
    using enum Addresses::For;
    addresses.On("POST", address::ReportPlayer, Anybody, [&](const Request& request, const Identity&) {
        return reports.Take(Body<ReportPostDataV134>(request));
    });
    addresses.On("POST", address::ClientReport, Anybody, [deviceReports](const Request& request, const Identity&) {
        return WriteDown(request.body, deviceReports);
    });
}

} // namespace server
