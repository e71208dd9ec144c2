#pragma once
#include <memory>
#include <string>

#include "core/Common.h"
#include "engine/base/Service.h"
#include "engine/objects/Callback.h"

namespace fg {

enum class Channel { Dev, ZL, IOS_CHINA };

/// What a store can do for the game that it sold.
class IChannelAdapter {
  public:
    virtual ~IChannelAdapter() = default;

    /// Logs the player in; `onDone` hears when that has succeeded or failed.
    virtual void Initialise(Callback<> onDone) = 0;
    virtual bool IsLoggedIn() const = 0;
    virtual void SwitchAccount() = 0;  ///< also the end of an account that is deleted

    /// The store has pages that can be opened; else those three do nothing.
    virtual bool IsAuxReady() const = 0;
    virtual void OpenPageDetail(int code) = 0;
    virtual void ShowGamePage() = 0;
    virtual void JoinPlayerGroup() = 0;
};

/// Without a store: the player is logged in from the start, under an id that this machine has made up and kept.
class DevChannelAdapter final : public IChannelAdapter {
  public:
    DevChannelAdapter();

    void Initialise(Callback<> onDone) override { onDone(); }
    bool IsLoggedIn() const override { return true; }
    void SwitchAccount() override;  ///< forgets the player and makes up a new id
    bool IsAuxReady() const override { return false; }
    void OpenPageDetail(int) override {}
    void ShowGamePage() override {}
    void JoinPlayerGroup() override {}
};

/// By whom the game was published.
class ChannelManager : public Service<ChannelManager> {
  public:
    explicit ChannelManager(std::unique_ptr<IChannelAdapter> adapter = std::make_unique<DevChannelAdapter>())
        : adapter_(std::move(adapter)) {}

    IChannelAdapter& Adapter() const { return *adapter_; }
    /// As the backend knows it.
    std::string ChannelTag() const { return channel_ == Channel::IOS_CHINA ? "IOSC" : "ZL"; }
    /// The player as the backend knows them: "ZL_5f0c...".
    std::string FullUserId() const;
    /// As others see the player: "ZL_" with their public number.
    std::string PublicUserId() const;
    /// Whether the backend means this player by that id, be it their public number or their account.
    bool IsSelf(const std::string& publishedId) const;

  private:
    Channel channel_ = Channel::Dev;
    std::unique_ptr<IChannelAdapter> adapter_;
};

}  // namespace fg
