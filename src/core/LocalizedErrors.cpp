#include "core/LocalizedErrors.h"

#include "engine/net/NetSession.h"
#include "engine/ui/text/Texts.h"

namespace fg {

std::string LocalizedErrors::WithCode(const std::string& key, const std::string& code) {
    const std::string& text = Texts::Get().Find(key);
    return text.empty() ? key + " " + code  // the code is what helps
                        : Texts::Fill(text, "#Code#", code);
}

std::string LocalizedErrors::HostGone(const NetSession& session) {
    return Texts::Get().Find(session.IsSentAway() ? "Manual/Error/ServerGone" : "Manual/Error/ServerLost");
}

}  // namespace fg
