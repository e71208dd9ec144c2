/*
 * Plays notes on numbered channels into a stereo buffer, through one of two bands chosen at
 * construction. FontBand hands everything to FluidSynth and a sound font; OscillatorBand adds up
 * sine waves itself and steps in when the font can't be opened. Instruments only forwards its
 * calls to the chosen band. A channel should get its player before its notes, and sound comes out
 * only as Render is called.
 */
#include "engine/sound/Instruments.h"

#include <fluidsynth.h>

#include <mutex>

#include "engine/sound/Pitch.h"
#include "engine/sound/SoundClip.h"

namespace engine {
namespace {

// The position in this table is the program number, so the order must not change: the first 128
// follow General MIDI, counted from 0, and the last one stands for the drum kit. A renamed entry
// is no longer found under its old name.
constexpr const char* kPrograms[] = {"Grand Piano",
                                     "Bright Piano",
                                     "Electric Grand",
                                     "Honky-Tonk Piano",
                                     "Electric Piano",
                                     "Chorused Piano",
                                     "Harpsichord",
                                     "Clavinet",
                                     "Celesta",
                                     "Glockenspiel",
                                     "Music Box",
                                     "Vibraphone",
                                     "Marimba",
                                     "Xylophone",
                                     "Tubular Bells",
                                     "Dulcimer",
                                     "Drawbar Organ",
                                     "Percussive Organ",
                                     "Rock Organ",
                                     "Church Organ",
                                     "Reed Organ",
                                     "Accordion",
                                     "Harmonica",
                                     "Bandoneon",
                                     "Nylon Guitar",
                                     "Steel Guitar",
                                     "Jazz Guitar",
                                     "Clean Guitar",
                                     "Muted Guitar",
                                     "Overdriven Guitar",
                                     "Distorted Guitar",
                                     "Guitar Harmonics",
                                     "Acoustic Bass",
                                     "Fingered Bass",
                                     "Picked Bass",
                                     "Fretless Bass",
                                     "Slap Bass 1",
                                     "Slap Bass 2",
                                     "Synth Bass 1",
                                     "Synth Bass 2",
                                     "Violin",
                                     "Viola",
                                     "Cello",
                                     "Contrabass",
                                     "Tremolo Strings",
                                     "Pizzicato Strings",
                                     "Orchestral Harp",
                                     "Timpani",
                                     "Strings",
                                     "Slow Strings",
                                     "Synth Strings 1",
                                     "Synth Strings 2",
                                     "Choir Aahs",
                                     "Voice Oohs",
                                     "Synth Voice",
                                     "Orchestra Hit",
                                     "Trumpet",
                                     "Trombone",
                                     "Tuba",
                                     "Muted Trumpet",
                                     "French Horn",
                                     "Brass Section",
                                     "Synth Brass 1",
                                     "Synth Brass 2",
                                     "Soprano Sax",
                                     "Alto Sax",
                                     "Tenor Sax",
                                     "Baritone Sax",
                                     "Oboe",
                                     "English Horn",
                                     "Bassoon",
                                     "Clarinet",
                                     "Piccolo",
                                     "Flute",
                                     "Recorder",
                                     "Pan Flute",
                                     "Bottle",
                                     "Shakuhachi",
                                     "Whistle",
                                     "Ocarina",
                                     "Square Lead",
                                     "Saw Lead",
                                     "Calliope Lead",
                                     "Chiff Lead",
                                     "Charang Lead",
                                     "Voice Lead",
                                     "Fifths Lead",
                                     "Bass Lead",
                                     "New Age Pad",
                                     "Warm Pad",
                                     "Polysynth Pad",
                                     "Choir Pad",
                                     "Bowed Pad",
                                     "Metallic Pad",
                                     "Halo Pad",
                                     "Sweep Pad",
                                     "Rain",
                                     "Soundtrack",
                                     "Crystal",
                                     "Atmosphere",
                                     "Brightness",
                                     "Goblins",
                                     "Echoes",
                                     "Sci-Fi",
                                     "Sitar",
                                     "Banjo",
                                     "Shamisen",
                                     "Koto",
                                     "Kalimba",
                                     "Bagpipe",
                                     "Fiddle",
                                     "Shanai",
                                     "Tinkle Bell",
                                     "Agogo",
                                     "Steel Drums",
                                     "Woodblock",
                                     "Taiko Drum",
                                     "Melodic Tom",
                                     "Synth Drum",
                                     "Reverse Cymbal",
                                     "Fret Noise",
                                     "Breath Noise",
                                     "Seashore",
                                     "Bird Tweet",
                                     "Telephone",
                                     "Helicopter",
                                     "Applause",
                                     "Gunshot",
                                     "Percussion"};
// Ties the last entry to kPercussion, so that an added or lost name breaks the build instead of
// shifting numbers unnoticed.
static_assert(std::size(kPrograms) == kPercussion + 1);

/// Whether a program is blown or bowed, so that its notes last until they are ended.
bool IsSustained(int program) {
    // The upper ends are excluded. Between the ranges, 45 to 47 are pizzicato, harp and timpani,
    // which die away by themselves like the pianos and guitars. Only OscillatorBand needs this, as
    // a sound font brings its own envelopes.
    return (program >= 16 && program < 24) || (program >= 40 && program < 45) || (program >= 48 && program < 104);
}

}  // namespace

// The name must match exactly, including case. Gives 0 for "Grand Piano", kPercussion for
// "Percussion" and -1 for an unknown name.
int FindInstrument(std::string_view name) {
    auto it = std::find(std::begin(kPrograms), std::end(kPrograms), name);
    return it == std::end(kPrograms) ? -1 : static_cast<int>(it - std::begin(kPrograms));
}

// What both ways of playing have in common. Render overwrites the buffer with 2 * frames floats,
// left and right in turn, and moves the band's time on by that many frames.
struct Instruments::Band {
    virtual ~Band() = default;
    virtual void SetRoom(float size) = 0;
    virtual void SetPlayer(int channel, const Player& player) = 0;
    virtual void NoteOn(int channel, int key, int velocity) = 0;
    virtual void NoteOff(int channel, int key) = 0;
    virtual void Silence() = 0;
    virtual void Render(float* stereo, int frames) = 0;
};

// Plays through a FluidSynth synthesizer of its own. It owns both the synthesizer and its
// settings, and is usable only when it comes from Open, since the pointers start as null.
struct Instruments::FontBand : Band {
    /// Empty when the sound font can't be read.
    static std::unique_ptr<FontBand> Open(const std::string& soundFont) {
        // The log functions belong to the whole process, so they are silenced once, before the
        // first FluidSynth call that could print. FLUID_PANIC isn't in the list and keeps its
        // default output.
        static std::once_flag quiet;
        std::call_once(quiet, [] {
            for (int level : {FLUID_ERR, FLUID_WARN, FLUID_INFO, FLUID_DBG}) {
                fluid_set_log_function(level, nullptr, nullptr);
            }
        });
        auto band = std::make_unique<FontBand>();
        band->settings = new_fluid_settings();
        // The settings are made before the synthesizer, which takes them over when it is created.
        // The rate must be the one the rest of the sound uses, or pitch and tempo would be off.
        fluid_settings_setnum(band->settings, "synth.sample-rate", kSampleRate);
        fluid_settings_setnum(band->settings, "synth.gain", 0.5);
        // FluidSynth then does no locking of its own, so calls to one band must not overlap;
        // whoever uses it from several threads has to keep them apart.
        fluid_settings_setint(band->settings, "synth.threadsafe-api", 0);
        fluid_settings_setint(band->settings, "synth.reverb.active", 0);  // until there is a room
        fluid_settings_setint(band->settings, "synth.chorus.active", 0);
        band->synth = new_fluid_synth(band->settings);
        // On either early return the unique_ptr destroys the half-made band, and its destructor
        // frees the synthesizer and the settings.
        if (!fluid_is_soundfont(soundFont.c_str())) return nullptr;
        if (fluid_synth_sfload(band->synth, soundFont.c_str(), 1) == FLUID_FAILED) return nullptr;
        return band;
    }

