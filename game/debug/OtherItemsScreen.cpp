/*
 * Builds a column with an id field, a switch for everything and a button for each kind of thing
 * that can be given. The kinds differ just in the data and functions that Build puts into a Kind;
 * the steps from there are shared. A button leads to Confirm, which asks about cards the user
 * lacks for the clothes, then to Give, which sends the calls. Status lists the chosen ids with
 * their names and whether they are owned.
 */
#include "client/net/Endpoints.h"
#include "client/ui/SimpleToggle.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "game/debug/DebugScreen.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/master/Home.h"
#include "schema/master/Music.h"
#include "schema/master/Profile.h"
#include "schema/messages/Cheats.h"
#include "schema/messages/Home.h"

#include <algorithm>
#include <deque>

namespace k7n::DebugMode {

namespace {

using Numbers = std::vector<int>;
using Cards = std::vector<CharacterCardId>;

/// One sort of things, whose ids are numbers here.
struct Kind
{
    std::string caption;
    std::map<int, std::string> names;
    std::function<bool(int)> isOwned;
    std::function<Own<ApiCall>(const Numbers&, bool isAll)> makeCall;
    std::map<int, CharacterCardId> cards{}; ///< Whose clothes they are.
    // This and isAll stay null until Add has made the fields.
    const MultipleIncrementalInputField* ids = nullptr;
    const SimpleToggle* isAll = nullptr;

    Numbers Shown() const
    {
        // With the switch on, what is typed doesn't count. Typed ids are kept even if unknown, so
        // that Status can report them.
        if (!isAll->IsOn())
            return ids->As<int>();
        Numbers all;
        for (const auto& [id, name] : names)
            all.push_back(id);
        return all;
    }
    /// Those that the master data know.
    Numbers Known() const
    {
        Numbers known = ids->As<int>();
        // With names for 1 and 2, typing 2 and 7 leaves 2.
        std::erase_if(known, [this](int id) { return !names.contains(id); });
        return known;
    }
};

// Turns a master table into a map from id to one column. Enum values keep their type and others
// become strings, so the same function serves cards and names. If an id occurs twice, the first
// row stays.
template <class TTable, class TRow, class TId, class TValue>
auto Collect(const TTable& rows, TId TRow::*id, TValue TRow::*value)
{
    using Value = std::conditional_t<std::is_enum_v<TValue>, TValue, std::string>;
    std::map<int, Value> all;
    for (const TRow& row : rows->All())
        all.emplace(static_cast<int>(row.*id), Value(row.*value));
    return all;
}

template <class T>
std::vector<T> As(const Numbers& numbers)
{
    std::vector<T> ids;
    for (const int number : numbers)
        ids.push_back(static_cast<T>(number));
    return ids;
}

} // namespace

/// Gives clothes, backgrounds, pins, honors and music: those that are typed in, or all.
class DebugCheatOtherItemSceneView : public DebugScreen
{
    COMPONENT(DebugCheatOtherItemSceneView)

protected:
    void Build() override;
    std::string Status() override;

private:
    using Kinds = std::vector<const Kind*>;
    void Add(Kind kind);
    void Confirm(const Kinds& wanted);
    Task<> Give(Kinds wanted, Cards cards);
    Cards MissingCards(const Kinds& wanted) const;

