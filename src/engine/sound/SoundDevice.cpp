#include "engine/sound/SoundDevice.h"

#include <AL/al.h>
#include <AL/alc.h>
#define AL_ALEXT_PROTOTYPES
#include <AL/alext.h>

#include <condition_variable>
#include <deque>
#include <mutex>
#include <random>
#include <thread>

#include "engine/sound/Instruments.h"
#include "engine/sound/Score.h"
#include "engine/sound/SoundRecipe.h"
#include "engine/sound/WavFile.h"

namespace engine {
namespace {

constexpr int kVoices = 48;
constexpr int kMostTurns = 1'000'000;
constexpr float kEndless = 1e9f;
constexpr int kStreamBuffers = 6;
constexpr int kStreamFrames = 8192;  ///< of one buffer; all together are played in about a second
constexpr auto kStreamCheck = std::chrono::milliseconds(100);
constexpr auto kSearchPause = std::chrono::seconds(3);

/// Music on its way to a source.
struct Stream {
    Stream(ClipRef music, const std::string& soundFont, bool loop)
        : clip(std::move(music)), player(*clip->score, soundFont, loop) {}
    ClipRef clip;
    ScorePlayer player;
    std::vector<ALuint> buffers;
    std::vector<ALuint> idle;  ///< those of the buffers that wait for nothing but new music
};

struct Voice {
    ALuint source = 0;  ///< until the device is open, none
    ClipRef clip;       ///< empty in a voice that was given back; it may still sound out
    bool loop = false;
    float volume = 1;
    bool waits = false;  ///< until its clip is rendered
    int turn = 0;        ///< how many had it before; tells the one who has it from those who had
    std::shared_ptr<Stream> stream;
};

/// An effect's takes, heard in turn.
struct Takes {
    std::vector<ALuint> buffers;
    size_t next = 0;
};

std::vector<int16_t> ToPcm(const std::vector<float>& samples) {
    std::vector<int16_t> pcm(samples.size());
    for (size_t i = 0; i < samples.size(); ++i) {
        pcm[i] = static_cast<int16_t>(std::lround(std::clamp(samples[i], -1.0f, 1.0f) * 32767));
    }
    return pcm;
}

void Upload(ALuint buffer, ALenum format, const std::vector<int16_t>& pcm) {
    alBufferData(buffer, format, pcm.data(), static_cast<ALsizei>(pcm.size() * sizeof(int16_t)), kSampleRate);
}

}  // namespace

struct SoundDevice::Work {
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    std::string soundFont;
    std::unique_ptr<WavFile> recording;  ///< null for loudspeakers
    double unrecorded = 0;               ///< seconds that are less than a sample

    std::mutex mutex;  ///< guards all below; nothing is rendered under it
    std::condition_variable wake, rest;
    bool rests = false;  ///< the thread has nothing to do
    bool quits = false;
    bool isDeaf = false;  ///< there is no device now
    std::chrono::steady_clock::time_point nextSearch{};
    std::array<Voice, kVoices> voices;
    float masterVolume = 1;
    std::deque<ClipRef> toRender;
    std::map<ClipRef, Takes> rendered;
    std::minstd_rand chance;  ///< for the ear only, so that it leaves the game's own alone

    std::thread thread;

    ~Work() {
        {
            std::lock_guard lock(mutex);
            quits = true;
        }
        wake.notify_one();
        thread.join();
        Close();
    }

    static void Clear(Voice& voice) {
        alSourceStop(voice.source);
        alSourcei(voice.source, AL_BUFFER, 0);
        if (voice.stream) {
            alDeleteBuffers(static_cast<ALsizei>(voice.stream->buffers.size()), voice.stream->buffers.data());
        }
        voice.stream = nullptr;
        voice.clip = nullptr;
        voice.waits = false;
    }

