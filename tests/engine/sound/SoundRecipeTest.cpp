/*
 * Checks that a written recipe gives the sound it describes, first on small recipes, then on those
 * among the program's own assets. Render reads a recipe and gives back its samples, and the tests
 * measure these instead of comparing them with stored ones. Pitch counts waves, Loudness gives
 * decibels, and WithoutBass imitates a small loudspeaker. The instruments mostly get a font that
 * doesn't exist, so these tests don't depend on one; the assets use the font of the default
 * settings.
 */
#include "engine/sound/SoundRecipe.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/Outline.h"
#include "engine/sound/Instruments.h"
#include "engine/sound/Loudness.h"
#include "engine/sound/SoundClip.h"
#include "engine/sound/Sounds.h"
#include "support/Mistakes.h"

namespace engine {
namespace {

std::vector<float> Render(const std::string& text) {
    Instruments instruments("no such font");
    return RenderSound(ReadSoundRecipe(text, "test"), instruments);
}

/// Upward crossings of zero in a part of the samples, per second.
float Pitch(const std::vector<float>& samples, float from, float to) {
    int count = 0;
    size_t first = static_cast<size_t>(from * kSampleRate), last = static_cast<size_t>(to * kSampleRate);
    // Silence counts as 0, because no sample is below zero. A short part gives coarse results: in
    // 0.1 s one wave more or less changes the pitch by 10.
    for (size_t i = first; i + 1 < last; ++i) count += samples[i] < 0 && samples[i + 1] >= 0;
    return static_cast<float>(count) / (to - from);
}

TEST(SoundRecipe, LayersHaveThePitchTimeAndLoudnessThatIsWritten) {
    auto glide = Render("Sound level=-20\n  Sine pitch=(A3, 880) delay=0.5 attack=0.01 hold=0.98 decay=0.01");
    // Delay, attack, hold and decay add up: 0.5 + 0.01 + 0.98 + 0.01 = 1.5 s.
    EXPECT_EQ(glide.size(), static_cast<size_t>(1.5 * kSampleRate));
    EXPECT_EQ(Pitch(glide, 0, 0.5f), 0);
    // The glide takes equal steps in octaves, not in hertz: from 220 to 880 are two octaves in one
    // second, so after 0.05 s it is at 220 * 4^0.05, about 236. An even rise in hertz would be at
    // 253.
    EXPECT_NEAR(Pitch(glide, 0.5f, 0.6f), 235, 15);
    EXPECT_NEAR(Pitch(glide, 1.4f, 1.5f), 820, 30);
    EXPECT_NEAR(Loudness(glide, 1, 0.2f), -20, 0.5f);

    auto noise = [](const char* filter) {
        // The first and last tenth of the second are left out, so that the beginning and the end
        // of the noise don't count.
        return Pitch(Render(fmt::format("Sound\n  Noise hold=1 {}=1000 sharp=10", filter)), 0.1f, 0.9f);
    };
    EXPECT_LT(noise("low"), 1000);
    EXPECT_NEAR(noise("band"), 1250, 250);
    EXPECT_GT(noise("high"), 5000);
}

TEST(SoundRecipe, TakesDifferInNoiseAndInTheirOwnLayers) {
    const SoundRecipe recipe = ReadSoundRecipe(
        "Sound takes=3\n  Noise attack=0.1 hold=0.1\n  Sine pitch=100 delay=0.3 hold=1 take=1\n"
        "  Sine pitch=300 delay=0.3 hold=1 take=2\n  Sine pitch=300 delay=0.3 hold=1 take=3",
        "test");
    Instruments instruments("no such font");
    // Takes count from 0 here and from 1 in the recipe, so the number 1 renders the layers with
    // take=2.
    const auto first = RenderSound(recipe, instruments), second = RenderSound(recipe, instruments, 1),
               third = RenderSound(recipe, instruments, 2);
    // By 0.5 s the noise is over, and the sine of the take is left alone.
    EXPECT_NEAR(Pitch(first, 0.5f, 1), 100, 5);
    EXPECT_NEAR(Pitch(second, 0.5f, 1), 300, 5);
    // Both have the same sine, so the noise has to make the difference.
    EXPECT_NE(second, third);
}

TEST(SoundRecipe, MistakesNameTheirLine) {
    for (const char* text : {"Sound\n  Bell", "Sound\n  Sine pitch=(1, 2, 3)", "Sound\n  Sine decay=-1",
                             "Sound\n  Sine wobble=3", "Sound\n  Note Kazoo", "Sound\n  Noise low=(10, 0)"}) {
        std::string mistake = MistakeIn([&] { ReadSoundRecipe(text, "test"); });
        EXPECT_TRUE(mistake.starts_with("test:2: ")) << text << ": " << mistake;
    }
    EXPECT_THROW(ReadSoundRecipe("", "test"), OutlineError);
}

TEST(Loudness, KnowsTheReferenceTone) {
    std::vector<float> tone(2 * kSampleRate);
    // A full-scale sine of 997 Hz on one channel is the reference of ITU-R BS.1770, which gives it
    // -3.01.
    for (size_t i = 0; i < tone.size(); ++i) tone[i] = std::sin(2 * kPi * 997 * static_cast<float>(i) / kSampleRate);
    EXPECT_NEAR(Loudness(tone, 1), -3.01f, 0.05f);
}

/// What is left of it on the loudspeakers of a phone or a small notebook.
std::vector<float> WithoutBass(std::vector<float> samples) {
    // The factor of a simple high-pass filter with its corner at 250 Hz. It runs twice, so a tone
    // at the corner loses about 3 dB each time, 6 in all, and deeper ones more.
    const float passes = 1 / (1 + 2 * kPi * 250 / kSampleRate);
    for (int twice = 0; twice < 2; ++twice) {
        float last = 0, high = 0;
        for (float& value : samples) {
            high = passes * (high + value - last);
            // The filter works in place: the exchange writes the result and keeps the old input,
            // which the next step needs.
            last = std::exchange(value, high);
        }
    }
    return samples;
}

TEST(SoundAssets, AllAreHeardOnSmallLoudspeakersAndNoneIsClipped) {
    std::string folder = FARROWGATE_SOURCE_DIR "/assets/sounds";
    SoundSettings settings{folder, SoundSettings().soundFont, true};
    Sounds sounds(settings);
    Instruments instruments(settings.soundFont);
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        ClipRef clip = sounds.Load(file.path().stem());
        ASSERT_TRUE(clip) << file.path();
        // Clips without a recipe, such as scores, have no level to compare with.
        if (!clip->recipe) continue;
        for (int take = 0; take < clip->recipe->takes; ++take) {
            const std::vector<float> samples = RenderSound(*clip->recipe, instruments, take);
            const std::string which = fmt::format("{}, take {}", clip->name, take + 1);
            // The limiter lowers peaks, so a sound that leans on it ends up quieter than its
            // written level.
            EXPECT_NEAR(Loudness(samples, 1, 0.2f), clip->recipe->level, 1) << which << " is bent by the limiter";
            EXPECT_GT(Loudness(WithoutBass(samples), 1, 0.2f), clip->recipe->level - 7) << which << " is all bass";
            EXPECT_LT(std::abs(samples.back()), 0.01f) << which << " ends with a click";
        }
    }
}

}  // namespace
}  // namespace engine
