#pragma once
#include "core/Common.h"
#include "engine/objects/Callback.h"
#include "ui/widget/Widgets.h"

namespace fg {

/// Base of all dialogs. One is made for every opening and given to the FGDialogManager; it goes with its window, and so
/// do its callbacks. What was opened needs no more care:
///
///     class RenameDialog final : public FGDialog {
///       public:
///         RenameDialog() : FGDialog("dialogs/Rename") {
///             OnClick("Core/OkBtn", &RenameDialog::Rename);
///             OnClick("Core/CloseBtn", &RenameDialog::Close);
///         }
///         void OnOpen() override { Child<Text>("Core/NameTF").SetText(name); }
///         ...
///     };
///     FGDialogManager::Get().OpenWindow(std::make_unique<RenameDialog>());
///
/// What a template has: a canvas with GameCanvasAdjust at its root, a full-screen picture "Cover" and the panel "Core".
/// `use=dialog/Window` brings all of that.
class FGDialog : public Trackable {
  public:
    ~FGDialog() override;

    /// The dialog's own node; null when its template is missing.
    Node* GoRoot() const { return hasTemplate_ ? root_.Get() : nullptr; }
    bool IsClosed() const { return isClosed_; }  ///< completely, with its animation

    /// When it has been opened, and whenever it is shown again after another window had covered it.
    virtual void OnOpen() {}
    /// When it has closed, with all its nodes still there. Not when the scene ends under it.
    virtual void OnClose() {}
    /// The program ends, and nobody can be asked any more: for what the player has written.
    virtual void KeepWritten() {}
    /// Nothing in it is about the fight: the game of whoever plays alone waits until it is closed.
    virtual bool IsForReading() const { return false; }

    /// For its window.
    void AddCloseListener(Callback<> listener) { closeAction_.Add(std::move(listener)); }

  protected:
    /// Makes its nodes from this template.
    explicit FGDialog(const std::string& templateName);

    /// The first call counts. Does nothing before the first OnOpen has ended.
    void Close();

    /// What stands at a path below the root; see Widget.
    template <class T>
    T& Child(std::string_view path) const {
        return Widget<T>(*root_, path);
    }
    Node& ChildNode(std::string_view path) const { return NodeAt(*root_, path); }

    /// `OnClick("Core/OkBtn", &MyDialog::Confirm)`, or a lambda.
    template <class Dialog>
    void OnClick(std::string_view path, void (Dialog::*method)()) {
        AddClick(path, Callback<>(static_cast<Dialog*>(this), method));
    }
    template <class Function>
    void OnClick(std::string_view path, Function function) {
        AddClick(path, Callback<>(this, std::move(function)));
    }

  private:
    friend class FGDialogWindow;

    void AddClick(std::string_view path, Callback<> listener);

    Ref<Node> root_;
    bool hasTemplate_ = false;
    bool isClosing_ = false;
    bool isClosed_ = false;
    Event<> closeAction_;
};

}  // namespace fg
