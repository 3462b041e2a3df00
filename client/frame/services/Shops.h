#pragma once

#include "client/frame/Mvp.h"
#include "client/frame/packs/Shops.h"
#include "schema/enums/Cards.h"

#include <string>

/// The rules of gacha and shops.
namespace k7n {

class IShopUtil : public engine::Object
{
};

class IGachaUtil : public engine::Object
{
public:
    virtual Task<> GachaHomeResourceLoad(bool /*isShowLoading*/, CancellationToken) { return {}; }
    virtual std::string GetCharacterCardAnimationFileName(CharacterCardId) { return {}; }
    /// Whether a gacha is open that the player hasn't seen yet.
    virtual bool IsNewGacha() { return false; }
};

} // namespace k7n
