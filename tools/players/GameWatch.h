#pragma once

namespace fg {

/// Watches a game once a second, and tells afterwards how near it was and how long nothing happened.
class GameWatch {
  public:
    void Look();

    /// What is left of the home's life, or of the lives, in percent.
    static int LeftOfHome();
    int LeastOfHome() const { return least_; }
    int Fallen() const { return fallen_; }
    int LongestQuiet() const { return longest_; }

  private:
    struct Sight {
        int enemies = 0;    ///< what is left of all their lives
        int own = 0;        ///< what all one's own would have unhurt
        int buildings = 0;  ///< of one's own
    };

    Sight before_;
    int least_ = 100;
    int fallen_ = 0;  ///< buildings
    int quiet_ = 0;   ///< seconds since an enemy was hurt, or something built or lost
    int longest_ = 0;
    bool hasFought_ = false;  ///< only then it counts
};

}  // namespace fg
