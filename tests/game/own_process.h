#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

// For a test that forks: no thread goes along, and a game that has run in this process has left some. Then the test
// runs in a process of its own, and is done here.
inline bool RunsInOwnProcess()
{
    const std::filesystem::directory_iterator threads("/proc/self/task");
    if (std::distance(begin(threads), end(threads)) == 1) return false;
    const auto& test = *testing::UnitTest::GetInstance()->current_test_info();
    const std::string program = std::filesystem::read_symlink("/proc/self/exe"),
                      name = std::string(test.test_suite_name()) + "." + test.name();
    EXPECT_EQ(std::system(("'" + program + "' '--gtest_filter=" + name + "'").c_str()), 0);
    return true;
}