    ~FontBand() override {
        // The synthesizer goes first, as it was built on the settings and they must outlive it.
        delete_fluid_synth(synth);
        delete_fluid_settings(settings);
    }

    void SetRoom(float size) override {
        // The -1 addresses all effect groups. Open left both effects off, so a player's reverb and
        // chorus amounts are heard only after this call, which switches on chorus along with the
        // room.
        fluid_synth_reverb_on(synth, -1, 1);
        fluid_synth_chorus_on(synth, -1, 1);
        fluid_synth_set_reverb_group_roomsize(synth, -1, size);
        fluid_synth_set_reverb_group_damp(synth, -1, 0.35);
        fluid_synth_set_reverb_group_width(synth, -1, 0.8);
        fluid_synth_set_reverb_group_level(synth, -1, 0.7);
    }

    void SetPlayer(int channel, const Player& player) override {
        bool drums = player.program == kPercussion;
        // The order matters: the type and the bank only prepare the choice, and the program change
        // then picks the preset from them. Drum kits lie in bank 128 of a sound font, with the
        // standard kit as program 0.
        fluid_synth_set_channel_type(synth, channel, drums ? CHANNEL_TYPE_DRUM : CHANNEL_TYPE_MELODIC);
        fluid_synth_bank_select(synth, channel, drums ? 128 : 0);
        fluid_synth_program_change(synth, channel, drums ? 0 : player.program);
        auto control = [&](int number, float value) {
            // Takes 0 to 1 to a controller's 0 to 127 and clamps what lies beyond, so a player's
            // values needn't be checked before.
            fluid_synth_cc(synth, channel, number, static_cast<int>(std::lround(std::clamp(value, 0.0f, 1.0f) * 127)));
        };
        control(7, player.volume);
        // Pan runs from -1 for left to 1 for right. The middle, 0, becomes 0.5, then 63.5, and is
        // rounded to 64, the MIDI center.
        control(10, player.pan * 0.5f + 0.5f);
        control(91, player.reverb);
        control(93, player.chorus);
    }

