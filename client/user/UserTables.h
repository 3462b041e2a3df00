#pragma once

#include "client/user/RecordMap.h"
#include "engine/core/Container.h"
#include "engine/core/Dictionary.h"
#include "engine/core/Task.h"

#include <optional>

namespace k7n {

class IGameInfo;
class IParamUtil;
class ITextUtil;

class UserCharacterCardTable final : public engine::Object,
                                     public RecordMap<CharacterCardId, CharacterCardInfo>
{
};
class UserCharacterTable final : public engine::Object, public RecordMap<CharacterId, CharacterInfo>
{
};
class UserCostumeModelTable final : public engine::Object, public RecordMap<CostumeModelId, CostumeModelInfo>
{
};
class UserCostumeMiniTable final : public engine::Object, public RecordMap<CostumeMiniId, CostumeMiniInfo>
{
};
class UserHonorTable final : public engine::Object, public RecordMap<HonorId, HonorInfo>
{
};
class UserPinTable final : public engine::Object, public RecordMap<PinId, PinInfo>
{
};
class UserMusicTable final : public engine::Object, public RecordMap<MusicId, MusicInfo>
{
public:
    Record FindByMusicId(MusicId id) const;
};

/// The player's experience and stamina, and the way of all numbers to the resource bars.
class ParamInfoUserTable final : public engine::Object
{
public:
    ParamInfoUserTable();
    ~ParamInfoUserTable() override;

    /// None before the first login.
    engine::Shared<k7n::ParamInfo> ParamInfo;

    void SetInfo(const engine::Shared<k7n::ParamInfo>& info);
    void Forget();
    /// Shows the counts of coins, crystals and story keys; the item table does so by itself.
    void SetInfo(const engine::List<engine::Shared<ItemInfo>>& infos);
    void SetInfo(const engine::Shared<ItemInfo>& info);
    void ParamUtilUpdateItem(const ItemInfo& item);

private:
    engine::Inject<IParamUtil> paramUtil;
};

/// Every change of its counts also reaches the resource bars.
class UserItemTable final : public engine::Object
{
public:
    using Record = engine::Shared<ItemInfo>;
    using Records = engine::List<Record>;

    void SetInfos(const Records& infos);
    void UpdateInfos(const Records& infos);
    void UpdateInfos(const Record& info);
    void Forget();

    /// Counts on without the server, whose next word on the item wins.
    void AddItemCount(ItemId id, std::int32_t addition);

    /// Never none: an item that the player never had counts 0.
    Record FindById(ItemId id) const;
    Records GetAllData() const;
    /// Those of which the player has at least one.
    Records GetPossessItemInfoList() const;

private:
    RecordMap<ItemId, ItemInfo> items;
    engine::Inject<ParamInfoUserTable> paramInfoUserTable;
};

/// Snapshots that the player keeps for now, and those in the albums.
class UserSpinSnapTable final : public engine::Object
{
public:
    using Keeps = RecordMap<KeepNo, SpinKeepInfo>;
    using Albums = RecordMap<AlbumNo, SpinAlbumInfo>;

    void SetInfos(const Keeps::Records& infos) { keeps.SetInfos(infos); }
    void SetInfos(const Albums::Records& infos) { albums.SetInfos(infos); }
    void UpdateInfos(const Keeps::Records& infos) { keeps.UpdateInfos(infos); }
    void UpdateInfos(const Albums::Records& infos) { albums.UpdateInfos(infos); }
    void UpdateInfos(const Keeps::Record& info) { keeps.UpdateInfos(info); }
    void UpdateInfos(const Albums::Record& info) { albums.UpdateInfos(info); }
    void Forget();

    Keeps::Record FindByKeepNo(KeepNo no) const;
    Albums::Record FindByAlbumNo(AlbumNo no) const;
    Keeps::Records GetAllSpinKeepInfoData() const;
    Albums::Records GetAllSpinAlbumInfoData() const;

private:
    Keeps keeps;
    Albums albums;
};

/// The gachas that are open to the player, and what he drew.
class UserGachaTable final : public engine::Object
{
public:
    using GachaInfos = RecordMap<GachaId, GachaInfo>;
    using History = engine::List<engine::Shared<GachaHistoryInfo>>;

    UserGachaTable();
    ~UserGachaTable() override;

    /// These are all from now on.
    void UpdateGachaInfos(const GachaInfos::Records& infos) { gachaInfos.SetInfos(infos); }
    void UpdateGachaInfo(const GachaInfos::Record& info) { gachaInfos.UpdateInfos(info); }
    GachaInfos::Records GetAllGachaInfos() const;
    /// None keeps the history as it is.
    void UpdateGachaHistoryInfos(const History& infos);
    const History& GetAllGachaHistoryInfos() const { return gachaHistoryInfos; }
    void Forget();

private:
    GachaInfos gachaInfos;
    History gachaHistoryInfos;
};

class UserEventTable final : public engine::Object
{
public:
    using Events = RecordMap<EventId, EventInfo>;
    using Rankings = RecordMap<std::tuple<EventId, RankingType>, RankingInfo>;

    /// Events that the list doesn't name stay.
    void UpdateInfos(const Events::Records& infos) { events.UpdateInfos(infos); }
    void UpdateInfo(const Events::Record& info) { events.UpdateInfos(info); }
    /// These rankings are all from now on.
    void UpdateInfos(const Rankings::Records& infos) { rankings.SetInfos(infos); }
    void UpdateInfo(const Rankings::Record& info) { rankings.UpdateInfos(info); }
    void Forget();

