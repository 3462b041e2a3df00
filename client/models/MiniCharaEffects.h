#pragma once

#include "engine/anim/Particles.h"
#include "schema/enums/Characters.h"

#include <array>
#include <string>
#include <string_view>
#include <vector>

namespace k7n {

/// What a costume lets fly about its small character.
class MiniCharaEffectBase : public engine::Component
{
    COMPONENT_BASE(MiniCharaEffectBase)

public:
    virtual void Init(int orderInLayer, CharacterId characterId) = 0;
};

/// Flowers, or whatever its particle systems show, in the character's colours.
class MiniCharaHanaEffectController : public MiniCharaEffectBase
{
    COMPONENT(MiniCharaHanaEffectController)

public:
    struct HanaEffectColor
    {
        engine::Color Eff_1;
        engine::Color Eff_2;
        engine::Color Eff_3;
        engine::Color Eff_4;
        FIELDS(Eff_1, Eff_2, Eff_3, Eff_4)
    };

    void Init(int orderInLayer, CharacterId characterId) override;

private:
    using Systems = std::vector<engine::Ref<engine::ParticleSystem>>;
    Systems eff_1;
    Systems eff_2;
    Systems eff_3;
    Systems eff_4;
    std::vector<HanaEffectColor> colors; ///< Of the characters, from the first on.
};

struct MiniCharaEffectData
{
    std::string Effect; ///< The name of its template.
    engine::Vec2 Position;
    FIELDS(Effect, Position)
};

/// Which effects there are for small characters, and the material that all of these wear.
class MiniCharaEffectResourceManager : public engine::Component
{
    COMPONENT(MiniCharaEffectResourceManager)

public:
    static MiniCharaEffectResourceManager& Instance();

    std::string SkeletonGraphickDefaultMaterial; ///< A shader's name; may be empty.
    std::vector<MiniCharaEffectData> EffectDatas;

    /// Null if there is none of that name.
    const MiniCharaEffectData* GetEffect(std::string_view fileName) const;
};

} // namespace k7n
