#pragma once
#include <csignal>

#include <sys/resource.h>

namespace fg {

/// While it lives no file of this program can become larger, as on a full disk.
class FullDisk {
  public:
    explicit FullDisk(rlim_t largestFile = 0) {
        formerAction_ = std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &former_);
        rlimit full = former_;
        full.rlim_cur = largestFile;
        setrlimit(RLIMIT_FSIZE, &full);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &former_);
        std::signal(SIGXFSZ, formerAction_);
    }
    FullDisk(const FullDisk&) = delete;
    FullDisk& operator=(const FullDisk&) = delete;

  private:
    rlimit former_{};
    void (*formerAction_)(int) = nullptr;
};

}  // namespace fg
