#pragma once
#include "core/Common.h"

namespace fg {

enum class EditorToolMode { Brush, Move };
enum class BrushSize { Small, Middle, Big };
enum class BrushLayer { Floor, Hill, Tree, Rock, OSO, Unit };
enum class BrushOp { Add, Delete };

struct BrushKey {
    BrushSize size = BrushSize::Small;
    BrushLayer layer = BrushLayer::Floor;
    BrushOp op = BrushOp::Add;
    bool operator==(const BrushKey&) const = default;
};

/// The tool that the world editor has in hand. Changes are told as Notices::kBrushChanged.
class FGEnumKeyHolder {
  public:
    EditorToolMode Mode() const { return mode_; }
    void SetMode(EditorToolMode mode);
    const BrushKey& Key() const { return key_; }
    /// Objects and units are placed by hand, not by brush: adding them means the floor.
    void Set(BrushKey key);

  private:
    EditorToolMode mode_ = EditorToolMode::Brush;
    BrushKey key_;
};

}  // namespace fg
