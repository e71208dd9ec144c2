/*
 * Turns the text of a score into a list of notes sorted by time, and plays that list into stereo
 * samples. ScoreReader first gathers instruments and sections from top to bottom, so a name must
 * stand above the lines that use it, and then plays the named sections one after the other into
 * the Score. Bars, chords and marks are counted in quarters; only the finished notes are in
 * seconds. ScorePlayer walks through the notes by frame and renders from one change to the next,
 * so notes begin and end on their exact frame. It keeps a reference to the Score, which must
 * outlive it.
 */
#include "engine/sound/Score.h"

#include <limits>
#include <random>
#include <set>

#include "engine/sound/FieldReader.h"
#include "engine/sound/Loudness.h"
#include "engine/sound/SoundClip.h"

namespace engine {
namespace {

constexpr int kChannels = 16;
// Triplets and chords that share a bar have lengths like 1/3, whose sums miss whole numbers by a
// hair.
constexpr double kBeatTolerance = 1e-6;
constexpr int kVoicingRange = 19;  ///< semitones that the voices of a chord spread over

const std::map<std::string_view, int> kDynamics{{"pp", 48}, {"p", 58}, {"mp", 68}, {"mf", 79}, {"f", 92}, {"ff", 106}};

/// Intervals in semitones above the root.
struct Chord {
    int root = 0;  ///< 0 is C
    int bass = 0;
    // A seventh of 12 is the octave and means that the chord has none; degree 7 then plays the
    // root an octave up.
    int third = 4, fifth = 7, seventh = 12, ninth = 14;
    bool hasNinth = false;