    /// It is silent a moment later: OpenAL lets the volume glide, so that nothing clicks.
    static void Hush(Voice& voice) {
        alSourcef(voice.source, AL_GAIN, 0);
        alSourcei(voice.source, AL_LOOPING, AL_FALSE);
        voice.clip = nullptr;
        voice.waits = false;
    }

    static bool IsEndless(const ClipRef& clip, bool loop) { return clip && (loop || clip->score); }

    static bool Sounds(const Voice& voice) {
        ALint state = 0;
        alGetSourcei(voice.source, AL_SOURCE_STATE, &state);
        return state == AL_PLAYING;
    }

    /// Seconds until its effect ends; below 0 when nobody has it and it is silent, endless for music and loops.
    static float TimeLeft(const Voice& voice) {
        if (!voice.clip) return Sounds(voice) ? 0 : -1;
        if (IsEndless(voice.clip, voice.loop)) return kEndless;
        float played = 0;
        alGetSourcef(voice.source, AL_SEC_OFFSET, &played);
        return std::max(0.0f, static_cast<float>(voice.clip->duration) - played);
    }

    /// A silent voice, else the one whose effect is nearest to its end; null when there is nothing but music and loops.
    Voice* FindFree() {
        Voice* best = nullptr;
        float least = kEndless;
        for (Voice& voice : voices) {
            const float left = TimeLeft(voice);
            if (left >= least) continue;
            best = &voice;
            least = left;
            if (left < 0) break;
        }
        return best;
    }

    /// Null when another has it by now.
    Voice* Find(int id) {
        Voice& voice = voices[id % kVoices];
        return voice.turn == id / kVoices ? &voice : nullptr;
    }

    void StartEffect(Voice& voice, Takes& takes) {
        const float vary = voice.clip->recipe->vary;
        std::uniform_real_distribution<float> luck(-vary, vary);
        const ALuint take = takes.buffers[takes.next++ % takes.buffers.size()];
        voice.waits = false;
        alSourcef(voice.source, AL_GAIN, voice.volume * (1 - std::abs(luck(chance))));
        alSourcei(voice.source, AL_BUFFER, static_cast<ALint>(take));
        alSourcei(voice.source, AL_LOOPING, voice.loop);
        alSourcef(voice.source, AL_PITCH, 1 + luck(chance));
        alSourcePlay(voice.source);
    }

    bool Open() {
        std::vector<ALCint> settings{ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE};  // a great battle isn't distorted, only softer
        if (recording) {
            settings.insert(settings.end(), {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT,
                                             ALC_FLOAT_SOFT, ALC_FREQUENCY, kSampleRate});
        }
        settings.push_back(0);
        device = recording ? alcLoopbackOpenDeviceSOFT(nullptr) : alcOpenDevice(nullptr);
        if (device) context = alcCreateContext(device, settings.data());
        return context && alcMakeContextCurrent(context);
    }

    void AddSources() {
        alListenerf(AL_GAIN, masterVolume);
        for (Voice& voice : voices) {
            alGenSources(1, &voice.source);
            alSourcei(voice.source, AL_SOURCE_RELATIVE, AL_TRUE);
        }
    }

    /// Music and loops wait for the next device, for which all effects are to be rendered again.
    void Close() {
        if (context) {
            for (Voice& voice : voices) {
                const ClipRef endless = IsEndless(voice.clip, voice.loop) ? voice.clip : nullptr;
                Clear(voice);
                alDeleteSources(1, &voice.source);
                voice.clip = endless;
                voice.waits = endless != nullptr;
            }
            for (auto& [clip, takes] : rendered) {
                alDeleteBuffers(static_cast<ALsizei>(takes.buffers.size()), takes.buffers.data());
                toRender.push_back(clip);
            }
            rendered.clear();
            alcMakeContextCurrent(nullptr);
            alcDestroyContext(context);
        }
        if (device) alcCloseDevice(device);
        context = nullptr;
        device = nullptr;
    }

