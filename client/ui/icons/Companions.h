#pragma once

#include "engine/draw/Image.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

namespace k7n {
class ITable;
class IUserData;

/// Small ones who share the player's moments: first whoever stands at home, then any others.
class Companions final : public engine::Component
{
    COMPONENT(Companions)

public:
    void Awake() override;

private:
    std::vector<CharacterId> Choose() const;

    Inject<ITable> table;
    Inject<IUserData> userData;
    std::vector<Ref<engine::Image>> pictures;
    std::vector<std::string> poses; ///< One for each, such as "cheer"; of "cheer|leap", it is either.
};

} // namespace k7n
