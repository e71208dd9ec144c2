/*
 * Checks that paths in the home folder are shortened to "~", whole folder names only, with HOME
 * changed for each case and put back at the end.
 */
#include "engine/files/UserFiles.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(UserFiles, WhatIsInTheHomeFolderHasAShortName) {
    const std::string former = std::getenv("HOME");
    const struct {
        const char *home, *path, *name;
    } cases[] = {{"/home/ann", "/home/ann/Saved games/a", "~/Saved games/a"},
                 {"/home/ann/", "/home/ann/a", "~/a"},
                 {"/home/ann", "/home/annabel/a", "/home/annabel/a"},
                 {"/home/ann", "/home/ann", "~"},
                 {"", "/srv/a", "/srv/a"}};
    for (const auto& one : cases) {
        // The 1 replaces the value that is already set. An empty HOME must shorten nothing.
        setenv("HOME", one.home, 1);
        EXPECT_EQ(UserFiles::ShortName(one.path), one.name) << one.home;
    }
    setenv("HOME", former.c_str(), 1);
}

}  // namespace
}  // namespace engine
