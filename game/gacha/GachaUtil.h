#pragma once

#include "client/frame/services/Gacha.h"
#include "game/gacha/GachaCardList.h"

namespace k7n {

class IBackgroundUtil;
class ITable;
class IUserData;

class GachaUtil final : public IGachaUtil
{
public:
    bool IsNewGacha() override;
    Task<> GachaHomeResourceLoad(bool isShowLoading, CancellationToken token) override;
    Task<> GachaAnimationResourceLoad(std::vector<CharacterCardId> cardList) override;
    Task<> GachaArrivalAnimationResourceLoad(std::vector<CharacterCardId> cardList,
                                             std::vector<std::string> ImageList) override;
    /// Both are empty for a card that the master data doesn't know, or whose character has no department.
    std::string GetCharacterGroupAnimationFileName(CharacterCardId id) override;
    std::string GetCharacterCardAnimationFileName(CharacterCardId id) override;
    std::string GetGachaDetailPage(GachaId gacha) override;

    /// Remembers that the player has seen these gachas.
    static void SaveViewedGachas(const std::vector<GachaId>& gachas);
    /// A gacha's picture may be a movie: its name says so.
    static bool IsMovie(std::string_view fileName) { return fileName.find("_m_") != fileName.npos; }

private:
    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<IBackgroundUtil> backgroundUtil;
    Gacha::GachaCardList cardList;
};

} // namespace k7n
