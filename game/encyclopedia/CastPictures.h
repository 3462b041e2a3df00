#pragma once

#include "client/frame/Mvp.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Texture.h"
#include "schema/enums/Characters.h"

namespace engine {
class Image;
}

namespace k7n {
class IDownLoadUtil;
}

namespace k7n::StaffData {

/// The ground behind one of the cast: all of it has the character's colour.
class CastGround : public engine::Component
{
    COMPONENT(CastGround)

public:
    void Show(const engine::Color& color);

private:
    std::vector<Ref<engine::Graphic>> tints;
    bool isShown = false;
};

struct TachieData
{
    Own<engine::Sprite> Sprite;
    engine::Vec2 Position{-434, -683};
    engine::Vec2 Scale{1.84F, 1.84F};
};
void ShowTachie(engine::Image& image, const TachieData& data);

/// Where the standing pictures are placed on a screen.
class StaffDataTachieData : public engine::Component
{
    COMPONENT(StaffDataTachieData)

public:
    struct TachiePosAndScale
    {
        k7n::CharacterId CharacterId{};
        engine::Vec2 Position;
        engine::Vec2 Scale;
        FIELDS(CharacterId, Position, Scale)
    };
    /// Who isn't listed stands like the first character.
    TachieData FindByCharacterId(CharacterId id) const;

private:
    Inject<IDownLoadUtil> downLoadUtil;
    std::vector<TachiePosAndScale> tachiePosAndScales;
};

} // namespace k7n::StaffData
