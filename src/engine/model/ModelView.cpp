/*
 * Turns a model's name into the mesh that the renderer draws, and into the model's data once
 * somebody asks for it.
 */
#include "engine/model/ModelView.h"

#include "engine/model/Models.h"
#include "engine/objects/ComponentType.h"

namespace engine {

void ModelView::SetModel(std::string name) {
    if (name == model_) return;
    model_ = std::move(name);
    isLoaded_ = false;
    // The old pose belonged to the parts of the old model. Until the component runs the mesh stays
    // null, and OnEnable fetches it.
    SetPose({});
    SetMesh(IsRunning() && !model_.empty() ? Models::Get().FindMesh(model_) : nullptr);
}

const ModelData* ModelView::Data() {
    if (isLoaded_) return data_;
    isLoaded_ = true;
    data_ = model_.empty() ? nullptr : Models::Get().Find(model_);
    return data_;
}

void ModelView::OnEnable() {
    if (!GetMesh() && !model_.empty()) SetMesh(Models::Get().FindMesh(model_));
    MeshRenderer::OnEnable();
}

void ModelView::DescribeFields(Fields& fields) {
    MeshRenderer::DescribeFields(fields);
    fields.Add("model", &ModelView::model_);
}
REGISTER_COMPONENT(ModelView);

}  // namespace engine
