#include "play/economy/ResourceAmountDisplay.h"

#include <fmt/format.h>

#include "core/scene/GameFacade.h"
#include "play/economy/EconomyManager.h"
#include "play/economy/ShareBB_ResourceStore.h"
#include "world/influence/InfluenceManager.h"

namespace fg {
namespace {

/// Whole, as the daily sum is; but less than one in tenths: so little more comes from a single tree. Empty for nothing.
std::string Signed(const ResourceAmounts& change, ResourceKind kind) {
    const float amount = std::rint(change.Get(kind) * 10) / 10;
    if (amount == 0) return "";
    return std::abs(amount) < 1 ? fmt::format("{:+}", amount) : fmt::format("{:+}", change.GetRoundedAmount(kind));
}

}  // namespace

std::string ResourceAmountDisplay::Symbol(ResourceKind kind) {
    switch (kind) {
        case ResourceKind::Gold:
            return "<color=accent><icon=coin></color>";
        case ResourceKind::Wood:
            return "<color=good><icon=pine-tree></color>";
        case ResourceKind::Stone:
            return "<color=muted><icon=hexagon></color>";
        case ResourceKind::Iron:
            return "<color=info><icon=cube></color>";
        case ResourceKind::Power:
            return "<color=accent><icon=flash></color>";
        case ResourceKind::Population:
            return "<color=muted><icon=account></color>";
        case ResourceKind::Life:
            return "<color=bad><icon=heart></color>";
        case ResourceKind::Honor:
            return "<color=accent><icon=seal></color>";
        case ResourceKind::Unknown:
            break;
    }
    return "";
}

std::string ResourceAmountDisplay::Price(const ResourceAmounts& cost, const char* beforePeople) {
    using enum ResourceKind;
    const ResourceAmounts& stock = GameFacade::Find<ShareBB_ResourceStore>()->GetSelfEconomy().Value();
    const Side self = GameFacade::Find<InfluenceManager>()->SelfSide();
    const ResourceAmounts& free = GameFacade::Find<EconomyManager>()->GetMaintain(self);
    std::string text;
    const char* gap = "";
    const auto add = [&](ResourceKind kind, float needed, float there) {
        const char* color = there < needed ? "bad" : "text";
        text += fmt::format("{}{}<color={}>{}</color>", gap, Symbol(kind), color, needed);
        gap = " ";
    };
    for (ResourceKind kind : {Gold, Wood, Stone, Iron, Life, Honor}) {
        if (cost.Get(kind) != 0) add(kind, cost.Get(kind), stock.Get(kind));
    }
    if (!text.empty()) gap = beforePeople;
    for (ResourceKind kind : {Population, Power}) {
        if (cost.Get(kind) < 0) add(kind, -cost.Get(kind), free.Get(kind));
    }
    return text;
}

std::string ResourceAmountDisplay::Change(const ResourceAmounts& change) {
    using enum ResourceKind;
    std::string text;
    for (ResourceKind kind : {Gold, Wood, Stone, Iron, Life, Honor, Power, Population}) {
        const std::string amount = Signed(change, kind);
        if (amount.empty()) continue;
        text += fmt::format("{}{}<color={}>{}</color>", text.empty() ? "" : "  ", Symbol(kind),
                            amount[0] == '-' ? "bad" : "good", amount);
    }
    return text;
}

}  // namespace fg
