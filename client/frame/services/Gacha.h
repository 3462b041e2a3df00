#pragma once

#include "client/frame/Mvp.h"
#include "schema/enums/Cards.h"

#include <string>
#include <vector>

namespace k7n {

class IGachaUtil : public engine::Object
{
public:
    /// Whether a gacha is open that the player hasn't seen yet.
    virtual bool IsNewGacha() = 0;

    // Fetches pictures and movies ahead: those of all gachas, of a draw, and of the gachas that are new.
    virtual Task<> GachaHomeResourceLoad(bool isShowLoading, CancellationToken) = 0;
    virtual Task<> GachaAnimationResourceLoad(std::vector<CharacterCardId> cardList) = 0;
    virtual Task<> GachaArrivalAnimationResourceLoad(std::vector<CharacterCardId> cardList,
                                                     std::vector<std::string> ImageList) = 0;

    // The movies of a drawn card: its character's department, and its own cut-in.
    virtual std::string GetCharacterGroupAnimationFileName(CharacterCardId) = 0;
    virtual std::string GetCharacterCardAnimationFileName(CharacterCardId) = 0;

    /// The page layout that tells a gacha's rates and all cards that it can give; empty without one.
    virtual std::string GetGachaDetailPage(GachaId) = 0;
};

} // namespace k7n
