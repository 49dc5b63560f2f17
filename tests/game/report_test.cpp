#include "engine/net/http.h"
#include "match/results/report_dialog.h"

#include <gtest/gtest.h>

TEST(Reports, OnlyWhatTheServerTookIsSent)
{
    const auto shown = [](int status, const char* body, const char* error = "") {
        return ReportDialog::FailureOf({status, body, error});
    };
    EXPECT_EQ(shown(200, R"({"ok":true})"), "");
    EXPECT_EQ(shown(204, ""), "");
    EXPECT_EQ(shown(200, "<html>"), "");
    EXPECT_EQ(shown(200, R"({"ok":false,"message":"no"})"), "Report failed (HTTP 200).");
    EXPECT_EQ(shown(0, "", "no connection"), "Network/CORS error (0). Check the site.");
    EXPECT_EQ(shown(429, ""), "Too many reports (429). Try later.");
    EXPECT_EQ(shown(503, R"({"message":" Report service not configured "})"), "Server config missing (503).");
    EXPECT_EQ(shown(503, ""), "Server unavailable (503). Check hosting.");
    EXPECT_EQ(shown(500, ""), "Server error (500). Check PHP logs.");
}
