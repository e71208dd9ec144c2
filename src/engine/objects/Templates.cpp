#include "engine/objects/Templates.h"

#include "engine/objects/ComponentType.h"
#include "engine/objects/Layers.h"

namespace engine {
namespace {

/// Builds the tree of one template and keeps references between its parts for the end, when all of them exist.
class TemplateReader {
  public:
    TemplateReader(const std::string& name, Templates& templates) : name_(name), templates_(templates) {}

    std::unique_ptr<Node> Read(std::string_view text) {
        std::vector<OutlineItem> items = ParseOutline(text, name_);
        if (items.size() != 1)
            throw OutlineError(fmt::format("{}: a template has one root, not {}", name_, items.size()));
        std::unique_ptr<Node> root = MakeNode(items[0]);
        ReadNode(*root, items[0]);
        for (const PendingPart& part : parts_) Connect(part);
        return root;
    }

  private:
    struct PendingPart {
        Component* component;
        const FieldType* field;
        std::string path;
        int line;
    };

    [[noreturn]] void Fail(int line, const Node& node, std::string_view reason) const {
        throw OutlineError(fmt::format("{}:{}: {}: {}", name_, line, node.Path(), reason));
    }

    std::unique_ptr<Node> MakeNode(const OutlineItem& item) {
        const std::string* used = item.FindField("use");
        if (!used) return Node::MakePrototype(item.word);
        const Node* original = templates_.Find(*used);
        if (!original)
            throw OutlineError(fmt::format("{}:{}: {}: no template '{}'", name_, item.line, item.word, *used));
        std::unique_ptr<Node> copy = Node::CopyPrototype(*original);
        copy->SetName(item.word);
        return copy;
    }

    void ReadNode(Node& node, const OutlineItem& item) {
        if (!item.values.empty()) Fail(item.line, node, fmt::format("what is '{}'?", item.values[0]));
        for (const OutlineItem::Field& field : item.fields) {
            if (field.name != "use" && !ReadPlace(node, field)) ReadInlineField(node, field);
        }
        std::vector<Component*> seen;
        for (const OutlineItem& child : item.children) {
            if (child.word == "+") {
                ReadComponent(node, child, seen);
                continue;
            }
            Node* known = node.Find(child.word);
            if (!known || child.FindField("use"))
                known = MakeNode(child).release(), known->SetParent(&node, Keep::Local);
            ReadNode(*known, child);
        }
    }

    /// False when it isn't one of a node's own fields.
    bool ReadPlace(Node& node, const OutlineItem::Field& field) {
        Vec3 vector;
        float number;
        bool flag;
        bool isRead = true;
        if (field.name == "position") {
            if ((isRead = ReadValue(field.value, vector))) node.SetLocalPosition(vector);
        } else if (field.name == "rotation") {
            if ((isRead = ReadValue(field.value, vector))) node.SetLocalEuler(vector);
        } else if (field.name == "yaw") {
            if ((isRead = ReadValue(field.value, number))) node.SetLocalEuler({0, number, 0});
        } else if (field.name == "scale") {
            if ((isRead = ReadValue(field.value, vector))) node.SetLocalScale(vector);
        } else if (field.name == "active") {
            if ((isRead = ReadValue(field.value, flag))) node.SetActive(flag);
        } else if (field.name == "layer") {
            node.SetLayer(Layers::Index(field.value));
        } else {
            return false;
        }
        if (!isRead) Fail(field.line, node, fmt::format("{}: can't read '{}'", field.name, field.value));
        return true;
    }

    /// PATH/Component.field=value or PATH/field=value
    void ReadInlineField(Node& node, const OutlineItem::Field& field) {
        size_t slash = field.name.rfind('/');
        bool hasPath = slash != std::string::npos;
        Node* target = hasPath ? node.Find(field.name.substr(0, slash)) : &node;
        if (!target) Fail(field.line, node, fmt::format("no node '{}'", field.name.substr(0, slash)));
        std::string name = field.name.substr(hasPath ? slash + 1 : 0);
        size_t dot = name.find('.');
        Component* component = nullptr;
        if (dot == std::string::npos) {
            component = FindOwnerOf(name, *target);
            if (!component) Fail(field.line, node, fmt::format("a node has no field '{}'", name));
        } else {
            const ComponentType& type = FindType(name.substr(0, dot), *target, field.line);
            component = FindComponent(*target, type, {});
            if (!component) component = &target->Add(type);
        }
        ReadField(*component, dot == std::string::npos ? name : name.substr(dot + 1), field);
    }

