#pragma once
#include <vector>

#include "engine/input/Gestures.h"
#include "engine/objects/Ref.h"
#include "input/PointerRayData.h"

namespace fg {

/// Takes drags over the scene. Stands on the node of a collider, or registers with the dispatcher.
class IDragDropHandler {
  public:
    /// Of all who want a drag, the highest gets it. Those below 0 move the view.
    virtual int DragDropPRI() const = 0;
    /// Whether it wants the drag that begins here.
    virtual bool IsCanResponseDragDrop(const PointerRayData& drag) const = 0;
    virtual void OnDragDropStart(const PointerRayData& drag) = 0;
    virtual void OnDragDropMove(const PointerRayData& drag) = 0;
    virtual void OnDragDropEnd(const PointerRayData& drag) = 0;

  protected:
    ~IDragDropHandler() = default;
};

/// Gives every drag of one finger over the scene to one handler. Between equal priorities a registered one comes before
/// what lies under the finger, the latest first, and of the latter the nearest.
class DragDropDispatcher : public Trackable {
  public:
    DragDropDispatcher();

    void AddHandler(IDragDropHandler& handler) { handlers_.emplace_back(&handler); }
    /// It hears no more of a drag that it has.
    void RemoveHandler(IDragDropHandler& handler);

  private:
    void OnPan();
    void Begin();
    void Move();
    void End();
    IDragDropHandler* FindHandler() const;

    // A second finger ends the drag, so that both together can zoom and turn.
    PanGesture pan_{{.mostFingers = 1}};
    std::vector<Ref<IDragDropHandler>> handlers_;
    Ref<IDragDropHandler> current_;
    PointerRayData drag_;
};

}  // namespace fg
