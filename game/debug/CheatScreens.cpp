/*
 * Builds debug forms that change a player's items, cards, rank, nice counts, pass points, stamina,
 * tutorial progress and shop counters. Build makes the fields, and the buttons read them when
 * pressed, send a request and don't hold up the handler for its outcome. Conditions given with a
 * button keep out numbers that can't be sent, such as negative ones. Where a view has a Status, it
 * is put together from the user data and the master tables, not from what was typed as the new
 * value. The card form also turns free text into ids and optional values.
 */
#include "client/frame/TimeManager.h"
#include "client/frame/UtilApp.h"
#include "client/frame/UtilStore.h"
#include "client/net/Endpoints.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/ui/InputField.h"
#include "game/debug/DebugScreen.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/master/Items.h"
#include "schema/master/Missions.h"
#include "schema/master/Profile.h"
#include "schema/messages/Account.h"
#include "schema/messages/Cheats.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Missions.h"
#include "schema/messages/Player.h"

#include <algorithm>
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
        // The handler keeps a pointer to the field, so the number is read at the press and not
        // while the form is built. The condition admits 0 but nothing below it, because the count
        // is sent as unsigned.
        AddButton(
            "すべて設定",
            [this, count] {
                // The ids of the whole item table travel in one request, with the same count for
                // each.
                std::vector<ItemId> all;
                for (const MstItem& item : table->MstItemTable->All())
                    all.push_back(item.ItemId);
                SetCount(std::move(all), count->Unsigned()).Forget();
            },
            [count] { return count->IsAtLeast(0); });
        AddTitle("1つのアイテム");
        id = &AddNumber("ItemId");
        const auto* countOfOne = &AddNumber("個数", 100, 10);
        // The one id is wrapped in a list, so both buttons share SetCount. Ids have to be at least
        // 1, while a count of 0 is accepted.
        AddButton(
            "設定", [=, this] { SetCount({id->As<ItemId>()}, countOfOne->Unsigned()).Forget(); },
            [=, this] { return id->IsAtLeast(1) && countOfOne->IsAtLeast(0); });
    }
    std::string Status() override
    {
        // An id that is not in the item table gives the message at the end. A known item without
        // an entry among the player's items counts as 0.
        const MstItem* item = table->MstItemTable->TryFindByItemId(id->As<ItemId>());
        const auto owned = userData->UserItemTable->FindById(id->As<ItemId>());
        return item ? item->ItemName + " : " + std::to_string(owned ? owned->ItemCount : 0) + "個"
                    : std::string("mst_itemにデータがありません");
    }

private:
    // Takes the ids by value, since the coroutine goes on after the handler that started it has
    // returned. If the first request fails, the second is not sent, and a failure of either one
    // ends the method before the log.
    Task<> SetCount(std::vector<ItemId> ids, std::uint32_t count)
    {
        // The player's rank rewards may have become others.
        if (!co_await Send<CheatItemCountAPI>(CheatItemCountInParam{.ItemIds = ids, .ItemCount = count}) ||
            !co_await Send<GameInfoAPI>(GameInfoInParam{.GameInfoCodes = {GameInfoCode::RankRewardInfo}}))
            co_return;
        for (const ItemId item : ids)
            engine::LogInfo("itemID:" + EnumText(item) + ",itemCount:" + std::to_string(count));
    }

    Inject<IUserData> userData;
    // Status reads through this pointer, so Build has to set it first.
    const IncrementalInputField* id = nullptr;
};
REGISTER_COMPONENT(DebugCheatSceneView, DebugScreen)

// Cards

namespace {

/// A number that fits, or a member's name.
template <class T>
std::optional<T> Parse(std::string_view text)
{
    // A member's name is tried first. Otherwise the text is read as the enum's underlying type and
    // cast: "5" is no name, so it becomes the member with value 5. The cast doesn't ask whether
    // such a member is declared.
    if constexpr (std::is_enum_v<T>) {
        if (T named{}; TryParseEnum(text, named))
            return named;
        const auto number = Parse<std::underlying_type_t<T>>(text);
        return number ? std::optional(static_cast<T>(*number)) : std::nullopt;
    } else {
        return engine::ToNumber<T>(text);
    }
}

/// Those of "1, 5 FirstRCard01" that are ids.
std::vector<CharacterCardId> ParseCardIds(std::string_view text)
{
    std::vector<CharacterCardId> ids;
    // Commas and spaces both separate words, so the example gives three of them. A word that is
    // neither a name nor a number is left out without a message; order and duplicates stay as
    // typed.
    for (const std::string_view word : engine::Words(text, ", ")) {
        if (const auto id = Parse<CharacterCardId>(word))
            ids.push_back(*id);
    }
    return ids;
}

/// The one value that is sent, or none.
template <class T>
std::vector<T> ValueIn(const engine::InputField& field)
{
    // The request takes each value as a list, where an empty one means that nothing was given. "7"
    // gives a list with 7; an empty field, or text that can't be read as T, gives an empty list.
    const auto value = Parse<T>(field.Text());
    return value ? std::vector{*value} : std::vector<T>();
}

} // namespace

