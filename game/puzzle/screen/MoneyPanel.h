#pragma once

#include "engine/scene/Component.h"
#include "game/puzzle/rules/play/Part.h"
#include "game/puzzle/screen/Track.h"

namespace engine {
class Label;
}

namespace k7n::Puzzle {

/// The coins that a play has gathered. What the player really gets is told by the server.
class MoneyPanel final : public engine::Component, public engine::IUpdate
{
    COMPONENT(MoneyPanel)

public:
    void Initialize(Play* play, bool showMoney);
    void Update() override;

private:
    Ref<Play> play;
    int shownMoney = 0;
    double countAt = 0; ///< When the coins have arrived.
    Track jump;
    Track scale{{1, 1}};

    Ref<engine::Node> coin;
    Ref<engine::Label> moneyText;
};

} // namespace k7n::Puzzle
