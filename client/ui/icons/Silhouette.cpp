/*
 * Changes how a picture is drawn by swapping its material; setting none brings the picture itself
 * back.
 */
#include "client/ui/icons/Silhouette.h"

#include "engine/draw/Graphic.h"

namespace k7n {

using engine::Material;

void SetSilhouette(engine::Graphic& picture, bool isShape)
{
    if (!isShape)
        return picture.SetMaterial(nullptr);
    static engine::Ref<Material> shared; // One for all, so that they are drawn together.
    // A new material is made only while `shared` is empty; otherwise the call takes the existing
    // one.
    const auto material = shared ? engine::Own<Material>(shared.Get()) : Material::Make("K7N/Silhouette");
    shared = material;
    picture.SetMaterial(material);
}

void SetGoldenSilhouette(engine::Graphic& picture)
{
    picture.SetMaterial(engine::Material::Make("K7N/GoldenShape"));
}

} // namespace k7n
