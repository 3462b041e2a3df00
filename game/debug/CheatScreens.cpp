#include "client/frame/UtilApp.h"
#include "client/frame/UtilStore.h"
#include "client/frame/UtilText.h"
#include "client/net/Endpoints.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/ui/InputField.h"
#include "game/debug/DebugScreen.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/master/Items.h"
#include "schema/master/Profile.h"
#include "schema/messages/Account.h"
#include "schema/messages/Cheats.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Missions.h"
#include "schema/messages/Player.h"

#include <optional>

/// Screens that change what the player has by a single call each.
namespace k7n::DebugMode {

// Items

class DebugCheatSceneView : public DebugScreen
{
    COMPONENT(DebugCheatSceneView)

protected:
    void Build() override
    {
        AddTitle("すべてのアイテム");
        const auto* count = &AddNumber("個数", 100, 10);
        AddButton("すべて設定", [this, count] {
            std::vector<ItemId> all;
            for (const MstItem& item : table->MstItemTable->All())
                all.push_back(item.ItemId);
            SetCount(std::move(all), count->Unsigned()).Forget();
        });
        AddTitle("1つのアイテム");
        id = &AddNumber("ItemId");
        const auto* countOfOne = &AddNumber("個数", 100, 10);
        AddButton("設定",
                  [this, countOfOne] { SetCount({id->As<ItemId>()}, countOfOne->Unsigned()).Forget(); });
    }
    std::string Status() override
    {
        const MstItem* item = table->MstItemTable->TryFindByItemId(id->As<ItemId>());
        const auto owned = userData->UserItemTable->FindById(id->As<ItemId>());
        return item ? item->ItemName + " : " + std::to_string(owned ? owned->ItemCount : 0) + "個"
                    : std::string("mst_itemにデータがありません");
    }

private:
    Task<> SetCount(std::vector<ItemId> ids, std::uint32_t count)
    {
        // The player's rank rewards may have become others.
        if (co_await Send<CheatItemCountAPI>(CheatItemCountInParam{.ItemIds = ids, .ItemCount = count}))
            co_await Send<GameInfoAPI>(GameInfoInParam{.GameInfoCodes = {GameInfoCode::RankRewardInfo}});
    }

    Inject<ITable> table;
    Inject<IUserData> userData;
    const IncrementalInputField* id = nullptr;
};
REGISTER_COMPONENT(DebugCheatSceneView, DebugScreen)

// Cards

class DebugCardSceneView : public DebugScreen
{
    COMPONENT(DebugCardSceneView)

protected:
    void Build() override
    {
        const auto* cards = &AddField("CardId", "1");
        const auto* isAll = &AddSwitch("すべてのカード");
        AddTitle("付与");
        const auto* count = &AddNumber("枚数");
        AddButton("付与する", [=, this] {
            Send<CheatCharacterCardAPI>(CheatCharacterCardInParam{.CharacterCardIds = IdsIn(*cards),
                                                                  .CardGiveCount = count->Unsigned(),
                                                                  .IsAllCardComplete = isAll->IsOn()})
                .Forget();
        });
        AddTitle("強化（空欄はそのまま）");
        constexpr const char* Names[] = {"レベル",         "ストーリーレベル",   "改訂ランク",
                                         "SPスキルレベル", "オートスキルレベル", "コンビネーションレベル",
                                         "限界突破回数"};
        std::vector<const engine::InputField*> values;
        for (const char* name : Names)
            values.push_back(&AddField(name));
        AddButton("強化する", [=, this] {
            Send<CheatCharacterCardStatusAPI>(
                CheatCharacterCardStatusInParam{.CharacterCardIds = IdsIn(*cards),
                                                .CardLevel = ValueIn<std::uint32_t>(*values[0]),
                                                .CardStoryLevel = ValueIn<std::uint8_t>(*values[1]),
                                                .RevisionRank = ValueIn<RevisionRank>(*values[2]),
                                                .SpSkillLevel = ValueIn<SpSkillLevel>(*values[3]),
                                                .AutoSkillLevel = ValueIn<AutoSkillLevel>(*values[4]),
                                                .CombinationLevel = ValueIn<CombinationLevel>(*values[5]),
                                                .LimitBreakCount = ValueIn<LimitBreakCount>(*values[6]),
                                                .IsAllCardStatusComplete = isAll->IsOn()})
                .Forget();
        });
    }

private:
    static std::vector<CharacterCardId> IdsIn(const engine::InputField& field)
    {
        std::vector<CharacterCardId> ids;
        for (const int number : NumbersIn(Util::ReplaceAll(field.Text(), " ", ",")))
            ids.push_back(static_cast<CharacterCardId>(number));
        return ids;
    }
    /// The one value that is sent, or none.
    template <class T>
    static std::vector<T> ValueIn(const engine::InputField& field)
    {
        const std::vector<int> numbers = NumbersIn(field.Text());
        return numbers.size() == 1 && numbers[0] >= 0 ? std::vector{static_cast<T>(numbers[0])}
                                                      : std::vector<T>();
    }
};
REGISTER_COMPONENT(DebugCardSceneView, DebugScreen)

// The player's rank

class DebugRankSceneView : public DebugScreen
{
    COMPONENT(DebugRankSceneView)

protected:
    void Build() override
    {
        const auto* exp = &AddNumber("足す経験値", 0, 100);
        AddButton("経験値を足す",
                  [=, this] { Send<AddRankExpAPI>(AddRankExpInParam{.RankExp = exp->Unsigned()}).Forget(); });
        const auto* rank = &AddNumber("ランク");
        AddButton("ランクを設定", [=, this] {
            const std::uint32_t wanted = std::clamp(rank->Unsigned(), 1U, LastRank().Rank);
            Send<CheatRankAPI>(CheatRankInParam{.Rank = wanted}).Forget();
        });
    }
    std::string Status() override
    {
        const auto& rewards = userData->RankRewardInfo;
        const bool wasTold = Util::LoadBool("is_show_max_receive_rank_reward_window");
        return "現在のランク: " + std::to_string(paramUtil->GetRank()) +
               "\n現在の経験値: " + std::to_string(userData->ParamInfoUserTable->ParamInfo->RankTotalExp) +
               "\n最大ランク: " + std::to_string(LastRank().Rank) +
               "\n最大経験値: " + std::to_string(LastRank().RankStartExp) +
               "\n\n今週のランクリワード: " + std::to_string(rewards ? rewards->GetCount : 0) +
               "\n今週分の上限ウィンドウ表示: " + (wasTold ? "済" : "未");
    }

private:
    const MstRank& LastRank() const { return table->MstRankTable->All().Last(); }

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<IParamUtil> paramUtil;
};
REGISTER_COMPONENT(DebugRankSceneView, DebugScreen)

class DebugNiceSceneView : public DebugScreen
{
    COMPONENT(DebugNiceSceneView)

protected:
    void Build() override
    {
        std::vector<std::string> names;
        for (const MstCharacter& row : table->MstCharacterTable->All()) {
            characters.push_back(row.CharacterId);
            names.push_back(std::to_string(characters.size()) + ": " + row.CharacterNameJpn);
        }
        choice = &AddChoice("キャラクター", std::move(names));
        const auto* count = &AddNumber("ナイス", 100, 10);
        AddButton("設定", [=, this] {
            Send<CheatNiceCountAPI>(
                CheatNiceCountInParam{.CharacterIds = {Character()}, .NiceCount = count->Unsigned()})
                .Forget();
        });
    }
    std::string Status() override
    {
        const auto info = userData->UserCharacterTable->FindById(Character());
        return choice->Text() + "\nナイス " + (info ? std::to_string(info->NiceCount) : "-");
    }

private:
    CharacterId Character() const { return characters.at(static_cast<std::size_t>(choice->Value())); }