// Gives cards and raises their levels. Both requests take the cards from the same text field and
// the same switch for all cards.
class DebugCardSceneView : public DebugScreen
{
    COMPONENT(DebugCardSceneView)

protected:
    void Build() override
    {
        cards = &AddField("CardId", "1");
        isAll = &AddSwitch("すべてのカード");
        AddTitle("付与");
        const auto* count = &AddNumber("枚数");
        AddButton(
            "付与する",
            [=, this] {
                // The text is parsed and sent even when the switch for all cards is on; the flag
                // goes along beside the ids.
                Send<CheatCharacterCardAPI>(
                    CheatCharacterCardInParam{.CharacterCardIds = ParseCardIds(cards->Text()),
                                              .CardGiveCount = count->Unsigned(),
                                              .IsAllCardComplete = isAll->IsOn()})
                    .Forget();
            },
            [=, this] { return HasCards() && count->IsAtLeast(0); });
        AddTitle("強化（空欄はそのまま）");
        // Enhance reads the fields by position, so this order is fixed: 0 is the card level, 1 the
        // story level, 2 the revision rank, 3 to 5 the skill levels and 6 the limit breaks. A new
        // name in the middle would shift the values after it.
        constexpr const char* Names[] = {"レベル",         "ストーリーレベル",   "改訂ランク",
                                         "SPスキルレベル", "オートスキルレベル", "コンビネーションレベル",
                                         "限界突破回数"};
        for (const char* name : Names)
            values.push_back(&AddField(name));
        AddButton(
            "強化する", [this] { Enhance(); },
            [this] {
                // With all cards switched on, no value is needed. Otherwise there must be text for
                // the cards and in at least one of the value fields; this looks at whether there
                // is text, not at whether it can be parsed.
                const auto isSet = [](const engine::InputField* field) { return !field->Text().empty(); };
                return isAll->IsOn() || (HasCards() && std::ranges::any_of(values, isSet));
            });
    }

private:
    // Tests only for the presence of text. What counts as an id is decided in ParseCardIds when
    // the request is made.
    bool HasCards() const { return isAll->IsOn() || !cards->Text().empty(); }
    void Enhance()
    {
        // Each value goes through ValueIn with the type of its own member, so the enum fields
        // accept names as well as numbers.
        Send<CheatCharacterCardStatusAPI>(
            CheatCharacterCardStatusInParam{.CharacterCardIds = ParseCardIds(cards->Text()),
                                            .CardLevel = ValueIn<std::uint32_t>(*values[0]),
                                            .CardStoryLevel = ValueIn<std::uint8_t>(*values[1]),
                                            .RevisionRank = ValueIn<RevisionRank>(*values[2]),
                                            .SpSkillLevel = ValueIn<SpSkillLevel>(*values[3]),
                                            .AutoSkillLevel = ValueIn<AutoSkillLevel>(*values[4]),
                                            .CombinationLevel = ValueIn<CombinationLevel>(*values[5]),
                                            .LimitBreakCount = ValueIn<LimitBreakCount>(*values[6]),
                                            .IsAllCardStatusComplete = isAll->IsOn()})
            .Forget();
    }

    const engine::InputField* cards = nullptr;
    const SimpleToggle* isAll = nullptr;
    std::vector<const engine::InputField*> values;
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
        AddButton(
            "経験値を足す",
            [=, this] { Send<AddRankExpAPI>(AddRankExpInParam{.RankExp = exp->Unsigned()}).Forget(); },
            [=] { return exp->IsAtLeast(0); });
        auto* rank = &AddNumber("ランク");
        AddButton("ランクを設定", [=, this] {
            // Brings the number into the range from 1 to the last rank and writes it back, so the
            // field shows what is sent. If the last rank were 50, then 80 would become 50 and 0
            // would become 1. This is why the button has no condition.
            rank->SetValue(std::clamp(rank->Value(), 1, static_cast<int>(LastRank().Rank)));
            Send<CheatRankAPI>(CheatRankInParam{.Rank = rank->Unsigned()}).Forget();
        });
    }
    std::string Status() override
    {
        // There may be no reward info, in which case the count is shown as 0.
        const auto& rewards = userData->RankRewardInfo;
        // Read from a stored flag by its key, not from the user data like the numbers around it.
        const bool wasTold = Util::LoadBool("is_show_max_receive_rank_reward_window");
        return "現在のランク: " + std::to_string(paramUtil->GetRank()) +
               "\n現在の経験値: " + std::to_string(userData->ParamInfoUserTable->ParamInfo->RankTotalExp) +
               "\n最大ランク: " + std::to_string(LastRank().Rank) +
               "\n最大経験値: " + std::to_string(LastRank().RankStartExp) +
               "\n\n今週のランクリワード: " + std::to_string(rewards ? rewards->GetCount : 0) +
               "\n今週分の上限ウィンドウ表示: " + (wasTold ? "済" : "未");
    }

