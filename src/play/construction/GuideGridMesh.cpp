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
        const auto first = static_cast<uint32_t>(data.vertices.size());
        for (IVec2 corner : {IVec2(0, 0), IVec2(1, 0), IVec2(0, 1), IVec2(1, 1)}) {
            data.vertices.push_back({.position = {tile.first + corner.x, 0, tile.second + corner.y},
                                     .uv = Vec2(corner),
                                     .color = cell.color});
        }
        for (uint32_t index : {0, 2, 3, 0, 3, 1}) data.indices.push_back(first + index);
    }
    mesh_->SetData(std::move(data));
    root_->SetActive(!cells_.empty());
}

void GuideGridMesh::SetHeight(float height) {
    if (root_) root_->SetPosition({0, height, 0});
}

void GuideGridMesh::SetOnTop(bool isOnTop) {
    if (root_) root_->Get<MeshRenderer>()->SetMaterial(Material::Load(isOnTop ? "GuideGridOnTop" : "GuideGrid"));
}

}  // namespace fg
