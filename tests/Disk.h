// Tests don't wait for the disk. While one of these lives, it hears which files are brought there.
#pragma once

#include <sys/resource.h>

#include <functional>

class Disk {
public:
    explicit Disk(std::function<void(int file)> onSync);
    ~Disk();
    Disk(const Disk&) = delete;
};

// While one of these lives, no file can be written beyond its first `room` bytes.
class FullDisk {
public:
    explicit FullDisk(rlim_t room = 0);
    ~FullDisk();
    FullDisk(const FullDisk&) = delete;

private:
    rlimit before;
};
