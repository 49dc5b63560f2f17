#include "server/store/folder_lock.h"

#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <stdexcept>
#include <sys/file.h>
#include <unistd.h>

namespace server {

FolderLock::FolderLock(const std::string& folder)
{
    std::filesystem::create_directories(folder);
    // A file of its own: to close the database's here would break the locks that it has itself.
    file = open((folder + "/in-use").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file >= 0 && flock(file, LOCK_EX | LOCK_NB) == 0) return;
    const int error = errno;
    if (file >= 0) close(file);
    throw std::runtime_error(error == EWOULDBLOCK ? "another server works in this folder: " + folder
                                                  : folder + ": " + std::strerror(error));
}

FolderLock::~FolderLock() { close(file); }

} // namespace server