    /// The pitch classes, those first that tell the chord's kind.
    std::vector<int> Tones() const {
        // The order matters to VoiceChord, which insists on the first tones only when there are
        // fewer voices than tones. C9 gives 4, 10, 2, 7, 0, so three voices must hold the third,
        // seventh and ninth, and may lack fifth and root.
        std::vector<int> tones{root + third};
        if (seventh != 12) tones.push_back(root + seventh);
        if (hasNinth) tones.push_back(root + ninth);
        tones.push_back(root + fifth);
        tones.push_back(root);
        for (int& tone : tones) tone %= 12;
        return tones;
    }
};

struct ChordSpan {
    double start = 0, end = 0;  ///< in quarters from the beginning of the section
    Chord chord;
};

/// One word of a line of music.
struct ScoreEvent {
    enum class Kind { Rest, Hold, Keys, Degrees, WholeChord, Dynamic, Slide };
    Kind kind = Kind::Rest;
    // An event has beats of 0 if it is a Dynamic or a Slide; PlayPart relies on this to tell them
    // from what takes time.
    std::vector<int> values;  ///< keys; degrees, 0 for the bass note; the velocity of a dynamic
    double beats = 0;
    bool accent = false;
    bool isShort = false;
    int line = 0;
};

using Bar = std::vector<ScoreEvent>;

// The words are views into `text`, which has to outlive them. Several spaces in a row give no
// empty words.
std::vector<std::string_view> SplitWords(std::string_view text) {
    std::vector<std::string_view> words;
    while (!text.empty()) {
        size_t end = std::min(text.find(' '), text.size());
        if (end > 0) words.push_back(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return words;
}

int64_t ToFrames(double seconds) {
    return static_cast<int64_t>(seconds * kSampleRate);
}

// The lowest key at or above `from` with that pitch class. The remainder of a negative number is
// negative in C++, hence the + 12: for G (7) from 48, -41 % 12 is -5, which becomes 7 and gives
// 55.
int NearestFrom(int pitchClass, int from) {
    return from + ((pitchClass - from) % 12 + 12) % 12;
}

/// What it costs the ear to go from one chord to the next, each sorted upwards.
int Effort(const std::vector<int>& before, const std::vector<int>& after) {
    int effort = 0;
    for (size_t i = 0; i < after.size(); ++i) {
        int move = after[i] - before[i];
        // The top voice counts more, as the ear follows it. From 48 52 55 to 48 53 57 costs 0 + 2
        // + 6 = 8; sliding all three up to 53 57 60 costs 35, and 9 more for the parallel fifth.
        effort += std::abs(move) * (i + 1 == after.size() ? 3 : 2);
        for (size_t j = 0; j < i; ++j) {
            // Two voices a fifth or octave apart that move by the same step melt into one, so this
            // is made dear. Voices that stay where they are don't count.
            int interval = (after[i] - after[j]) % 12;
            bool isParallel = move != 0 && after[j] - before[j] == move;
            if (isParallel && (interval == 0 || interval == 7)) effort += 9;
        }
        // Neighbours a semitone apart grate; the price is high but no ban, since a chord may leave
        // no better choice.
        if (i > 0 && after[i] - after[i - 1] == 1) effort += 25;
    }
    return effort;
}

// Tries the rising choices of `voices` keys within the range and keeps the one that Effort finds
// cheapest to reach from `before`, which is empty for an instrument's first chord and otherwise
// must have as many keys as there are voices.
std::vector<int> VoiceChord(const Chord& chord, int voices, int from, const std::vector<int>& before) {
    std::vector<int> tones = chord.Tones();
    size_t needed = std::min(tones.size(), static_cast<size_t>(voices));
    std::vector<int> pitches;
    for (int key = from; key <= from + kVoicingRange; ++key) {
        if (std::find(tones.begin(), tones.end(), key % 12) != tones.end()) pitches.push_back(key);
    }
    std::vector<int> ideal = before;
    // With nothing to move from, an even spread serves as the goal: from 48 with three voices it
    // is 51, 55, 59.
    for (int i = 0; before.empty() && i < voices; ++i) ideal.push_back(from + 3 + 4 * i);

    std::vector<int> best, candidate;
    int leastEffort = std::numeric_limits<int>::max();
    // A lambda can't name itself, so it gets itself as an argument in order to recurse.
    auto choose = [&](auto& self, size_t first) -> void {
        if (candidate.size() == static_cast<size_t>(voices)) {
            // A choice that doubles one tone and so lacks a needed one is dropped, however cheap
            // it is.
            for (size_t i = 0; i < needed; ++i) {
                auto isTone = [&](int key) { return key % 12 == tones[i]; };
                if (std::none_of(candidate.begin(), candidate.end(), isTone)) return;
            }
            int effort = Effort(ideal, candidate);
            // Of equal efforts the first found stays, which is the one with the lower keys at the
            // bottom.
            if (effort < leastEffort) {
                leastEffort = effort;
                best = candidate;
            }
            return;
        }
        for (size_t i = first; i < pitches.size(); ++i) {
            candidate.push_back(pitches[i]);
            // Going on from i + 1 keeps the keys rising, as Effort expects, and meets no set
            // twice.
            self(self, i + 1);
            candidate.pop_back();
        }
    };
    choose(choose, 0);
    return best;
}

}  // namespace

/// Turns the text of a score into its notes.
class ScoreReader {
  public:
    // `file` is kept as a view for the messages, so it must last as long as the reader.
    ScoreReader(Score& score, std::string_view file) : score_(score), file_(file) {}

    void Read(std::string_view text) {
        std::vector<OutlineItem> items = ParseOutline(text, file_);
        if (items.size() != 1 || items[0].word != "Score") Fail(1, "one 'Score' is expected");
        FieldReader fields(items[0], file_);
        // These come before the children because ReadChords and ReadPart divide and check their
        // bars by beats_.
        fields.Read("tempo", tempo_, 20, 300);
        fields.Read("beats", beats_, 1, 16);
        float gain = 0;
        fields.Read("gain", gain, -40, 20);
        score_.gain_ = FromDecibels(gain);
        fields.Read("room", score_.room_, 0, 1);
        fields.ExpectNoOthers();

        const OutlineItem* play = nullptr;
        for (const OutlineItem& item : items[0].children) {
            if (item.word == "Instrument") {
                ReadInstrument(item);
            } else if (item.word == "Section") {
                ReadSection(item);
            } else if (item.word == "Play") {
                // Only remembered here and carried out after the loop, so 'Play' may stand above
                // the sections it names. The last one counts.
                play = &item;
            } else {
                Fail(item.line, fmt::format("a score has no '{}'", item.word));
            }
        }
        if (!play || play->values.empty()) Fail(items[0].line, "'Play' with the sections' names is missing");
        for (const std::string& name : play->values) PlaySection(FindSection(name, play->line));
        // By now start_ is the sum of all sections played. Notes that ring beyond it don't
        // lengthen the round, so that a loop stays in time.
        score_.duration_ = Seconds(start_);
        // Notes were added section by section and part by part, but PlayDueNotes stops at the
        // first one that isn't due and would miss earlier ones behind it.
        std::stable_sort(score_.notes_.begin(), score_.notes_.end(),
                         [](const auto& a, const auto& b) { return a.start < b.start; });
    }

  private:
    struct Instrument {
        std::string name;
        int channel = 0;
        int from = 48;
        int voices = 3;
        float ring = 0;
        float strum = 0;
        // Kept from section to section, so that the first chord of one follows smoothly from the
        // last chord of another.
        std::vector<int> lastVoicing;
    };
    struct Section {
        std::string name;
        std::vector<ChordSpan> chords;
        // Bars by the instrument's name. A part may have fewer bars than the section; PlayPart
        // then starts it over.
        std::map<std::string, std::vector<Bar>> parts;
        size_t bars = 0;
    };
    /// A dynamic sign at its place.
    struct Mark {
        double beat;
        int velocity;
        bool slides;  ///< to the next
    };

    [[noreturn]] void Fail(int line, const std::string& reason) const {
        throw OutlineError(fmt::format("{}:{}: {}", file_, line, reason));
    }

    double Seconds(double beats) const { return beats * 60 / tempo_; }

    void ReadInstrument(const OutlineItem& item) {
        if (item.values.size() != 2) Fail(item.line, "Instrument wants a name and that of a General MIDI instrument");
        if (instruments_.size() == kChannels) Fail(item.line, "there are sixteen instruments at most");
        Instrument instrument;
        instrument.name = item.values[0];
        // The channel is the instrument's place in the list. players_ grows in step with it, and
        // the ScorePlayer takes the index there for the channel, so the two must be filled
        // together.
        instrument.channel = static_cast<int>(instruments_.size());
        Instruments::Player player;
        player.program = FindInstrument(item.values[1]);
        if (player.program < 0) Fail(item.line, fmt::format("there is no instrument \"{}\"", item.values[1]));
        FieldReader fields(item, file_);
        fields.Read("volume", player.volume, 0, 1);
        fields.Read("pan", player.pan, -1, 1);
        fields.Read("reverb", player.reverb, 0, 1);
        fields.Read("chorus", player.chorus, 0, 1);
        fields.Read("voices", instrument.voices, 2, 5);
        fields.Read("ring", instrument.ring, 0, 16);
        fields.Read("strum", instrument.strum, 0, 0.5f);
        fields.ReadNote("from", instrument.from);
        fields.ExpectNoOthers();
        score_.players_.push_back(player);
        instruments_.push_back(std::move(instrument));
    }

    void ReadSection(const OutlineItem& item) {
        if (item.values.size() != 1) Fail(item.line, "Section wants a name");
        Section section;
        // A full copy, of which the lines below replace what they name.
        if (const std::string* like = item.FindField("like")) section = FindSection(*like, item.line);
        section.name = item.values[0];
        std::set<std::string> own;
        for (const OutlineItem& line : item.children) {
            if (line.values.size() != 1) Fail(line.line, "one \"text\" with music is expected");
            // True for the first line of that word in this section: it throws out what `like`
            // brought, while further lines are added to it.
            bool isFirst = own.insert(line.word).second;
            if (line.word == "Chords") {
                if (isFirst) section.chords.clear();
                ReadChords(line, section.chords);
                continue;
            }
            // PlaySection uses the result of FindPlayer without a test and depends on this check.
            if (!FindPlayer(line.word)) Fail(line.line, fmt::format("there is no instrument '{}'", line.word));
            std::vector<Bar>& part = section.parts[line.word];
            if (isFirst) part.clear();
            ReadPart(line, part);
        }
        section.bars = 0;
        // The end is a sum of fractions and may be 11.999999 for three bars of 4, hence the
        // rounding.
        if (!section.chords.empty()) section.bars = std::lround(section.chords.back().end / beats_);
        for (const auto& [name, part] : section.parts) section.bars = std::max(section.bars, part.size());
        if (section.bars == 0) Fail(item.line, "a section without music");
        sections_.push_back(std::move(section));
    }

    // While the file is being read it sees only sections already finished, so one can't be `like`
    // itself. The reference points into sections_ and is good until another is added.
    const Section& FindSection(const std::string& name, int line) const {
        for (const Section& section : sections_) {
            if (section.name == name) return section;
        }
        Fail(line, fmt::format("there is no section '{}' above", name));
    }

    Instrument* FindPlayer(const std::string& name) {
        for (Instrument& instrument : instruments_) {
            if (instrument.name == name) return &instrument;
        }
        return nullptr;
    }

    void ReadChords(const OutlineItem& line, std::vector<ChordSpan>& out) {
        double start = out.empty() ? 0 : out.back().end;
        std::vector<std::string_view> bar, lastBar;
        auto finish = [&] {
            // '%' stands for the bar before it in the same line; as the first bar it leaves
            // nothing and fails below.
            if (bar.size() == 1 && bar[0] == "%") bar = lastBar;
            if (bar.empty()) Fail(line.line, "a bar without a chord");
            // The chords of a bar share it evenly: with 4 beats, "Am7 F/A" gives 2 quarters to
            // each.
            double length = beats_ / static_cast<double>(bar.size());
            for (std::string_view name : bar) {
                out.push_back({start, start + length, ReadChord(name, line.line)});
                start += length;
            }
            lastBar = std::move(bar);
            // A vector that was moved from has no certain content, so it is cleared before it is
            // filled again.
            bar.clear();
        };
        for (std::string_view word : SplitWords(line.values[0])) {
            if (word == "|") {
                finish();
            } else {
                bar.push_back(word);
            }
        }
        // The last bar has no '|' behind it.
        finish();
    }

    Chord ReadChord(std::string_view name, int line) const {
        struct Kind {
            int third, fifth, seventh;
            bool hasNinth = false;
        };
        // The key is what follows the root, and the numbers are third, fifth and seventh.
        static const std::map<std::string_view, Kind> kKinds{
            {"", {4, 7, 12}},        {"m", {3, 7, 12}},          {"7", {4, 7, 10}},
            {"maj7", {4, 7, 11}},    {"m7", {3, 7, 10}},         {"m7b5", {3, 6, 10}},
            {"dim", {3, 6, 12}},     {"aug", {4, 8, 12}},        {"sus2", {2, 7, 12}},
            {"sus4", {5, 7, 12}},    {"7sus4", {5, 7, 10}},      {"6", {4, 7, 9}},
            {"m6", {3, 7, 9}},       {"add9", {4, 7, 12, true}}, {"madd9", {3, 7, 12, true}},
            {"9", {4, 7, 10, true}}, {"maj9", {4, 7, 11, true}}, {"m9", {3, 7, 10, true}}};
        // Takes the root off the front of the text and returns its pitch class. An octave is added
        // only because ReadKey wants one: "Bb" becomes "Bb4", key 70, and 70 % 12 = 10. Without a
        // letter it is -1.
        auto readRoot = [](std::string_view& text) {
            size_t length = text.size() > 1 && (text[1] == '#' || text[1] == 'b') ? 2 : 1;
            int key = ReadKey(std::string(text.substr(0, length)) + "4");
            text.remove_prefix(std::min(length, text.size()));
            return key < 0 ? -1 : key % 12;
        };
        std::string_view rest = name;
        Chord chord;
        chord.root = chord.bass = readRoot(rest);
        if (size_t slash = rest.find('/'); slash != std::string_view::npos) {
            std::string_view bass = rest.substr(slash + 1);
            chord.bass = readRoot(bass);
            // Anything left after the bass note, as in "C/Em", makes the whole name wrong.
            if (!bass.empty()) chord.bass = -1;
            rest = rest.substr(0, slash);
        }
        auto kind = kKinds.find(rest);
        if (chord.root < 0 || chord.bass < 0 || kind == kKinds.end()) {
            Fail(line, fmt::format("'{}' is no chord", name));
        }
        chord.third = kind->second.third;
        chord.fifth = kind->second.fifth;
        chord.seventh = kind->second.seventh;
        chord.hasNinth = kind->second.hasNinth;
        return chord;
    }

    void ReadPart(const OutlineItem& line, std::vector<Bar>& part) {
        Bar bar;
        double beats = 0;
        auto finish = [&] {
            // Every bar must be exactly full, or the instruments would drift apart; as beats_ is
            // at least 1, this also refuses an empty one. So a part that was read has at least one
            // bar, and PlayPart can take a remainder by its size.
            if (std::abs(beats - beats_) > kBeatTolerance) {
                Fail(line.line, fmt::format("bar {} has {} quarters in place of {}", part.size() + 1, beats, beats_));
            }
            part.push_back(std::move(bar));
            bar.clear();
            beats = 0;
        };
        // Each line starts afresh: quarters, and no octave, so its first note has to name one.
        octave_ = -1;
        length_ = 1;
        for (std::string_view word : SplitWords(line.values[0])) {
            if (word == "|") {
                finish();
            } else if (word == "%") {
                // Unlike in ReadChords, the bar may come from an earlier line of the same part.
                if (part.empty() || !bar.empty()) Fail(line.line, "'%' has no bar to play again");
                bar = part.back();
                // The copied bar counts as full, so signs without length may follow it but no more
                // notes.
                beats = beats_;
            } else {
                bar.push_back(ReadEvent(word, line.line));
                beats += bar.back().beats;
            }
        }
        finish();
    }

    ScoreEvent ReadEvent(std::string_view word, int line) {
        ScoreEvent event;
        event.line = line;
        // Looked up before the pitches: small "f" is a dynamic, capital "F" a note.
        if (auto dynamic = kDynamics.find(word); dynamic != kDynamics.end()) {
            event.kind = ScoreEvent::Kind::Dynamic;
            event.values = {dynamic->second};
            return event;
        }
        if (word == "<" || word == ">") {
            event.kind = ScoreEvent::Kind::Slide;
            return event;
        }
        std::string_view sign = word;
        // The signs at the end come off first, in whatever order they stand, so that the length is
        // clean to read.
        for (; !sign.empty() && (sign.back() == '!' || sign.back() == '\''); sign.remove_suffix(1)) {
            (sign.back() == '!' ? event.accent : event.isShort) = true;
        }
        std::string_view head = sign.substr(0, sign.find(':'));
        // length_ stays for the words that follow, also when a rest or a hold has set it.
        if (head.size() < sign.size()) length_ = ReadLength(sign.substr(head.size() + 1), word, line);
        event.beats = length_;
        if (head == "r") return event;
        if (head == "~" || head == "*") {
            event.kind = head == "~" ? ScoreEvent::Kind::Hold : ScoreEvent::Kind::WholeChord;
            return event;
        }
        // The parts of "1+5" are read one by one into the same event, which makes them sound
        // together.
        while (true) {
            std::string_view one = head.substr(0, head.find('+'));
            ReadPitch(one, event, word);
            if (one.size() == head.size()) return event;
            head.remove_prefix(one.size() + 1);
        }
    }

    void ReadPitch(std::string_view text, ScoreEvent& event, std::string_view word) {
        int degree = 0;
        // For "b" nothing is read, and degree stays 0, the sign for the bass note.
        bool isDegree = text == "b" || ReadValue(text, degree);
        auto kind = isDegree ? ScoreEvent::Kind::Degrees : ScoreEvent::Kind::Keys;
        // The first pitch decides the kind; "C4+5" would mix keys and degrees in one list and is
        // refused.
        bool isGood = event.values.empty() || event.kind == kind;
        event.kind = kind;
        if (isDegree) {
            // Degrees repeat after seven: 9 is step (9 + 6) % 7 + 1 = 2. Steps 4 and 6 are
            // refused, as a Chord holds no tone for them.
            int step = (degree + 6) % 7 + 1;
            isGood = isGood && (text == "b" || (degree >= 1 && degree <= 28 && step != 4 && step != 6));
            event.values.push_back(degree);
        } else {
            std::string name(text);
            // A bare "D" gets the octave of the last note. If there was none it stays bare, and
            // ReadKey refuses it.
            if (!name.empty() && !std::isdigit(static_cast<unsigned char>(name.back())) && octave_ >= 0) {
                name += std::to_string(octave_);
            }
            int key = ReadKey(name);
            isGood = isGood && key >= 0 && key < 128;
            // Only for a good key, whose name surely ends in a digit.
            if (isGood) octave_ = name.back() - '0';
            event.values.push_back(key);
        }
        if (!isGood) Fail(event.line, fmt::format("'{}' can't be played", word));
    }

    /// In quarters.
    double ReadLength(std::string_view text, std::string_view word, int line) const {
        double factor = 1;
        if (!text.empty() && (text.back() == '.' || text.back() == 't')) {
            factor = text.back() == '.' ? 1.5 : 2.0 / 3;
            text.remove_suffix(1);
        }
        int part = 0;
        if (!ReadValue(text, part) || part < 1 || part > 64) Fail(line, fmt::format("'{}' has no length", word));
        // A whole note has 4 quarters: "8." is 4 * 1.5 / 8 = 0.75 and "8t" is 4 * 2/3 / 8 = 1/3.
        return 4 * factor / part;
    }

    void PlaySection(const Section& section) {
        // All parts begin at the same start_, which moves on only after the last of them.
        for (const auto& [name, part] : section.parts) PlayPart(section, part, *FindPlayer(name));
        start_ += static_cast<double>(section.bars) * beats_;
    }

    void PlayPart(const Section& section, const std::vector<Bar>& part, Instrument& instrument) {
        // This first mark spares VelocityAt and the slides a test for an empty list, and makes mf
        // the loudness until a sign is met.
        std::vector<Mark> marks{{0, kDynamics.at("mf"), false}};
        size_t firstNote = score_.notes_.size();
        size_t lastNotes = firstNote;  // the first of those that a hold lengthens
        std::vector<double> noteBeats;
        double beat = 0;
        for (size_t i = 0; i < section.bars; ++i) {
            for (const ScoreEvent& event : part[i % part.size()]) {
                if (event.kind == ScoreEvent::Kind::Dynamic) marks.push_back({beat, event.values[0], false});
                if (event.kind == ScoreEvent::Kind::Slide) marks.push_back({beat, marks.back().velocity, true});
                if (event.kind == ScoreEvent::Kind::Hold) {
                    // A hold lengthens the notes of the last event. After a rest, or at the
                    // beginning of the part, lastNotes is the end of the list and nothing happens.
                    for (size_t n = lastNotes; n < score_.notes_.size(); ++n) {
                        score_.notes_[n].end += Seconds(event.beats);
                    }
                } else if (event.beats > 0) {
                    lastNotes = score_.notes_.size();
                    AddNotes(section, event, beat, instrument);
                    // Gives the notes just added their beat in the section, without the small
                    // delays in `start`, so that the marks can be compared with it.
                    noteBeats.resize(score_.notes_.size() - firstNote, beat);
                }
                beat += event.beats;
            }
        }
        // A second pass is needed because a slide aims at a mark that comes after the notes it
        // changes.
        for (size_t n = firstNote; n < score_.notes_.size(); ++n) {
            Score::Note& note = score_.notes_[n];
            note.velocity = std::clamp(note.velocity + VelocityAt(marks, noteBeats[n - firstNote]), 1, 127);
        }
    }

    // Takes the last mark at or before the beat, so of several at one place the later sign wins. A
    // slide with no mark behind it keeps the loudness it began with.
    static int VelocityAt(const std::vector<Mark>& marks, double beat) {
        size_t i = marks.size() - 1;
        while (i > 0 && marks[i].beat > beat) --i;
        if (!marks[i].slides || i + 1 == marks.size()) return marks[i].velocity;
        // Never a division by 0, since the next mark lies after `beat`. Halfway from mf (79) to f
        // (92), 6.5 is cut to 6 and gives 85.
        double part = (beat - marks[i].beat) / (marks[i + 1].beat - marks[i].beat);
        return marks[i].velocity + static_cast<int>(part * (marks[i + 1].velocity - marks[i].velocity));
    }

    /// Their velocity is, for now, what they differ from the dynamic by.
    void AddNotes(const Section& section, const ScoreEvent& event, double beat, Instrument& instrument) {
        std::vector<int> keys = Keys(section, event, beat, instrument);
        double ring = instrument.ring;
        if (const ChordSpan* chord = FindChord(section, beat)) {
            // The ring is cut where the chord ends: a half quarter played at beat 3 under a chord
            // up to 4 rings for 0.5 at most. A note longer than its chord gets no ring.
            ring = std::clamp(chord->end - beat - event.beats, 0.0, ring);
        }
        double late = 0;
        for (int key : keys) {
            if (key < 0 || key > 127)
                Fail(event.line, fmt::format("{} can't play that far up or down", instrument.name));
            // People don't play like machines: a few thousandths late, a little louder or softer, heavier on the beat.
            double start = Seconds(start_ + beat) + late + 0.001 * static_cast<double>(chance_() % 9);
            // The small gap of 0.97 lets a repeated note be heard as a new one.
            double length = Seconds(event.beats) * (event.isShort ? 0.45 : 0.97) + Seconds(ring);
            // The first beat of a bar gets 4, the other whole quarters 0, and what lies between
            // them -4.
            int weight = beat == std::floor(beat) ? (std::fmod(beat, beats_) == 0 ? 4 : 0) : -4;
            int touch = static_cast<int>(chance_() % 9) - 4;
            score_.notes_.push_back(
                {start, start + length, instrument.channel, key, weight + touch + (event.accent ? 14 : 0)});
            // Spreads the keys of a chord from the first to the last; their ends shift along with
            // them.
            late += instrument.strum;
        }
    }

    /// The chord at that moment; null where none is written.
    static const ChordSpan* FindChord(const Section& section, double beat) {
        // The spans follow one another without gaps from 0, so the first that ends after the beat
        // is the right one. The tolerance gives a beat that falls a hair short of a border to the
        // next chord.
        for (const ChordSpan& span : section.chords) {
            if (beat < span.end - kBeatTolerance) return &span;
        }
        return nullptr;
    }

    std::vector<int> Keys(const Section& section, const ScoreEvent& event, double beat, Instrument& instrument) {
        // Rests and plain keys are settled before a chord is looked for, so they also work in
        // sections without chords.
        if (event.kind == ScoreEvent::Kind::Rest) return {};
        if (event.kind == ScoreEvent::Kind::Keys) return event.values;
        const ChordSpan* span = FindChord(section, beat);
        if (!span) Fail(event.line, fmt::format("section {} has no chord here", section.name));
        const Chord& chord = span->chord;
        if (event.kind == ScoreEvent::Kind::WholeChord) {
            instrument.lastVoicing = VoiceChord(chord, instrument.voices, instrument.from, instrument.lastVoicing);
            return instrument.lastVoicing;
        }
        std::vector<int> keys;
        for (int degree : event.values) {
            if (degree == 0) {
                keys.push_back(NearestFrom(chord.bass, instrument.from));
                continue;
            }
            // Semitones above the root for steps 1 to 7; the zeros at 4 and 6 are never used, as
            // ReadPitch refuses those. For Am7 from G2 (43) the root is 45, and degree 10 is 45 +
            // 3 + 12 = 60.
            const int steps[] = {0, chord.ninth - 12, chord.third, 0, chord.fifth, 0, chord.seventh};
            keys.push_back(NearestFrom(chord.root, instrument.from) + steps[(degree - 1) % 7] +
                           12 * ((degree - 1) / 7));
        }
        return keys;
    }

    Score& score_;
    std::string_view file_;
    float tempo_ = 100;
    int beats_ = 4;
    std::vector<Instrument> instruments_;
    std::vector<Section> sections_;
    double start_ = 0;   ///< of the section that is being played, in quarters
    int octave_ = -1;    ///< of the last note that was read
    double length_ = 1;  ///< in quarters, of the last note that was read
    // The fixed seed makes the same text give the same notes each time. A note takes two numbers,
    // so adding one shifts the touch of those made after it.
    std::minstd_rand chance_{1};
};

// The reader fills the private members as a friend. If it throws, no half-read Score is left.
Score::Score(std::string_view text, std::string_view file) {
    ScoreReader(*this, file).Read(text);
}

ScorePlayer::ScorePlayer(const Score& score, const std::string& soundFont, bool loop)
    : score_(score), loop_(loop), instruments_(soundFont) {
    instruments_.SetRoom(score.Room());
    for (size_t i = 0; i < score.Players().size(); ++i) {
        instruments_.SetPlayer(static_cast<int>(i), score.Players()[i]);
    }
}

std::vector<float> ScorePlayer::Render(int frames) {
    std::vector<float> stereo(2 * static_cast<size_t>(frames));
    for (int done = 0; done < frames;) {
        PlayDueNotes();
        // PlayDueNotes has dealt with what was due, so the next change lies ahead and count is at
        // least 1; otherwise this loop would not end.
        int count = static_cast<int>(std::min<int64_t>(frames - done, NextChange() - frame_));
        instruments_.Render(stereo.data() + 2 * done, count);
        done += count;
        frame_ += count;
    }
    // The gain comes before the limit, so a loud score is bent and not cut off.
    for (float& value : stereo) value = Limit(value * score_.Gain());
    return stereo;
}

void ScorePlayer::PlayDueNotes() {
    // Ends come before starts: a key that ends and begins again on the same frame would otherwise
    // be silenced at once.
    std::erase_if(sounding_, [&](const Sounding& note) {
        if (note.end > frame_) return false;
        instruments_.NoteOff(note.channel, note.key);
        return true;
    });
    const auto& notes = score_.Notes();
    if (loop_ && frame_ >= roundStart_ + ToFrames(score_.Duration())) {
        // Moves by the same whole number of frames that NextChange uses. sounding_ stays as it is,
        // since its ends count from the first frame and not from the round's.
        roundStart_ += ToFrames(score_.Duration());
        next_ = 0;
    }
    for (; next_ < notes.size() && roundStart_ + ToFrames(notes[next_].start) <= frame_; ++next_) {
        const Score::Note& note = notes[next_];
        // If the key still sounds, its old end is forgotten, or it would cut the new note short.
        std::erase_if(sounding_, [&](const Sounding& s) { return s.channel == note.channel && s.key == note.key; });
        instruments_.NoteOn(note.channel, note.key, note.velocity);
        sounding_.push_back({roundStart_ + ToFrames(note.end), note.channel, note.key});
    }
}

int64_t ScorePlayer::NextChange() const {
    // If nothing is to come, this stays the largest number, and Render fills the rest of its
    // frames in one go.
    int64_t next = std::numeric_limits<int64_t>::max();
    for (const Sounding& note : sounding_) next = std::min(next, note.end);
    if (next_ < score_.Notes().size()) next = std::min(next, roundStart_ + ToFrames(score_.Notes()[next_].start));
    // The end of the round is a change of its own, as the first note may come later or the last
    // have ended long before.
    if (loop_) next = std::min(next, roundStart_ + ToFrames(score_.Duration()));
    return next;
}

}  // namespace engine
