/*
 * Checks how a written score becomes notes, and how a player turns notes into samples. Read wraps
 * a few lines in a fixed head, so that a test shows just what it is about, and Keys makes the
 * notes short enough to compare as text. The player's test writes its score in full, because it
 * needs another tempo and a ringing instrument.
 */
#include "engine/sound/Score.h"

#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include <set>

#include "engine/base/Outline.h"
#include "engine/sound/SoundClip.h"
#include "support/Mistakes.h"

namespace engine {
namespace {

/// A bar of four quarters lasts four seconds.
Score Read(const std::string& lines, const std::string& play = "A") {
    return Score("Score tempo=60\n  Instrument a Flute from=C3\n  Instrument b Strings from=C4\n  Section A\n" + lines +
                     "\n  Play " + play,
                 "test");
}

/// The keys that begin in each quarter: "60 64+67".
std::string Keys(const Score& score, int channel = 0) {
    std::map<int, std::set<int>> quarters;
    for (const auto& note : score.Notes()) {
        // Cutting off the fraction puts a note into its quarter, and the set sorts the keys of a
        // chord and drops doubles.
        if (note.channel == channel) quarters[static_cast<int>(note.start)].insert(note.key);
    }
    std::string text;
    for (const auto& [start, keys] : quarters)
        text += fmt::format("{}{}", text.empty() ? "" : " ", fmt::join(keys, "+"));
    return text;
}

TEST(Score, ReadsWhatAMusicianWrites) {
    struct {
        const char* lines;
        const char* keys;
    } cases[] = {
        {"    a \"C4:4 D Bb3 F#\"", "60 62 58 54"},
        {"    a \"C4+E4:2 r\"", "60+64"},
        {"    a \"B3:4 C4 D E | % | G:1\"", "59 60 62 64 59 60 62 64 67"},
        {"    a \"C4:1\"\n    a \"D4:1\"", "60 62"},
        {"    Chords \"C | Am7/G\"\n    a \"1:4 3 5 b\"", "48 52 55 48 57 60 64 55"},
        {"    Chords \"C F\"\n    a \"1+8:2 10\"", "48+60 69"},
    };
    // C4 is 60. Octave and length carry on until changed: F# after Bb3 is F#3, or 54. Numbers
    // count from the chord's root, which is sought from C3 (48) upwards: over F the root is 53 and
    // the tenth is 69.
    for (const auto& test : cases) EXPECT_EQ(Keys(Read(test.lines)), test.keys) << test.lines;
}

TEST(Score, LengthsHoldsAndDynamics) {
    // The first bar begins notes at 0, 1.5 and 2, and the tie holds E until 5. F follows at 5, and
    // the triplet at 6, 6.333 and 6.667. Two bars of four seconds, played twice, last 16.
    Score score = Read("    a \"pp < C4:4. D:8 E:2 | ~:4 ff F! G:8t' G G r:4\"", "A A");
    EXPECT_DOUBLE_EQ(score.Duration(), 16);
    const auto& notes = score.Notes();
    EXPECT_NEAR(notes[1].start, 1.5, 0.01);
    EXPECT_NEAR(notes[2].end, 5, 0.1);  // held over the bar line
    EXPECT_NEAR(notes[5].start, 6.333, 0.01);
    EXPECT_LT(notes[4].end - notes[4].start, 0.2);
    EXPECT_LT(notes[0].velocity + 10, notes[2].velocity);
    EXPECT_LT(notes[2].velocity + 10, notes[3].velocity);
}

TEST(Score, VoicesOfChordsMoveLittleAndNeverInParallelFifths) {
    Score score = Read("    Chords \"C | F | G | Am | Dm7 | G7 | E7 | Am\"\n    b \"*:1\"");
    std::vector<std::vector<int>> chords;
    for (const auto& note : score.Notes()) {
        // This counts on the notes coming chord by chord with three keys each, also for the chords
        // with a seventh.
        if (chords.empty() || chords.back().size() == 3) chords.emplace_back();
        chords.back().push_back(note.key);
    }
    ASSERT_EQ(chords.size(), 8u);
    for (auto& chord : chords) std::sort(chord.begin(), chord.end());
    for (size_t i = 1; i < chords.size(); ++i) {
        for (int low = 0; low < 3; ++low) {
            EXPECT_LE(std::abs(chords[i][low] - chords[i - 1][low]), 5);
            for (int high = low + 1; high < 3; ++high) {
                int before = chords[i - 1][high] - chords[i - 1][low], after = chords[i][high] - chords[i][low];
                // Seven half steps are a fifth. Two in a row are allowed if the lower voice stays
                // where it is.
                EXPECT_FALSE(before == 7 && after == 7 && chords[i][low] != chords[i - 1][low]) << "chord " << i;
            }
        }
    }
}

TEST(Score, MistakesNameTheirLine) {
    // Some are wrong only in their place: three quarters don't fill a bar, and % has no bar before
    // it to repeat. In the last but two, A keeps the octave of C9 (120) and would be 129, above
    // the highest MIDI key, 127.
    for (const char* lines : {"    a \"C4:4 D E\"", "    a \"H4:1\"", "    a \"C4:x\"", "    a \"1:1\"", "    a \"%\"",
                              "    x \"C4:1\"", "    Chords \"Cfoo\"", "    a \"C4+1:1\"",
                              "    Chords \"C\"\n    a \"4:1\"", "    a \"C9:1 | A\"", "    a \"\"", "    a"}) {
        std::string mistake = MistakeIn([&] { Read(lines); });
        EXPECT_TRUE(mistake.starts_with("test:")) << lines << ": " << mistake;
    }
    EXPECT_THROW(Read("    a \"C4:1\"", "B"), OutlineError);
}

TEST(ScorePlayer, TheLastNoteRingsOnWhenTheMusicBeginsAgain) {
    Score score("Score tempo=240 beats=2\n  Instrument a Flute ring=1\n  Section A\n    a \"r:4 A4\"\n  Play A",
                "test");
    // Two beats at 240 a minute last half a second: first the rest, then A4.
    int round = static_cast<int>(score.Duration() * kSampleRate);
    auto loudest = [](const std::vector<float>& samples) {
        return std::abs(*std::max_element(samples.begin(), samples.end()));
    };
    for (bool loop : {true, false}) {
        ScorePlayer player(score, "no such font", loop);
        EXPECT_EQ(loudest(player.Render(round / 4)), 0);
        player.Render(round - round / 4);
        // The second round begins with a rest, so what is heard here can only be the old note
        // ringing on, with or without a loop.
        EXPECT_GT(loudest(player.Render(round / 4)), 0.01f);
        player.Render(round);
        // This stretch runs from 2.25 to 3.25 rounds. A loop plays A4 again in it; without one,
        // the only note ended at 0.5 s and has faded by 1.125 s.
        EXPECT_EQ(loudest(player.Render(round)) > 0.01f, loop);
    }
}

}  // namespace
}  // namespace engine
