// Tests don't wait for the disk. While one of these lives, it hears which files are brought there.
#pragma once

#include <functional>

class Disk {
public:
    explicit Disk(std::function<void(int file)> onSync);
    ~Disk();
    Disk(const Disk&) = delete;
};
