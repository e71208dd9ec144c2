/*
 * Reads the text of an effect into a recipe and turns a recipe into samples. The reader checks
 * ranges, and the renderer divides by several of these values without checking them again. Each
 * layer makes a raw source, which is filtered, shaped and added to one shared mix; echoes follow,
 * and the loudness is set at the very end. All chance comes from one generator that passes through
 * the layers in order, so another order of draws or layers changes how a take sounds.
 */
#include "engine/sound/SoundRecipe.h"

#include <random>

#include "engine/base/Outline.h"
#include "engine/sound/FieldReader.h"
#include "engine/sound/Instruments.h"
#include "engine/sound/Loudness.h"
#include "engine/sound/SoundClip.h"

namespace engine {
namespace {

constexpr float kReverbSeconds = 0.9f;  ///< until an echo is 60 dB softer
// Seconds at the end of the mix. It stops while echoes are still faintly there, and this fade
// keeps the cut from clicking.
constexpr float kEchoFade = 0.05f;
constexpr float kMaxSeconds = 20;
constexpr int kMostTakes = 8;
constexpr float kFadeOut = 0.005f;       ///< seconds at the end of every layer, against clicks
constexpr float kLoudestStretch = 0.2f;  ///< seconds by which an effect's loudness is judged

SoundRecipe::Layer ReadLayer(const OutlineItem& item, std::string_view file) {
    using Source = SoundRecipe::Source;
    using Filter = SoundRecipe::Filter;
    static const std::map<std::string_view, Source> kSources{{"Sine", Source::Sine},   {"Triangle", Source::Triangle},
                                                             {"Saw", Source::Saw},     {"Square", Source::Square},
                                                             {"Noise", Source::Noise}, {"Note", Source::Note}};
    FieldReader fields(item, file);
    SoundRecipe::Layer layer;
    auto source = kSources.find(item.word);
    if (source == kSources.end()) fields.Fail(item.line, fmt::format("there is no layer '{}'", item.word));
    layer.source = source->second;
    if (layer.source == Source::Note) {
        std::string name = item.values.empty() ? "" : item.values[0];
        layer.program = FindInstrument(name);
        if (layer.program < 0) fields.Fail(item.line, fmt::format("there is no instrument \"{}\"", name));
        fields.Read("velocity", layer.velocity, 1, 127);
    }
    fields.ReadPitch(layer.pitch);
    fields.Read("vibrato", layer.vibrato, 0, 100);
    // All three write the same `cutoff`, so a layer has one filter, and the last of these lines to
    // find its field wins. The lower bound of 20 also keeps the glide's ratio from dividing by
    // zero.
    if (fields.Read("low", layer.cutoff, 20, 18000)) layer.filter = Filter::Low;
    if (fields.Read("high", layer.cutoff, 20, 18000)) layer.filter = Filter::High;
    if (fields.Read("band", layer.cutoff, 20, 18000)) layer.filter = Filter::Band;
    fields.Read("sharp", layer.sharp, 0.5f, 50);
    fields.Read("delay", layer.delay, 0, kMaxSeconds);
    fields.Read("attack", layer.attack, 0, kMaxSeconds);
    fields.Read("hold", layer.hold, 0, kMaxSeconds);
    // Must stay above 0: `Envelope` divides by it, and with it each layer has at least some 44
    // frames.
    fields.Read("decay", layer.decay, 0.001f, kMaxSeconds);
    fields.Read("gain", layer.gain, -60, 20);
    fields.Read("repeat", layer.repeat, 1, 100);
    fields.Read("every", layer.every, 0, kMaxSeconds);
    fields.Read("fall", layer.fall, 0, 60);
    fields.Read("loose", layer.loose, 0, 1);
    fields.Read("take", layer.take, 1, kMostTakes);
    fields.ExpectNoOthers();
    return layer;
}

/// Lets through what is below, above or around a pitch that may glide.
class GlidingFilter {
  public:
    GlidingFilter(const SoundRecipe::Layer& layer, float detune) : layer_(layer), detune_(detune) {}

