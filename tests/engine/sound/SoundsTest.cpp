/*
 * Checks the sound service from loading clips to what is heard. The fixture writes a few sounds
 * into a folder of its own, and each test opens a service on it. Silent services need no
 * loudspeakers: time passes for them just by Update, so tests can say exactly when a sound ends.
 * Two tests also record to a .wav file and measure it afterwards; the remaining two use a real
 * device with a driver that plays into nothing.
 */
#include "engine/sound/Sounds.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <set>
#include <thread>

#include "engine/TempFolder.h"
#include "engine/sound/Recording.h"
#include "engine/sound/SoundDevice.h"
#include "engine/sound/SoundSource.h"

namespace engine {
namespace {

class SoundsTest : public testing::Test {
  protected:
    SoundsTest() {
        std::filesystem::create_directories(folder_ / "more");
        // It lasts 0.1 + 0.3 + 0.1 = 0.5 s, a length that the tests below count on.
        Write("Beep.sound", "Sound\n  Sine attack=0.1 hold=0.3 decay=0.1");
        Write("Other.sound", "Same Beep");
        Write("more/Deep.sound", "Same Beep");
        Write("Self.sound", "Same Self");
        Write("Broken.sound", "Sound\n  Sine pitch=high");
        // Two beats of a second each, and the section is played twice: four seconds.
        Write("Tune.score", "Score tempo=60 beats=2\n  Instrument a Flute\n  Section A\n    a \"A4:4 B\"\n  Play A A");
    }

    // The stream lives until the end of the statement, so the file is closed before anything reads
    // it.
    void Write(const std::string& name, const std::string& text) { std::ofstream(folder_ / name) << text; }
    SoundSettings Settings(bool silent) { return {folder_, "no such font", silent}; }

