#include "play/construction/GuideGridMesh.h"

#include "core/scene/GameFacade.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/MeshRenderer.h"
#include "render/SceneLayerRoots.h"

namespace fg {

GuideGridMesh::GuideGridMesh(float height)
    : mesh_(std::make_shared<Mesh>()), root_(&Node::Make("GuideGrid", GameFacade::Find<SceneLayerRoots>()->sui.Get())) {
    auto& renderer = root_->Add<MeshRenderer>();
    renderer.SetMesh(mesh_);
    renderer.SetMaterial(Material::Load("GuideGrid"));
    renderer.SetCastsShadow(false);
    SetHeight(height);
    root_->SetActive(false);
}

GuideGridMesh::~GuideGridMesh() {
    if (root_) root_->Destroy();
}

void GuideGridMesh::Clear() {
    cells_.clear();
    enclosed_.clear();
    if (root_) root_->SetActive(false);
}

void GuideGridMesh::SetCellColor(IVec2 tile, const Color& color, int priority) {
    const auto [cell, isNew] = cells_.try_emplace({tile.x, tile.y}, Cell{color, priority});
    if (!isNew && cell->second.priority < priority) cell->second = {color, priority};
}

void GuideGridMesh::Rebuild() {
    if (!root_) return;
    MeshData data = mesh_->TakeData();
    data.vertices.clear();
    data.indices.clear();
    for (const auto& [tile, cell] : cells_) {
        const Vec2 corner(tile.first, tile.second);
        AddRectangle(data, corner, corner + 1.0f, cell.color);
    }
    AddBorder(data);
    mesh_->SetData(std::move(data));
    root_->SetActive(!cells_.empty() || !enclosed_.empty());
}

void GuideGridMesh::AddRectangle(MeshData& data, Vec2 from, Vec2 to, const Color& color) {
    const auto first = static_cast<uint32_t>(data.vertices.size());
    for (Vec2 corner : {from, Vec2(to.x, from.y), Vec2(from.x, to.y), to})
        data.vertices.push_back({.position = {corner.x, 0, corner.y}, .color = color});
    for (uint32_t index : {0, 2, 3, 0, 3, 1}) data.indices.push_back(first + index);
}

void GuideGridMesh::AddBorder(MeshData& data) const {
    constexpr Color kLine{1, 1, 0.6f, 1};
    constexpr float kHalfWidth = 0.1f;
    for (const auto& [x, z] : enclosed_) {
        const Vec2 from(x, z), to = from + 1.0f;
        const auto add = [&](IVec2 side, Vec2 a, Vec2 b) {
            if (!enclosed_.contains({x + side.x, z + side.y}))
                AddRectangle(data, a - kHalfWidth, b + kHalfWidth, kLine);
        };
        add({-1, 0}, from, {from.x, to.y});
        add({1, 0}, {to.x, from.y}, to);
        add({0, -1}, from, {to.x, from.y});
        add({0, 1}, {from.x, to.y}, to);
    }
}

void GuideGridMesh::SetHeight(float height) {
    if (root_) root_->SetPosition({0, height, 0});
}

void GuideGridMesh::SetOnTop(bool isOnTop) {
    if (root_) root_->Get<MeshRenderer>()->SetMaterial(Material::Load(isOnTop ? "GuideGridOnTop" : "GuideGrid"));
}

}  // namespace fg
