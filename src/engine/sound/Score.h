#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/sound/Instruments.h"

namespace engine {

/// A piece of music that begins again when it ends, written in a `.score` file:
///
///     Score tempo=84 beats=4 gain=-3 room=0.6
///         Instrument harp "Orchestral Harp" volume=0.8 pan=-0.3 reverb=0.4 from=G2 ring=1
///         Instrument flute Flute pan=0.2
///         Section Verse
///             Chords "C | Am7 F/A | G | %"
///             harp "mp 1:8 5 8 10 12 10 8 5"
///             flute "r:1 | E5:4. D:8 C:2 | mf < B4:4 C5 D E | f D:2. r:4"
///         Section Again like=Verse
///             harp "*:2 *"
///         Play Verse Again Verse
///
/// Score: `tempo` in quarters a minute, `beats` quarters in a bar, `gain` in decibels, `room` 0 to 1.
/// Instrument: its name in this score and in General MIDI ("Percussion" for the drums); `volume`, `reverb`, `chorus`
/// 0 to 1; `pan` -1 to 1; `from`: figures take their root from this note upwards; `ring`: so many quarters longer
/// sounds every note, though not into the next chord; `strum`: seconds between the notes of a chord; `voices` of a `*`
/// chord. Section: what the instruments play at a time. Another line for the same one goes on where the last ended; a
/// part that is shorter than the section begins again. `like` takes the lines of another section that this one has not.
/// A line of music, bar by bar between |:
/// - `C5`, `F#4`, `Bb3` notes (`D` alone is in the octave of the last one), `r` a rest, `~` the last note goes on.
/// - `1 3 5 7 8 9 10 12 ...` the root, third, fifth ... above it, of the chord at that moment; `b` its bass note;
///   `*` the whole chord, each voice moving as little as it can. `1+5`, `C4+E4` sound together.
/// - `:4` a quarter, `:8.` a dotted eighth, `:8t` a triplet's; it holds for the notes that follow.
/// - `C5:4!` is accented, `C5:4'` short. `%` plays the last bar again.
/// - pp p mp mf f ff; `<` or `>` slides from there to the next of them.
/// Chords: C Cm C7 Cmaj7 Cm7 Cm7b5 Cdim Caug Csus2 Csus4 C7sus4 C6 Cm6 Cadd9 Cmadd9 C9 Cmaj9 Cm9, each also over
/// another bass (C/E); those within one bar share it.
class Score {
  public:
    struct Note {
        double start, end;  ///< in seconds
        int channel, key, velocity;
    };

    /// Throws OutlineError with file and line.
    Score(std::string_view text, std::string_view file);

    /// Seconds of one round.
    double Duration() const { return duration_; }
    /// By their start. The last ones may ring into the next round.
    const std::vector<Note>& Notes() const { return notes_; }
    const std::vector<Instruments::Player>& Players() const { return players_; }
    float Gain() const { return gain_; }  ///< a factor
    float Room() const { return room_; }

  private:
    friend class ScoreReader;
    double duration_ = 0;
    float gain_ = 1;
    float room_ = 0.5f;
    std::vector<Instruments::Player> players_;
    std::vector<Note> notes_;
};

/// Plays a score piece by piece; what rings at the end of a round rings on in the next.
class ScorePlayer {
  public:
    ScorePlayer(const Score& score, const std::string& soundFont, bool loop);

    /// The next frames: samples for left and right in turn.
    std::vector<float> Render(int frames);

  private:
    struct Sounding {
        int64_t end;
        int channel, key;
    };
    void PlayDueNotes();
    int64_t NextChange() const;

    const Score& score_;
    bool loop_;
    Instruments instruments_;
    int64_t frame_ = 0;
    int64_t roundStart_ = 0;
    size_t next_ = 0;  ///< note
    std::vector<Sounding> sounding_;
};

}  // namespace engine