    Inject<IUserData> userData;
    // A deque, because buttons hold references to its elements: appending to a vector could move
    // them, here they stay put.
    std::deque<Kind> kinds;
};
REGISTER_COMPONENT(DebugCheatOtherItemSceneView, DebugScreen)

void DebugCheatOtherItemSceneView::Build()
{
    // The second argument just carries the id type. The table is captured by reference and
    // searched at each call, so the answer follows its contents; it has to be a lasting object
    // such as a member of userData, not a temporary.
    const auto owns = []<class T>(auto& records, T) {
        return
            [&records](int number) { return static_cast<bool>(records->FindById(static_cast<T>(number))); };
    };
    Add({"衣装",
         Collect(table->MstCostumeModelTable, &MstCostumeModel::CostumeModelId,
                 &MstCostumeModel::CostumeModelName),
         owns(userData->UserCostumeModelTable, CostumeModelId{}),
         [](const Numbers& ids, bool isAll) -> Own<ApiCall> {
             return engine::New<CheatCostumeModelAPI>(
                 CheatCostumeModelInParam{As<CostumeModelId>(ids), isAll});
         },
         Collect(table->MstCostumeModelTable, &MstCostumeModel::CostumeModelId,
                 &MstCostumeModel::CharacterCardId)});
    Add({"ミニキャラ",
         Collect(table->MstCostumeMiniTable, &MstCostumeMini::CostumeMiniId,
                 &MstCostumeMini::CostumeMiniName),
         owns(userData->UserCostumeMiniTable, CostumeMiniId{}),
         [](const Numbers& ids, bool isAll) -> Own<ApiCall> {
             return engine::New<CheatCostumeMiniAPI>(CheatCostumeMiniInParam{As<CostumeMiniId>(ids), isAll});
         },
         Collect(table->MstCostumeMiniTable, &MstCostumeMini::CostumeMiniId,
                 &MstCostumeMini::CharacterCardId)});
    // From here on the kinds name no cards, so giving them raises no question.
    Add({"背景",
         Collect(table->MstHomeBackgroundTable, &MstHomeBackground::BackgroundId,
                 &MstHomeBackground::DisplayName),
         [this](int id) {
             return std::ranges::any_of(userData->HomeBackgroundInfos, [id](const auto& info) {
                 return static_cast<int>(info->BackgroundId) == id;
             });
         },
         [](const Numbers& ids, bool isAll) -> Own<ApiCall> {
             return engine::New<CheatHomeBackgroundAPI>(
                 CheatHomeBackgroundInParam{As<BackgroundId>(ids), isAll});
         }});
    Add({"ピン", Collect(table->MstPinTable, &MstPin::PinId, &MstPin::PinName),
         owns(userData->UserPinTable, PinId{}), [](const Numbers& ids, bool isAll) -> Own<ApiCall> {
             return engine::New<CheatPinAPI>(CheatPinInParam{As<PinId>(ids), 1, isAll});
         }});
    Add({"称号", Collect(table->MstHonorTable, &MstHonor::HonorId, &MstHonor::HonorName),
         owns(userData->UserHonorTable, HonorId{}), [](const Numbers& ids, bool isAll) -> Own<ApiCall> {
             return engine::New<CheatHonorAPI>(CheatHonorInParam{As<HonorId>(ids), isAll});
         }});
    Add({"BGM", Collect(table->MstMusicTable, &MstMusic::MusicId, &MstMusic::DisplayName),
         owns(userData->UserMusicTable, MusicId{}), [](const Numbers& ids, bool isAll) -> Own<ApiCall> {
             return engine::New<CheatMusicAPI>(CheatMusicInParam{As<MusicId>(ids), isAll});
         }});
    AddTitle("すべての種類");
    AddButton("まとめて付与", [this] {
        Kinds all;
        for (const Kind& kind : kinds)
            all.push_back(&kind);
        Confirm(all);
    });
}

void DebugCheatOtherItemSceneView::Add(Kind newKind)
{
    Kind& kind = kinds.emplace_back(std::move(newKind));
    AddTitle(kind.caption);
    auto* ids = &AddNumbers("ID");
    auto* isAll = &AddSwitch("すべて");
    ids->onValueChanged = Bind(this, [this, isAll] { // Whoever types wants these.
        isAll->SetIsOn(false);
        Refresh();
    });
    // isAll is set last: Status takes it as the sign that both fields are there.
    kind.ids = ids;
    kind.isAll = isAll;
    AddButton(kind.caption + "を付与", [this, &kind] { Confirm({&kind}); });
}

std::string DebugCheatOtherItemSceneView::Status()
{
    std::string text;
    for (const Kind& kind : kinds) {
        if (!kind.isAll)
            continue; // The column is being built.
        for (const int id : kind.Shown()) {
            // An id without a name gets the error text, and isOwned isn't asked.
            const auto name = kind.names.find(id);
            text += kind.caption + std::to_string(id) + ": " +
                    (name == kind.names.end() ? "マスタ参照エラー"
                                              : name->second + (kind.isOwned(id) ? " :所持" : " :未所持")) +
                    "\n";
        }
    }
    return text;
}

Cards DebugCheatOtherItemSceneView::MissingCards(const Kinds& wanted) const
{
    Cards missing;
    for (const Kind* kind : wanted) {
        // Known looks at the typed ids alone, so with the switch on the ids have to come from
        // Shown.
        for (const int id : kind->isAll->IsOn() ? kind->Shown() : kind->Known()) {
            const auto found = kind->cards.find(id);
            const CharacterCardId card = found == kind->cards.end() ? CharacterCardId{} : found->second;
            // The default id stands for no card. Several things may belong to the same card; the
            // count keeps it from being listed twice.
            if (card != CharacterCardId{} && !userData->UserCharacterCardTable->FindById(card) &&
                std::ranges::count(missing, card) == 0)
                missing.push_back(card);
        }
    }
    return missing;
}

void DebugCheatOtherItemSceneView::Confirm(const Kinds& wanted)
{
    const Cards missing = MissingCards(wanted);
    if (missing.empty())
        return Give(wanted, {}).Forget();
    std::string question = "衣装/ミニキャラに紐づくカードは持っていません\nカードも取得しますか?\n";
    for (const CharacterCardId card : missing)
        question += std::to_string(static_cast<std::uint32_t>(card)) + ",";
    // Either answer gives the things; it decides just about the cards. The handlers copy wanted
    // and missing, since they may run after Confirm has returned.
    Ask(
        question, [=, this] { Give(wanted, missing).Forget(); }, "カードは\n獲得しない",
        [=, this] { Give(wanted, {}).Forget(); });
}

/// One after another, as long as it works.
Task<> DebugCheatOtherItemSceneView::Give(Kinds wanted, Cards cards)
{
    // The cards go first, and if that call fails, the things aren't sent. The parameters are taken
    // by value because the coroutine can go on after its caller has returned.
    if (!cards.empty() && !co_await Send<CheatCharacterCardAPI>(
                              CheatCharacterCardInParam{.CharacterCardIds = cards, .CardGiveCount = 1}))
        co_return;
    for (const Kind* kind : wanted) {
        // The fields are read when the turn of their kind comes. A failure ends the loop; what was
        // given before isn't taken back here.
        if (!co_await Send(kind->makeCall(kind->Known(), kind->isAll->IsOn())))
            co_return;
    }
}

} // namespace k7n::DebugMode
