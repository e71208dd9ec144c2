#include "editor/brushes/FGEnumKeyHolder.h"

#include "core/CoreWorld.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"

namespace fg {
namespace {

TEST(FGEnumKeyHolder, TheBrushNeverAddsObjects) {
    CoreWorld world;
    Trackable owner;
    int told = 0;
    FarrowgateFacade::NOTIFY().AddListener(Notices::kBrushChanged, &owner, [&told] { ++told; });
    FGEnumKeyHolder holder;
    holder.Set({BrushSize::Big, BrushLayer::Unit, BrushOp::Add});
    EXPECT_EQ(holder.Key(), (BrushKey{BrushSize::Big, BrushLayer::Floor, BrushOp::Add}));
    holder.Set({BrushSize::Big, BrushLayer::OSO, BrushOp::Add});
    holder.SetMode(EditorToolMode::Brush);
    EXPECT_EQ(told, 1);
    holder.Set({BrushSize::Big, BrushLayer::Unit, BrushOp::Delete});
    EXPECT_EQ(holder.Key().layer, BrushLayer::Unit);
}

}  // namespace
}  // namespace fg
