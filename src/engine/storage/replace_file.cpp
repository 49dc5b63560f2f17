#include "engine/storage/replace_file.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstdio>

namespace engine {

bool ReplaceFile(const std::string& path, std::string_view content, const std::string& keepOld)
{
    const std::string beside = path + ".new";
    const int file = ::open(beside.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0) return false;
    size_t written = 0;
    while (written < content.size()) {
        const ssize_t n = ::write(file, content.data() + written, content.size() - written);
        if (n <= 0) break;
        written += size_t(n);
    }
    const bool whole = written == content.size() && ::fsync(file) == 0;
    const bool closed = ::close(file) == 0;
    if (whole && closed && !keepOld.empty()) {
        const std::string link = keepOld + ".new"; // a second name for the old file, then moved into place
        ::unlink(link.c_str());
        if (::link(path.c_str(), link.c_str()) == 0) std::rename(link.c_str(), keepOld.c_str());
    }
    if (whole && closed && std::rename(beside.c_str(), path.c_str()) == 0) return true;
    ::unlink(beside.c_str());
    return false;
}

} // namespace engine
