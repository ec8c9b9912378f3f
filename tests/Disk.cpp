/*
 * Takes the place of the system's fdatasync and fsync, so that neither waits for the disk. The
 * listener is shared by the whole process and changes only after pending writes are done.
 */
#include "Disk.h"

#include <signal.h>
#include <sys/stat.h>

#include "runtime/storage/Files.h"

static std::function<void(int)> listener;

Disk::Disk(std::function<void(int file)> onSync) {
    runtime::Files::WaitForDisk();  // its thread hears of the listener with the next file
    listener = std::move(onSync);
}
Disk::~Disk() {
    runtime::Files::WaitForDisk();
    listener = nullptr;
}

FullDisk::FullDisk(rlim_t room) {
    // By default this signal ends the process; ignored, it lets the write fail with an error
    // instead.
    signal(SIGXFSZ, SIG_IGN);
    getrlimit(RLIMIT_FSIZE, &before);
    // Only the soft limit drops. The hard one stays, so the destructor may raise the soft one
    // again.
    const rlimit full{room, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
}
FullDisk::~FullDisk() { setrlimit(RLIMIT_FSIZE, &before); }

extern "C" int fdatasync(int file) {
    struct stat about;
    if (fstat(file, &about) != 0) return -1;
    if (listener && S_ISREG(about.st_mode)) listener(file);
    return 0;
}
extern "C" int fsync(int) { return 0; }