    /// The loudspeakers were unplugged, or the desktop's sound service has ended.
    bool IsCutOff() const {
        ALCint isConnected = ALC_FALSE;
        if (context) alcGetIntegerv(device, ALC_CONNECTED, 1, &isConnected);
        return !isConnected;
    }

    /// Some can be opened, and are gone at once.
    void SearchDevice(std::unique_lock<std::mutex>& lock) {
        Close();
        isDeaf = true;
        if (wake.wait_until(lock, nextSearch, [this] { return quits; })) return;
        nextSearch = std::chrono::steady_clock::now() + kSearchPause;
        lock.unlock();
        const bool isFound = Open();
        lock.lock();
        isDeaf = !isFound;
        if (isFound) AddSources();
    }

    void Record(double seconds) {
        std::unique_lock lock(mutex);
        rests = false;
        wake.notify_one();
        rest.wait(lock, [this] { return rests || isDeaf; });
        unrecorded += seconds * kSampleRate;
        const auto frames = static_cast<ALCsizei>(unrecorded);
        unrecorded -= frames;
        std::vector<float> stereo(2 * static_cast<size_t>(frames));
        if (!isDeaf) alcRenderSamplesSOFT(device, stereo.data(), frames);
        recording->Add(stereo);
    }

    void Run() {
        if (!Open()) {
            Log::Info("Sound: no device, the game is silent");
            std::lock_guard lock(mutex);
            isDeaf = true;
            toRender.clear();
            rest.notify_all();
            return;
        }
        std::unique_ptr<Instruments> instruments;  // of the effects; let go when all are rendered
        std::unique_lock lock(mutex);
        AddSources();
        while (!quits) {
            if (IsCutOff()) {
                SearchDevice(lock);
                continue;
            }
            if (StartStream(lock) || FillStream(lock)) continue;
            if (!toRender.empty()) {
                RenderEffect(lock, instruments);
                continue;
            }
            instruments = nullptr;
            rests = true;
            rest.notify_all();
            wake.wait_for(lock, kStreamCheck);
        }
    }

    /// False when no music waits to begin.
    bool StartStream(std::unique_lock<std::mutex>& lock) {
        auto it = std::find_if(voices.begin(), voices.end(), [](auto& v) { return v.waits && v.clip->score; });
        if (it == voices.end()) return false;
        ClipRef clip = it->clip;
        bool loop = it->loop;
        lock.unlock();
        auto stream = std::make_shared<Stream>(clip, soundFont, loop);
        lock.lock();
        if (!it->waits || it->clip != clip || it->loop != loop) return true;  // it was stopped meanwhile
        stream->buffers.resize(kStreamBuffers);
        alGenBuffers(kStreamBuffers, stream->buffers.data());
        stream->idle = stream->buffers;
        it->stream = stream;
        it->waits = false;
        alSourcef(it->source, AL_GAIN, it->volume);
        alSourcei(it->source, AL_LOOPING, AL_FALSE);
        alSourcef(it->source, AL_PITCH, 1);
        return true;
    }

    /// Renders on for one piece of music; false when all are far enough ahead.
    bool FillStream(std::unique_lock<std::mutex>& lock) {
        for (Voice& voice : voices) {
            if (!voice.stream) continue;
            if (!voice.clip) {
                if (!Sounds(voice)) Clear(voice);
                continue;
            }
            auto stream = voice.stream;
            ALint played = 0;
            alGetSourcei(voice.source, AL_BUFFERS_PROCESSED, &played);
            for (; played > 0; --played) alSourceUnqueueBuffers(voice.source, 1, &stream->idle.emplace_back());
            if (stream->idle.empty()) continue;

            lock.unlock();
            std::vector<int16_t> pcm = ToPcm(stream->player.Render(kStreamFrames));
            lock.lock();
            if (voice.stream != stream) return true;  // it was stopped meanwhile
            Upload(stream->idle.back(), AL_FORMAT_STEREO16, pcm);
            alSourceQueueBuffers(voice.source, 1, &stream->idle.back());
            stream->idle.pop_back();
            if (!Sounds(voice)) alSourcePlay(voice.source);
            return true;
        }
        return false;
    }