    TempFolder temp_;
    // It refers into temp_ and therefore has to stay below it.
    const std::filesystem::path& folder_ = temp_.path;
};

TEST_F(SoundsTest, SilentSourcesAreBusyForAsLongAsTheClipLasts) {
    Sounds sounds(Settings(true));
    SoundSource once, late, loop;
    ClipRef beep = sounds.Load("Beep");
    EXPECT_NEAR(beep->duration, 0.5, 1e-6);
    once.Play(beep);
    late.Play(beep, 0.3);
    loop.PlayLoop(beep);
    // At 0.4 s the first still plays, and at 0.6 s it is over. The late one runs from 0.3 to 0.8
    // s, so it is busy at 0.6 and done at 0.81.
    sounds.Update(0.4);
    EXPECT_TRUE(once.IsPlaying());
    sounds.Update(0.2);
    EXPECT_FALSE(once.IsPlaying());
    EXPECT_TRUE(late.IsPlaying());
    sounds.Update(0.21);
    EXPECT_FALSE(late.IsPlaying());
    EXPECT_TRUE(loop.IsPlaying());

    once.Play(beep);
    // Playing no clip ends the one that plays.
    once.Play(nullptr);
    loop.Stop();
    EXPECT_FALSE(once.IsPlaying() || loop.IsPlaying());
}

TEST_F(SoundsTest, ClipsAreSharedAndMistakesLoggedOnce) {
    Sounds sounds(Settings(true));
    ClipRef beep = sounds.Load("Beep");
    EXPECT_EQ(sounds.Load("Beep"), beep);
    EXPECT_EQ(sounds.Load("Other"), beep);
    EXPECT_EQ(sounds.Load("more/Deep"), beep);
    // Endings set off by an underscore are dropped until a clip is found. A mere beginning of a
    // name is not enough, as Bee shows below.
    EXPECT_EQ(sounds.Load("Beep_High_Lv2"), beep);
    EXPECT_DOUBLE_EQ(sounds.Load("Tune")->duration, 4);
    EXPECT_TRUE(sounds.Has("Beep_High"));
    EXPECT_FALSE(sounds.Has("Bee"));

    // Begun after the good loads, so that it holds the lines of the failing ones.
    LogCapture log;
    for (const char* name : {"Missing", "Broken", "", "Self", "Missing", "Broken"})
        EXPECT_FALSE(sounds.Load(name)) << name;
    EXPECT_TRUE(log.Has("Missing"));
    EXPECT_TRUE(log.Has("Broken.sound:2: pitch=high"));
    // Six failed loads leave three lines: the second tries of Missing and Broken must add none.
    EXPECT_EQ(log.Lines().size(), 3u);
}

TEST_F(SoundsTest, ADeviceRendersAndPlaysInTheBackground) {
    setenv("ALSOFT_DRIVERS", "null", 1);  // consumes sound in real time, as loudspeakers do
    LogCapture log;
    // Declared before the service, so it is destroyed after it, while its last sound still loops.
    SoundSource outlivesTheService;
    Sounds sounds(Settings(false));
    SoundSource effects[60], music;  // more than there are voices
    music.PlayLoop(sounds.Load("Tune"));
    for (SoundSource& effect : effects) effect.Play(sounds.Load("Beep"), 0.01);
    const auto isLoud = [&] { return effects[0].IsPlaying() || effects[59].IsPlaying(); };
    // The background thread needs real time, hence the sleep. The limit of 3000 rounds, about a
    // minute, keeps a stuck sound from hanging the test.
    for (int i = 0; i < 3000 && isLoud(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        music.SetVolume(1 / (1 + static_cast<float>(i)));
        sounds.Update(0.02);
    }
    EXPECT_FALSE(isLoud());
    EXPECT_TRUE(music.IsPlaying());
    outlivesTheService.PlayLoop(sounds.Load("Tune"));
}

TEST_F(SoundsTest, ARecordingHasWhatIsHeardWhen) {
    const std::string file = folder_ / "heard.wav";
    SoundSettings settings = Settings(true);
    settings.recording = file;
    {
        // The inner block ends the service, and with it the recording, before the file is read.
        Sounds sounds(settings);
        SoundSource beep, music;
        beep.Play(sounds.Load("Beep"), 1);
        for (int i = 0; i < 20; ++i) sounds.Update(0.1);
        music.PlayLoop(sounds.Load("Tune"));
        // The music begins at 2 s and this takes the time to 7 s in one step. The tune lasts four
        // seconds, so the check at 6.2 s already hears its second round.
        sounds.Update(5);  // a long frame: more than is rendered ahead
    }
    EXPECT_LT(LoudnessOf(file, 0, 0.95)[0], -90);
    const auto beep = LoudnessOf(file, 1.1, 1.4);
    EXPECT_GT(beep[0], -30);
    EXPECT_NEAR(beep[0], beep[1], 0.1f);
    EXPECT_LT(LoudnessOf(file, 1.6, 1.9)[0], -90);
    for (double second : {2.2, 3.2, 4.2, 5.2, 6.2}) EXPECT_GT(LoudnessOf(file, second, second + 0.5)[1], -50) << second;
}

TEST_F(SoundsTest, WhatIsStoppedDoesNotClick) {
    constexpr float kSteepest = 0.02f;  // between two samples; the tone itself has less than half of that
    const std::string file = folder_ / "heard.wav";
    SoundSettings settings = Settings(true);
    settings.recording = file;
    {
        Sounds sounds(settings);
        SoundSource beep;
        for (int i = 0; i < 9; ++i) {
            beep.PlayLoop(sounds.Load("Beep"));
            // The nine rounds last 2.7108 s in all, just enough for the 2.7 s that are read below.
            sounds.Update(0.2 + 0.0003 * i);  // at another point of the wave each time
            beep.Stop();
            sounds.Update(0.1);
        }
    }
    // The first sound is stopped at 0.2 s and the next begins at 0.3 s, so its fade has to be over
    // within 0.05 s.
    EXPECT_LT(LoudnessOf(file, 0.25, 0.3)[0], -90);
    const std::vector<float> left = SamplesOf(file, 0, 2.7)[0];
    ASSERT_FALSE(left.empty());
    float steepest = 0;
    // A wave cut off at once would leave a jump between two neighbouring samples.
    for (size_t i = 1; i < left.size(); ++i) steepest = std::max(steepest, std::abs(left[i] - left[i - 1]));
    EXPECT_LT(steepest, kSteepest);
}

TEST_F(SoundsTest, WhenAllVoicesAreBusyANewSoundTakesThatOfAnOldOne) {
    setenv("ALSOFT_DRIVERS", "null", 1);
    Sounds sounds(Settings(true));
    SoundDevice device("no such font");
    std::set<int> voices;
    // The numbers stand for single sounds, not for voices: there are fewer voices than sounds
    // here, yet no number may come twice.
    for (int i = 0; i < 100; ++i) voices.insert(device.Play(sounds.Load("Beep"), false, 1));
    EXPECT_EQ(voices.size(), 100u) << "each has its own";
    EXPECT_GE(device.Play(sounds.Load("Tune"), true, 1), 0) << "music too";
    // Most of these have lost their voice by now. Stopping them must not touch whoever has it,
    // above all not the music.
    for (int voice : voices) device.Stop(voice);
    int loops = 0;
    while (loops < 100 && device.Play(sounds.Load("Beep"), true, 1) >= 0) ++loops;
    // A loop doesn't take the voice of another loop, so Play fails once they are used up: 47 and
    // the music make 48 voices.
    EXPECT_EQ(loops, 47) << "the music kept its voice, and whoever lost his stopped nobody else's";
}

}  // namespace
}  // namespace engine
