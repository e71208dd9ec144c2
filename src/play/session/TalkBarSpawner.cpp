#include "play/session/TalkBarSpawner.h"

#include "core/scene/GameFacade.h"
#include "core/scene/SceneFlowState.h"
#include "data/schema/MessageIO.h"
#include "net/NetMessageRouter.h"
#include "play/session/GameTimeTicker.h"
#include "proto_lua_core.pb.h"

namespace fg {
namespace {
constexpr uint8_t kRouteTalk = 16;
}

TalkBarSpawner::TalkBarSpawner(NetMessageRouter& router) : router_(router) {
    router.RegisterHandler(kRouteTalk, this, &TalkBarSpawner::OnMessage);
}

void TalkBarSpawner::ShowTalk(const Talk& talk) {
    if (isSilent) return;
    Proto_CMD_SaveData_Talk message;
    message.set_iconmetaid(talk.portrait);
    message.set_name(talk.speaker);
    message.set_msg(talk.text);
    message.set_isi18n(talk.isI18N);
    if (router_.HasRemoteClients()) router_.Send(kRouteTalk, WriteMessage(message));
    GameFacade::Find<GameTimeTicker>()->SetPaused(PauseReason::Talk);
    Show(&talk);
}

void TalkBarSpawner::Dismiss() {
    if (!isTalking_) return;
    if (router_.HasRemoteClients()) router_.Send(kRouteTalk, "");
    GameFacade::Find<GameTimeTicker>()->ResumePaused(PauseReason::Talk);
    Show(nullptr);
}

/// An empty message ends the talk.
void TalkBarSpawner::OnMessage(const std::string& payload) {
    Proto_CMD_SaveData_Talk message;
    if (!ReadMessage(payload, message, "talk")) return;
    const Talk talk{message.iconmetaid(), message.name(), message.msg(), message.isi18n()};
    Show(payload.empty() ? nullptr : &talk);
}

void TalkBarSpawner::Show(const Talk* talk) {
    isTalking_ = talk != nullptr;
    SceneFlowState::Get().notifyFlags.isTalkBarShown = isTalking_;
    onTalk(talk);
}

}  // namespace fg