private:
    // Takes the last row as the highest rank, so the table must have rows and be sorted by rank.
    // Its starting experience is what Status shows as the maximum.
    const MstRank& LastRank() const { return table->MstRankTable->All().Last(); }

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
        choice = &AddChoice("キャラクター", Characters());
        const auto* count = &AddNumber("ナイス", 100, 10);
        AddButton(
            "設定", [=, this] { SetCount(count->Unsigned()).Forget(); }, [=] { return count->IsAtLeast(0); });
    }

private:
    std::vector<std::string> Characters() const
    {
        std::vector<std::string> names;
        for (const MstCharacter& row : table->MstCharacterTable->All()) {
            // A character without an entry keeps its option but has an empty place where the
            // number would be, which sets it apart from a count of 0.
            const auto info = userData->UserCharacterTable->FindById(row.CharacterId);
            names.push_back(EnumText(row.CharacterId) + ": " + row.CharacterNameJpn + "(ナイス " +
                            (info ? std::to_string(info->NiceCount) : "") + ")");
        }
        return names;
    }
    Task<> SetCount(std::uint32_t count)
    {
        // The captions contain the counts, so they are made anew after a success. After a failure
        // the old ones stay.
        if (co_await Send<CheatNiceCountAPI>(
                CheatNiceCountInParam{.CharacterIds = {ChosenCharacter(*choice)}, .NiceCount = count}))
            choice->SetOptions(Characters());
    }

    Inject<IUserData> userData;
    DebugChoice* choice = nullptr;
};
REGISTER_COMPONENT(DebugNiceSceneView, DebugScreen)

class DebugZembriSceneView : public DebugScreen
{
    COMPONENT(DebugZembriSceneView)

protected:
    void Build() override
    {
        const auto* count = &AddNumber("足すポイント", 100, 10);
        AddButton(
            "足す",
            [=, this] { Send<ZembriAddAPI>(ZembriAddInParam{.ZembriCount = count->Unsigned()}).Forget(); },
            [=] { return count->IsAtLeast(0); });
    }
    std::string Status() override
    {
        // Stays empty when no pass is running, which differs from a running pass with 0 points.
        std::optional<std::uint32_t> progress;
        for (const auto& mission : userData->UserZembriPassMissionTable->GetAllData()) {
            const auto* season =
                table->MstZembriPassMissionTable->TryFindByZembriPassMissionId(mission->ZembriPassMissionId);
            // Missions without a master row, or outside their start and end times, are passed
            // over. If several are valid, the last one in the list is shown.
            if (season && TimeManager::ValidTimeCheck(season->StartTime, season->EndTime))
                progress = mission->MissionProgress;
        }
        return progress ? "現在のポイント: " + std::to_string(*progress) : std::string("パスの期間外です");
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
        const auto* count = &AddNumber("スタミナ（0〜255）", 100, 10);
        AddButton(
            "設定",
            [=, this] {
                Send<CheatStaminaAPI>(CheatStaminaInParam{.StaminaCount = count->Unsigned()}).Forget();
            },
            [=] { return count->IsWithin(0, 255); });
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
        // Options count from 0, so the size less one selects the last member at the start. With 12
        // members that is option 11.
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
        // The two resets need no input, so the request object is passed to Send without
        // parameters.
        AddButton("交換所の交換回数をリセット",
                  [this] { Send(engine::New<ResetExchangeExchangedCountAPI>()).Forget(); });
        AddButton("ショップの購入回数をリセット",
                  [this] { Send(engine::New<ResetShopPurchaseCountAPI>()).Forget(); });
        // Unlike the buttons above, this sends no request: it starts from the current mode and
        // hands each change straight to Util.
        AddSwitch("購入モード", Util::IsPurchaseMode(), [](bool value) { Util::SetIsPurchaseMode(value); });
    }
};
REGISTER_COMPONENT(DebugShopSceneView, DebugScreen)

} // namespace k7n::DebugMode