    void RenderEffect(std::unique_lock<std::mutex>& lock, std::unique_ptr<Instruments>& instruments) {
        ClipRef clip = toRender.front();
        toRender.pop_front();
        Takes& takes = rendered[clip];  // which stays where it is
        const int take = static_cast<int>(takes.buffers.size());
        if (take == clip->recipe->takes) return;
        if (take + 1 < clip->recipe->takes) toRender.push_back(clip);  // first one of each
        lock.unlock();
        if (!instruments) instruments = std::make_unique<Instruments>(soundFont);
        std::vector<int16_t> pcm = ToPcm(RenderSound(*clip->recipe, *instruments, take));
        lock.lock();
        ALuint buffer = 0;
        alGenBuffers(1, &buffer);
        Upload(buffer, AL_FORMAT_MONO16, pcm);
        takes.buffers.push_back(buffer);
        for (Voice& voice : voices) {
            if (voice.waits && voice.clip == clip) StartEffect(voice, takes);
        }
    }
};

SoundDevice::SoundDevice(const std::string& soundFont, const std::string& recording) : work_(std::make_unique<Work>()) {
    // First, since OpenAL never tells that PipeWire has ended; what PipeWire offers as PulseAudio is as good.
    setenv("ALSOFT_DRIVERS", "pulse,", false);
    work_->soundFont = soundFont;
    if (!recording.empty()) work_->recording = std::make_unique<WavFile>(recording);
    work_->thread = std::thread([work = work_.get()] { work->Run(); });
}

SoundDevice::~SoundDevice() = default;

void SoundDevice::Prepare(ClipRef clip) {
    std::lock_guard lock(work_->mutex);
    if (work_->isDeaf) return;
    work_->toRender.push_back(std::move(clip));
    work_->wake.notify_one();
}

int SoundDevice::Play(ClipRef clip, bool loop, float volume) {
    std::lock_guard lock(work_->mutex);
    if (work_->isDeaf && !Work::IsEndless(clip, loop)) return -1;
    Voice* voice = work_->FindFree();
    if (!voice) return -1;
    Work::Clear(*voice);
    voice->turn = (voice->turn + 1) % kMostTurns;
    voice->clip = std::move(clip);
    voice->loop = loop;
    voice->volume = volume;
    auto takes = work_->rendered.find(voice->clip);
    if (takes != work_->rendered.end() && !takes->second.buffers.empty()) {
        work_->StartEffect(*voice, takes->second);
    } else {
        voice->waits = true;
        if (voice->clip->recipe && !work_->isDeaf) work_->toRender.push_front(voice->clip);
        work_->wake.notify_one();
    }
    return voice->turn * kVoices + static_cast<int>(voice - work_->voices.data());
}

void SoundDevice::SetVolume(int voice, float volume) {
    std::lock_guard lock(work_->mutex);
    Voice* own = work_->Find(voice);
    if (!own) return;
    own->volume = volume;
    alSourcef(own->source, AL_GAIN, volume);
}

void SoundDevice::Stop(int voice) {
    std::lock_guard lock(work_->mutex);
    if (Voice* own = work_->Find(voice)) Work::Hush(*own);
}

void SoundDevice::LetEnd(int voice) {
    std::lock_guard lock(work_->mutex);
    Voice* own = work_->Find(voice);
    if (!own) return;
    own->clip = nullptr;
    own->waits = false;
}

void SoundDevice::SetMasterVolume(float volume) {
    std::lock_guard lock(work_->mutex);
    work_->masterVolume = volume;
    alListenerf(AL_GAIN, volume);
}

void SoundDevice::Record(double seconds) {
    constexpr double kPiece = 0.5;  // music is rendered about a second ahead
    if (!work_->recording) return;
    for (; seconds > 0; seconds -= kPiece) work_->Record(std::min(seconds, kPiece));
}

}  // namespace engine