    Inject<ITable> table;
    Inject<IUserData> userData;
    std::vector<CharacterId> characters;
    const DebugChoice* choice = nullptr;
};
REGISTER_COMPONENT(DebugNiceSceneView, DebugScreen)

class DebugZembriSceneView : public DebugScreen
{
    COMPONENT(DebugZembriSceneView)

protected:
    void Build() override
    {
        const auto* count = &AddNumber("足すポイント", 100, 10);
        AddButton("足す", [=, this] {
            Send<ZembriAddAPI>(ZembriAddInParam{.ZembriCount = count->Unsigned()}).Forget();
        });
    }
    std::string Status() override
    {
        std::uint32_t progress = 0;
        for (const auto& mission : userData->UserZembriPassMissionTable->GetAllData())
            progress = mission->MissionProgress;
        return "現在のポイント: " + std::to_string(progress);
    }

private:
    Inject<IUserData> userData;
};
REGISTER_COMPONENT(DebugZembriSceneView, DebugScreen)

class DebugStaminaSceneView : public DebugScreen
{
    COMPONENT(DebugStaminaSceneView)

protected:
    void Build() override
    {
        const auto* count = &AddNumber("スタミナ", 100, 10);
        AddButton("設定", [=, this] {
            Send<CheatStaminaAPI>(CheatStaminaInParam{.StaminaCount = count->Unsigned()}).Forget();
        });
    }
    std::string Status() override
    {
        return "現在のスタミナ: " + std::to_string(userData->ParamInfoUserTable->ParamInfo->NowStamina);
    }

private:
    Inject<IUserData> userData;
};
REGISTER_COMPONENT(DebugStaminaSceneView, DebugScreen)

// Where the player is in the tutorial

class DebugTutorialSceneView : public DebugScreen
{
    COMPONENT(DebugTutorialSceneView)

protected:
    void Build() override
    {
        auto* code = &AddChoiceOf<TutorialProgressCode>("進行度");
        code->SetValue(static_cast<int>(MembersOf(TutorialProgressCode{}).size()) - 1);
        AddButton("設定", [=, this] {
            Send<TutorialProgressCheckAPI>(
                TutorialProgressCheckInParam{.TutorialProgress = Chosen<TutorialProgressCode>(*code)})
                .Forget();
        });
    }
};
REGISTER_COMPONENT(DebugTutorialSceneView, DebugScreen)

// Shops

class DebugShopSceneView : public DebugScreen
{
    COMPONENT(DebugShopSceneView)

protected:
    void Build() override
    {
        AddButton("交換所の交換回数をリセット",
                  [this] { Send(engine::New<ResetExchangeExchangedCountAPI>()).Forget(); });
        AddButton("ショップの購入回数をリセット",
                  [this] { Send(engine::New<ResetShopPurchaseCountAPI>()).Forget(); });
        AddSwitch("購入モード", Util::IsPurchaseMode(), [](bool value) { Util::SetIsPurchaseMode(value); });
    }
};
REGISTER_COMPONENT(DebugShopSceneView, DebugScreen)

} // namespace k7n::DebugMode