    /// `progress` 0 to 1 through the layer.
    float Next(float in, float progress) {
        if (layer_.filter == SoundRecipe::Filter::None) return in;
        // Tangent and power are costly, so they are renewed about every 0.7 ms. The first call
        // comes here too, so `g_` is set before it is used.
        if (steps_++ % 32 == 0) {
            constexpr float kHighest = 20000;
            // Glides by equal ratios, as the ear hears pitch: (4000, 500) is at about 1414 Hz
            // halfway. The cap below matters because 18000 Hz with the strongest detune comes to
            // about 22160, past half the sample rate, where the tangent turns negative.
            float hertz = detune_ * layer_.cutoff.x * std::pow(layer_.cutoff.y / layer_.cutoff.x, progress);
            g_ = std::tan(kPi * std::min(hertz, kHighest) / kSampleRate);
        }
        float k = 1 / layer_.sharp;
        // Solves for the high part from this input and the two stored states, which are then moved
        // on for the next sample. The divisor is never below 1.
        float high = (in - (g_ + k) * band_ - low_) / (1 + g_ * (g_ + k));
        float band = g_ * high + band_;
        float low = g_ * band + low_;
        band_ = g_ * high + band;
        low_ = g_ * band + low;
        if (layer_.filter == SoundRecipe::Filter::Low) return low;
        // Scaled by `k` so that the middle of the band passes at its own volume, however sharp the
        // filter is.
        return layer_.filter == SoundRecipe::Filter::High ? high : band * k;
    }

