#pragma once

#include "client/models/SkeletalController.h"
#include "engine/core/Container.h"
#include "schema/enums/Characters.h"

namespace k7n {

/// Makes small characters and other jointed things.
class SkeletalManager
{
public:
    /// Null, with a warning, when there is no such file. Small characters are drawn where they stand in the
    /// tree: layer and order have no effect.
    static Task<SkeletalController*> GenerateSkeletal(std::string fileName, engine::Node* parent,
                                                      engine::Vec2 localPosition, float localScale,
                                                      std::string sortingLayer, int sortingOrder,
                                                      std::string animationName, bool loop,
                                                      CancellationToken token = {});
    /// The character in a mini costume, with the costume's effect. Null when there is no such costume.
    static Task<SkeletalController*>
    GenerateCharacterSkeletal(engine::Container& container, CostumeMiniId costumeMiniId, engine::Node* parent,
                              engine::Vec2 localPosition, float localScale, std::string sortingLayer,
                              int sortingOrder, std::string animationName, bool loop,
                              CancellationToken token = {});

    /// From an asset that is at hand.
    static SkeletalController* Place(Own<engine::SkeletonAsset> asset, engine::Node* parent,
                                     engine::Vec2 localPosition, float localScale,
                                     std::string_view animationName, bool loop);
};

} // namespace k7n