    /// Whose field it is when no component is named: the node's own, then one that any node can have, then the first
    /// below it, so that a button's label is written on the button.
    static Component* FindOwnerOf(const std::string& field, Node& node) {
        for (Component* component : node.Components()) {
            if (component->Type().FindField(field)) return component;
        }
        if (const ComponentType* shared = ComponentType::FindShared(field)) return &node.Add(*shared);
        for (Node* child : node.Children()) {
            if (Component* component = FindBelow(field, *child)) return component;
        }
        return nullptr;
    }

    static Component* FindBelow(const std::string& field, Node& node) {
        for (Component* component : node.Components()) {
            if (component->Type().FindField(field)) return component;
        }
        for (Node* child : node.Children()) {
            if (Component* component = FindBelow(field, *child)) return component;
        }
        return nullptr;
    }

    /// A second line of the same kind on one node means a second component.
    void ReadComponent(Node& node, const OutlineItem& item, std::vector<Component*>& seen) {
        if (item.values.size() != 1) Fail(item.line, node, "write '+ Component field=value ...'");
        const ComponentType& type = FindType(item.values[0], node, item.line);
        Component* component = FindComponent(node, type, seen);
        if (!component) component = &node.Add(type);
        seen.push_back(component);
        for (const OutlineItem::Field& field : item.fields) {
            if (field.name == "enabled") {
                bool enabled = true;
                if (!ReadValue(field.value, enabled)) Fail(field.line, node, "enabled: true or false");
                component->SetEnabled(enabled);
            } else {
                ReadField(*component, field.name, field);
            }
        }
    }

    const ComponentType& FindType(const std::string& name, const Node& node, int line) const {
        const ComponentType* type = ComponentType::Find(name);
        if (!type) Fail(line, node, fmt::format("no component is called '{}'", name));
        return *type;
    }

    static Component* FindComponent(Node& node, const ComponentType& type, const std::vector<Component*>& except) {
        for (Component* component : node.Components()) {
            if (&component->Type() != &type) continue;
            if (std::find(except.begin(), except.end(), component) == except.end()) return component;
        }
        return nullptr;
    }

    void ReadField(Component& component, const std::string& name, const OutlineItem::Field& written) {
        const ComponentType& type = component.Type();
        const FieldType* field = type.FindField(name);
        if (!field) Fail(written.line, component.GetNode(), fmt::format("{} has no field '{}'", type.name, name));
        if (field->IsPart()) {
            parts_.push_back({&component, field, written.value, written.line});
        } else if (!field->Read(component, written.value)) {
            Fail(written.line, component.GetNode(),
                 fmt::format("{}.{}: can't read '{}'", type.name, name, written.value));
        }
    }

    void Connect(const PendingPart& part) {
        Node& node = part.component->GetNode();
        Node* target = part.path == "." ? &node : node.Find(part.path);
        if (target && part.field->ReadPart(*part.component, *target)) return;
        Fail(part.line, node,
             fmt::format("{}.{}: nothing fitting at '{}'", part.component->Type().name, part.field->Name(), part.path));
    }

    const std::string& name_;
    Templates& templates_;
    std::vector<PendingPart> parts_;
};

}  // namespace

std::optional<std::string> Templates::TextOf(const std::string& name) const {
    for (const Source& source : sources_) {
        if (std::optional<std::string> text = source(name)) return text;
    }
    return std::nullopt;
}

const Node* Templates::Find(const std::string& name) {
    auto known = known_.find(name);
    if (known != known_.end()) return known->second.get();

    if (std::find(beingRead_.begin(), beingRead_.end(), name) != beingRead_.end()) {
        Log::Error("template '{}' uses itself", name);
        return nullptr;
    }
    beingRead_.push_back(name);
    std::unique_ptr<Node> root;
    if (std::optional<std::string> text = TextOf(name)) {
        Guarded("template", [&] { root = TemplateReader(name, *this).Read(*text); });
    } else {
        Log::Error("no template '{}'", name);
    }
    beingRead_.pop_back();
    return (known_[name] = std::move(root)).get();
}

bool Templates::Has(const std::string& name) {
    return known_.count(name) ? known_[name] != nullptr : TextOf(name).has_value();
}

Node* Instantiate(const std::string& templateName, Node* parent) {
    const Node* original = Templates::Get().Find(templateName);
    return original ? &Node::Copy(*original, parent) : nullptr;
}

}  // namespace engine
