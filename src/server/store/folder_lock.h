#pragma once

#include <string>

namespace server {

// One server at a time works in a folder: a second one would end the matches of the first, pay them once more and shut
// its players out. It is made before anything else there is read, and throws when another has come first. The system
// lets it go with the process, however that ends.
class FolderLock {
public:
    explicit FolderLock(const std::string& folder); // made when it is missing
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;

private:
    int file;
};

} // namespace server
