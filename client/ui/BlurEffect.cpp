/*
 * Sets up a blur pass whenever the component is enabled, from its two fields as they are then.
 * Disabling drops the pass, so later changes to the fields wait for the next enabling.
 */
#include "client/ui/BlurEffect.h"

#include "engine/draw/Material.h"

#include <algorithm>

namespace k7n {

REGISTER_COMPONENT(BlurEffect)

namespace {

/// A blur of fixed strength, after everything else.
class BlurPassFeature : public RendererFeature
{
public:
    BlurPassFeature(int scaleDown, float blurSize) : RendererFeature(engine::MakeBlurPass("BlurPass", "", 0))
    {
        Pass().rendererIndex = RendererFeatures::DefaultRender;
        // Zero or less counts as 1.
        Pass().shrink = std::max(scaleDown, 1);
        Pass().material->SetFloat("_BlurAmount", blurSize);
    }
};

} // namespace

void BlurEffect::OnEnable()
{
    feature = engine::New<BlurPassFeature>(ScaleDown, BlurSize);
    feature->SetActive(true);
}

} // namespace k7n