    Events::Record TryFindEventByEventId(EventId id) const;
    Rankings::Record TryFindRankingByEventIdAndRankingType(EventId id, RankingType type) const;

private:
    Events events;
    Rankings rankings;
};

/// The mini games of the characters' birthdays, by character and year.
class UserCampaignTable final : public engine::Object
{
public:
    using MiniGames = RecordMap<std::tuple<CharacterId, std::int32_t>, CharacterBirthdayMiniGameInfo>;

    void UpdateInfos(const MiniGames::Records& infos) { miniGames.UpdateInfos(infos); }
    void UpdateInfo(const MiniGames::Record& info) { miniGames.UpdateInfos(info); }
    void Forget();
    MiniGames::Record FindByCharacterIdAndYear(CharacterId id, std::int32_t year) const;

private:
    MiniGames miniGames;
};

class PurchaseTable final : public engine::Object
{
public:
    using Products = RecordMap<PurchaseProductId, PurchaseProductInfo>;

    PurchaseTable();
    ~PurchaseTable() override;

    engine::Shared<k7n::PurchaseInfo> PurchaseInfo;

    void UpdateInfos(const engine::Shared<k7n::PurchaseInfo>& info);
    void UpdateInfos(const Products::Records& infos) { products.UpdateInfos(infos); }
    void UpdateInfos(const Products::Record& info) { products.UpdateInfos(info); }
    void Forget();
    Products::Record FindById(PurchaseProductId id) const;
    Products::Records GetAllData() const;

private:
    Products products;
};

/// How often the player took each product of the exchange shops.
class UserExchangeTable final : public engine::Object
{
public:
    using Record = engine::Shared<ExchangeProductInfo>;

    UserExchangeTable();
    ~UserExchangeTable() override;

    /// These are all from now on.
    void UpdateInfos(const engine::List<engine::Shared<ExchangeInfo>>& infos);
    /// Of one exchange; products that it doesn't name stay as they are.
    void UpdateInfos(const engine::Shared<ExchangeInfo>& info);
    void Forget();
    Record FindById(ExchangeId id, ExchangeProductNo no) const;
    engine::List<Record> GetAllData() const;

private:
    engine::Dictionary<ExchangeId, engine::Dictionary<ExchangeProductNo, Record>> shopProductMap;
};

/// The pages of the tutorials that the player has seen.
class UserTutorialSlideTable final : public engine::Object
{
public:
    using Infos = engine::List<engine::Shared<TutorialSlideCheckInfo>>;

    void SetTutorialSlideInfos(const Infos& infos);
    void UpdateTutorialSlideInfos(const Infos& infos);
    void UpdateTutorialSlideInfo(const engine::Shared<TutorialSlideCheckInfo>& info);
    void Forget();
    engine::List<TutorialSlideNo> FindByTutorialSlideCode(TutorialSlideCode code) const;

private:
    engine::Dictionary<TutorialSlideCode, engine::List<TutorialSlideNo>> slides;
};

/// The puzzle teams, several for each character.
class UserTeamPuzzleTable final : public engine::Object
{
public:
    using Record = engine::Shared<TeamPuzzleInfo>;
    using Records = engine::List<Record>;

    UserTeamPuzzleTable();
    ~UserTeamPuzzleTable() override;

    /// Teams without a name get one.
    void SetInfos(const Records& infos);
    /// Takes over what the player has saved: names and cards of the teams that there are.
    void RefreshInfos(const Records& infos);
    /// Takes over what he has chosen on a screen that saves later. It stands, whatever the server sends,
    /// until that team is saved, wherever this happens.
    void KeepUnsaved(const Record& team);
    void Forget();

    Records FindByCharacterId(CharacterId id) const;
    Record FindByCharacterIdAndTeamNo(CharacterId id, std::uint8_t teamNo) const;
    Records GetAllTeams() const;

private:
    Records teams;
    Records unsaved;
    engine::Inject<ITextUtil> textUtil;
};

class UserTeamStoryTable final : public engine::Object
{
public:
    using Record = engine::Shared<TeamStoryInfo>;
    using Records = engine::List<Record>;

    UserTeamStoryTable();
    ~UserTeamStoryTable() override;

    void SetInfos(const Records& infos);
    void RefreshInfos(const Records& infos);
    void KeepUnsaved(const Record& team);
    void Forget();

    const Records& GetUnsaved() const { return unsaved; }
    /// The table's own list.
    Records& GetAllData() { return teams; }
    Records FindByStoryTypeCode(CharacterCardId characterCardId) const;

private:
    Records teams;
    Records unsaved;
    engine::Inject<ITextUtil> textUtil;
};

/// A row of the list of players who lend a card.
struct FriendInfoData
{
    engine::Shared<k7n::FriendInfo> FriendInfo;
};

/// Players who lend a card. The server gives three lists at a time, which take turns for ten minutes.
class UserSupportCardListTable final : public engine::Object
{
public:
    static constexpr int MAX_LIST = 3;
    static constexpr int UPDATE_DURATION = 10; ///< In minutes.
    using Lists = engine::List<engine::List<engine::Shared<FriendInfo>>>;

    UserSupportCardListTable();
    ~UserSupportCardListTable() override;

    void SetInfos(const Lists& infos);
    /// Friends or cards have changed: the next question goes to the server.
    void ClearInfos();
    void Forget();
    /// The players to show now.
    engine::Task<engine::List<FriendInfoData>> UpdateSupportUserLists();
    engine::List<FriendInfoData> GetSetFriendInfoData(int index) const;

private:
    Lists supportUserLists;
    std::optional<double> lastUpdateTime; ///< Of the last answer, in seconds since the start.
    int index = 0;
    engine::Inject<IGameInfo> gameInfo;
};

} // namespace k7n