  private:
    const SoundRecipe::Layer& layer_;
    float detune_;
    int steps_ = 0;
    float g_ = 0, low_ = 0, band_ = 0;
};

/// What the layer's source gives before filter and envelope.
std::vector<float> RenderSource(const SoundRecipe::Layer& layer, size_t frames, float detune, std::minstd_rand& chance,
                                Instruments& instruments) {
    using Source = SoundRecipe::Source;
    std::vector<float> out(frames);
    if (layer.source == Source::Note) {
        // A note has one fixed key, taken from the first pitch alone; glide, vibrato and `detune`
        // don't reach it.
        int key = std::clamp(HertzToKey(layer.pitch.x), 0, 127);
        std::vector<float> stereo(frames * 2);
        // The instruments are shared, so whatever an earlier note left sounding would otherwise be
        // heard in this one.
        instruments.Silence();
        instruments.SetPlayer(0, {layer.program, 1, 0, 0, 0});
        instruments.NoteOn(0, key, layer.velocity);
        instruments.Render(stereo.data(), static_cast<int>(frames));
        for (size_t i = 0; i < frames; ++i) out[i] = stereo[2 * i] + stereo[2 * i + 1];
        return out;
    }
    std::uniform_real_distribution<float> noise(-1, 1);
    // The factor for one sample; multiplied in `frames` times it leads from the first pitch to the
    // second, so (880, 220) passes 440 halfway. It is very close to 1, hence the double.
    const double glide = std::pow(layer.pitch.y / layer.pitch.x, 1 / static_cast<double>(frames));
    double hertz = detune * layer.pitch.x;
    float phase = 0;
    for (size_t i = 0; i < frames; ++i) {
        if (layer.source == Source::Noise) {
            out[i] = noise(chance);
            continue;
        }
        float step = static_cast<float>(hertz) / kSampleRate;
        hertz *= glide;
        if (layer.vibrato.y > 0) {
            float wave = std::sin(2 * kPi * layer.vibrato.x * static_cast<float>(i) / kSampleRate);
            // Bends only this step and not `hertz`, so the vibrato never adds up into a drift.
            step *= std::exp2(layer.vibrato.y * wave / 12);
        }
        phase += step;
        phase -= std::floor(phase);
        // Rounds off the jumps of saw and square, which would ring false above half the sample rate.
        auto jump = [step](float at) {
            // Reaches one step to either side of the jump. Just after it this gives -1 and just
            // before it nearly 1, so a saw, going from 1 to -1, meets at 0 from both sides.
            if (at < step) return -(at / step - 1) * (at / step - 1);
            if (at > 1 - step) return ((at - 1) / step + 1) * ((at - 1) / step + 1);
            return 0.0f;
        };
        // The phase seen from the square's second jump: it is 0 where `phase` is 0.5.
        float half = phase < 0.5f ? phase + 0.5f : phase - 0.5f;
        switch (layer.source) {
            case Source::Sine:
                out[i] = std::sin(2 * kPi * phase);
                break;
            case Source::Triangle:
                out[i] = 1 - 4 * std::abs(phase - 0.5f);
                break;
            case Source::Saw:
                out[i] = 2 * phase - 1 - jump(phase);
                break;
            // Only Square gets here; Noise and Note were dealt with above.
            default:
                out[i] = (phase < 0.5f ? 1.0f : -1.0f) + jump(phase) - jump(half);
                break;
        }
    }
    return out;
}

float Envelope(const SoundRecipe::Layer& layer, float seconds) {
    // With no attack this is never true, so nothing is divided by 0.
    if (seconds < layer.attack) return seconds / layer.attack;
    float left = layer.Length() - seconds;
    float fall = std::max(0.0f, seconds - layer.attack - layer.hold) / layer.decay;
    // At the end of the decay about 0.004 is left, 48 dB down; the second factor takes that to 0.
    return std::exp(-5.5f * fall) * std::min(1.0f, left / kFadeOut);
}

void AddLayer(const SoundRecipe::Layer& layer, std::minstd_rand& chance, Instruments& instruments,
              std::vector<float>& mix) {
    std::uniform_real_distribution<float> spread(-layer.loose, layer.loose);
    size_t frames = static_cast<size_t>(layer.Length() * kSampleRate);
    std::vector<float> source;
    for (int round = 0; round < layer.repeat; ++round) {
        // The first round is never moved, the others by at most half of `every`. `Duration` counts
        // on this limit.
        float late = round > 0 ? 0.5f * spread(chance) * layer.every : 0;
        float gain = FromDecibels(layer.gain - layer.fall * static_cast<float>(round) + 6 * spread(chance));
        float detune = std::exp2(0.3f * spread(chance));
        // Even rounds share one source, noise included. Loose ones are rendered anew for their own
        // detune, except notes, which would come out the same; those differ in time, volume and
        // filter.
        if (source.empty() || (layer.loose > 0 && layer.source != SoundRecipe::Source::Note)) {
            source = RenderSource(layer, frames, detune, chance, instruments);
        }
        // New for each round, so that nothing rings over from the one before.
        GlidingFilter filter(layer, detune);
        float start = layer.delay + layer.every * static_cast<float>(round) + late;
        size_t first = static_cast<size_t>(std::max(0.0f, start) * kSampleRate);
        // The check against the mix catches a last sample that rounding has pushed past its end.
        for (size_t i = 0; i < frames && first + i < mix.size(); ++i) {
            float value = filter.Next(source[i], static_cast<float>(i) / static_cast<float>(frames));
            mix[first + i] += gain * value * Envelope(layer, static_cast<float>(i) / kSampleRate);
        }
    }
}

/// How long the echoes are heard after the sound itself.
float EchoSeconds(float amount) {
    constexpr float kHeard = 45;  // decibels below the sound
    // The time until the echoes are 45 dB below the sound: 0.675 s for an amount of 1, 0.375 s for
    // 0.1. Zero is sorted out first, as it has no logarithm.
    return amount > 0 ? kReverbSeconds * std::max(0.0f, kHeard + 20 * std::log10(amount)) / 60 : 0;
}

/// Echoes of a small stone yard: four combs side by side, then two all-passes to blur them.
void AddReverb(std::vector<float>& mix, float amount) {
    std::vector<float> echo(mix.size());
    // Delays of 30 to 43 ms without a common factor, so that their echoes seldom coincide.
    for (size_t delay : {1327u, 1559u, 1733u, 1901u}) {
        std::vector<float> line(delay);
        // Chosen so that every comb loses 60 dB in the same time, whatever its length: about 0.79
        // a round for 1327 samples, 0.72 for 1901.
        float feedback = std::pow(10.0f, -3 * static_cast<float>(delay) / kSampleRate / kReverbSeconds);
        float soft = 0;
        for (size_t i = 0; i < mix.size(); ++i) {
            float out = line[i % delay];
            // An average with the value before, so high tones die away sooner, as they pass here
            // in every round.
            soft = 0.6f * out + 0.4f * soft;
            line[i % delay] = mix[i] + feedback * soft;
            echo[i] += 0.25f * out;
        }
    }
    for (size_t delay : {241u, 83u}) {
        std::vector<float> line(delay);
        for (float& value : echo) {
            size_t i = static_cast<size_t>(&value - echo.data()) % delay;
            float out = line[i] - 0.5f * value;
            line[i] = value + 0.5f * out;
            value = out;
        }
    }
    for (size_t i = 0; i < mix.size(); ++i) {
        const float left = static_cast<float>(mix.size() - i) / kSampleRate;
        mix[i] += amount * echo[i] * std::min(1.0f, left / kEchoFade);
    }
}

}  // namespace

double SoundRecipe::Duration() const {
    float end = 0;
    for (const Layer& layer : layers) {
        // The latest start of the last round, as `AddLayer` may place it: 3 rounds every 0.1 s
        // with `loose` 1 give 0.25 s. The two must agree, or the end is cut off.
        float last = layer.every * (static_cast<float>(layer.repeat - 1) + (layer.repeat > 1 ? layer.loose / 2 : 0));
        end = std::max(end, layer.delay + last + layer.Length());
    }
    return end + EchoSeconds(reverb);
}

SoundRecipe ReadSoundRecipe(std::string_view text, std::string_view file) {
    std::vector<OutlineItem> items = ParseOutline(text, file);
    if (items.size() != 1 || items[0].word != "Sound" || items[0].children.empty()) {
        throw OutlineError(fmt::format("{}:1: one 'Sound' with layers is expected", file));
    }
    SoundRecipe recipe;
    FieldReader fields(items[0], file);
    fields.Read("level", recipe.level, -60, -6);
    fields.Read("reverb", recipe.reverb, 0, 1);
    fields.Read("vary", recipe.vary, 0, 0.5f);
    fields.Read("takes", recipe.takes, 1, kMostTakes);
    fields.ExpectNoOthers();
    for (const OutlineItem& item : items[0].children) recipe.layers.push_back(ReadLayer(item, file));
    // Needed besides the limits of the single fields: 100 rounds every 20 s are each within range,
    // but last over half an hour.
    if (recipe.Duration() > kMaxSeconds) fields.Fail(items[0].line, "an effect this long is music");
    return recipe;
}

std::vector<float> RenderSound(const SoundRecipe& recipe, Instruments& instruments, int take) {
    std::vector<float> mix(static_cast<size_t>(recipe.Duration() * kSampleRate));
    constexpr int kFarApart = 1'000'003;  // neighbouring seeds begin alike
    // The seed depends on the take alone, so the same take always draws the same numbers; take 0
    // begins with 1, take 1 with 1000004.
    std::minstd_rand chance(1 + kFarApart * take);
    for (const SoundRecipe::Layer& layer : recipe.layers) {
        // The recipe counts takes from 1, the argument from 0. A layer left out draws nothing, so
        // those after it get other numbers in this take.
        if (layer.take == 0 || layer.take == take + 1) AddLayer(layer, chance, instruments, mix);
    }
    if (recipe.reverb > 0) AddReverb(mix, recipe.reverb);
    // Measured after the echoes, so they count as part of the loudness. A mix at -14 with `level`
    // -20 is turned down by 6 dB, to about half; `Limit` comes last, since the gain may also raise
    // peaks.
    float gain = FromDecibels(recipe.level - Loudness(mix, 1, kLoudestStretch));
    for (float& value : mix) value = Limit(value * gain);
    return mix;
}

}  // namespace engine
