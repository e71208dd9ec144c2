/*
 * Keeps one copy of a mesh in the shared batch that draws it. While batch_ is set, a change of
 * pose, colour or layers goes straight into the batch's arrays at slot_, and is also kept here so
 * that it outlasts a change of batch. Another mesh, material or shadow setting takes the copy out
 * of its batch and, if it is running, puts it in again through OnDisable and OnEnable.
 */
#include "engine/render/MeshRenderer.h"

#include "engine/objects/ComponentType.h"
#include "engine/render/Renderer.h"

namespace engine {

void MeshRenderer::OnEnable() {
    instance_.team = PackColor(teamColor_);
    if (showsThrough_) renderingLayers_ |= kShowsThrough;
    if (Renderer::Exists()) Renderer::Get().Meshes().Add(*this);
}

void MeshRenderer::OnDisable() {
    if (Renderer::Exists()) Renderer::Get().Meshes().Remove(*this);
}

void MeshRenderer::OnMoved() {
    if (!batch_) return;
    // Only marks the slot, so several moves before the marks are read cost no more than one.
    batch_->isStale[slot_] = 1;
    batch_->hasStale = true;
}

void MeshRenderer::ChangeBatch() {
    if (!IsRunning()) return;
    MeshRenderer::OnDisable();
    MeshRenderer::OnEnable();
}

void MeshRenderer::SetMesh(std::shared_ptr<Mesh> mesh) {
    if (mesh == mesh_) return;
    // It leaves while mesh_ still holds the old mesh; ChangeBatch adds it again only if it is
    // running.
    MeshRenderer::OnDisable();
    mesh_ = std::move(mesh);
    ChangeBatch();
}

void MeshRenderer::SetMaterial(std::shared_ptr<Material> material) {
    hasOwnMaterial_ = false;
    if (material == material_) return;
    MeshRenderer::OnDisable();
    material_ = std::move(material);
    ChangeBatch();
}

Material& MeshRenderer::OwnMaterial() {
    if (!hasOwnMaterial_) {
        SetMaterial((material_ ? material_ : Material::Default())->Copy());
        // Set after SetMaterial, which clears it; the other way round each call would make another
        // copy.
        hasOwnMaterial_ = true;
    }
    return *material_;
}

void MeshRenderer::SetPose(const ModelPose& pose) {
    instance_.pose = pose;
    if (batch_) batch_->instances[slot_].pose = pose;
}

void MeshRenderer::SetTeamColor(const Color& color) {
    teamColor_ = color;
    instance_.team = PackColor(color);
    if (batch_) batch_->instances[slot_].team = instance_.team;
}

void MeshRenderer::SetTint(const Color& color) {
    instance_.tint = PackColor(color);
    if (batch_) batch_->instances[slot_].tint = instance_.tint;
}

void MeshRenderer::SetRenderingLayers(uint32_t layers) {
    renderingLayers_ = layers;
    if (batch_) batch_->passes[slot_] = layers;
}

void MeshRenderer::SetOutlined(bool isOutlined) {
    SetRenderingLayers(isOutlined ? renderingLayers_ | kOutlined : renderingLayers_ & ~kOutlined);
}

void MeshRenderer::SetCastsShadow(bool casts) {
    if (casts == castsShadow_) return;
    castsShadow_ = casts;
    ChangeBatch();
}

Bounds MeshRenderer::WorldBounds() const {
    const Mat4& place = GetNode().WorldMatrix();
    if (!mesh_) return {Vec3(place[3]), Vec3(place[3])};
    Vec3 center = Vec3(place * Vec4(mesh_->LocalBounds().Center(), 1));
    Vec3 half = mesh_->LocalBounds().HalfSize();
    // Without their signs the axes give the box around the turned box: half sizes (2, 1, 0.5)
    // after a quarter turn about y become (0.5, 1, 2).
    glm::mat3 reach(glm::abs(Vec3(place[0])), glm::abs(Vec3(place[1])), glm::abs(Vec3(place[2])));
    return {center - reach * half, center + reach * half};
}

void MeshRenderer::DescribeFields(Fields& fields) {
    fields.Add("material", &MeshRenderer::material_);
    fields.Add("teamColor", &MeshRenderer::teamColor_);
    fields.Add("castsShadow", &MeshRenderer::castsShadow_);
    fields.Add("receivesShadow", &MeshRenderer::receivesShadow_);
    fields.Add("showsThrough", &MeshRenderer::showsThrough_);
}
REGISTER_COMPONENT(MeshRenderer);

}  // namespace engine