    void NoteOn(int channel, int key, int velocity) override { fluid_synth_noteon(synth, channel, key, velocity); }
    void NoteOff(int channel, int key) override { fluid_synth_noteoff(synth, channel, key); }
    // More than an end to the notes: the reset also puts the channels back to their default
    // programs and controllers. Players have to be set again before the next notes, whereas
    // OscillatorBand keeps them.
    void Silence() override { fluid_synth_system_reset(synth); }
    void Render(float* stereo, int frames) override {
        // Both sides go into the same buffer, left from index 0 and right from index 1, each in
        // steps of 2.
        fluid_synth_write_float(synth, frames, stereo, 0, 2, stereo, 1, 2);
    }

    fluid_settings_t* settings = nullptr;
    fluid_synth_t* synth = nullptr;
};

struct Instruments::OscillatorBand : Band {
    struct Note {
        int channel, key;
        float phase, step;  ///< in turns
        float level, fade;  ///< fade: what is left of the level one frame later
    };

    // The factor for one frame that leaves about a thousandth of the level after the given time,
    // since exp(-6.9) is close to 0.001.
    static float FadeOver(float seconds) { return std::exp(-6.9f / (seconds * kSampleRate)); }

    void SetRoom(float) override {}
    void SetPlayer(int channel, const Player& player) override { players[channel] = player; }
    void NoteOn(int channel, int key, int velocity) override {
        const Player& player = players[channel];
        // A drum key selects an instrument and not a pitch, so a tone at that key would be wrong;
        // percussion stays silent here.
        if (player.program == kPercussion) return;
        // The part of a turn per frame: 440 hertz at 44000 frames a second would give 0.01, or 100
        // frames for one wave.
        float step = KeyToHertz(key) / kSampleRate;
        // Full volume and velocity 127 give 0.15, which leaves room for several notes at once. The
        // volume is fixed here, so a later SetPlayer changes only notes that start after it.
        float level = 0.15f * player.volume * static_cast<float>(velocity) / 127;
        // A fade of 1 holds the level until NoteOff; other programs sink to a thousandth within
        // 1.5 seconds. A repeated key adds a second note beside the first.
        notes.push_back({channel, key, 0, step, level, IsSustained(player.program) ? 1 : FadeOver(1.5f)});
    }
    void NoteOff(int channel, int key) override {
        for (Note& note : notes) {
            // Only the fade changes, so the note dies out over 0.3 seconds without the click of a
            // sudden stop. All notes on this key end together, and Render removes them later.
            if (note.channel == channel && note.key == key) note.fade = FadeOver(0.3f);
        }
    }
    void Silence() override { notes.clear(); }
    void Render(float* stereo, int frames) override {
        std::fill(stereo, stereo + 2 * frames, 0.0f);
        for (Note& note : notes) {
            // Read anew for each buffer, so unlike the volume a changed pan also moves notes that
            // are already sounding. The two sides share the level linearly: the middle gives half
            // to each.
            float pan = players[note.channel].pan * 0.5f + 0.5f;
            for (int i = 0; i < frames; ++i) {
                float turn = note.phase * 2 * kPi;
                float value = note.level * (std::sin(turn) + 0.25f * std::sin(2 * turn) + 0.1f * std::sin(3 * turn));
                stereo[2 * i] += value * (1 - pan);
                stereo[2 * i + 1] += value * pan;
                note.phase += note.step;
                // Only the fraction of the turn matters to the sines. Keeping it below 1 saves a
                // long note from losing precision as the phase grows.
                note.phase -= std::floor(note.phase);
                note.level *= note.fade;
            }
        }
        // Checked once per buffer. A held note at 0.15 falls below this limit about 0.32 seconds
        // after NoteOff. Notes with velocity 0 start at level 0 and go here too.
        std::erase_if(notes, [](const Note& note) { return note.level < 1e-4f; });
    }

    // Indexed directly by channel, which must therefore be from 0 to 15.
    std::array<Player, 16> players;
    std::vector<Note> notes;
};

// After this band_ is set in either case, which is why the methods below use it without a check.
// The warning comes once per process, so it names only the first font that failed.
Instruments::Instruments(const std::string& soundFont) : band_(FontBand::Open(soundFont)) {
    if (band_) return;
    static std::once_flag once;
    std::call_once(once, [&] { Log::Warning("Sound: no sound font {}, music is played by oscillators", soundFont); });
    band_ = std::make_unique<OscillatorBand>();
}

// Defined here because Band is complete only in this place, and destroying what band_ owns needs
// the complete type.
Instruments::~Instruments() = default;

void Instruments::SetRoom(float size) {
    band_->SetRoom(size);
}
void Instruments::SetPlayer(int channel, const Player& player) {
    band_->SetPlayer(channel, player);
}
void Instruments::NoteOn(int channel, int key, int velocity) {
    band_->NoteOn(channel, key, velocity);
}
void Instruments::NoteOff(int channel, int key) {
    band_->NoteOff(channel, key);
}
void Instruments::Silence() {
    band_->Silence();
}
void Instruments::Render(float* stereo, int frames) {
    band_->Render(stereo, frames);
}

}  // namespace engine
