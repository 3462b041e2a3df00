#pragma once

#include "game/bonuses/BonusSheet.h"

/// The five bonuses that come with a sheet of days.
namespace k7n::Home {

/// A cycle of days, each with its own present.
class DailyLoginBonusSceneModel : public BonusSheetModel
{
protected:
    BonusSheet MakeSheet() override;
};

/// A number of login days: the step before, today's, and the next one.
class TotalLoginBonusSceneModel : public BonusSheetModel
{
protected:
    BonusSheet MakeSheet() override;
};

/// A campaign, in its own colours.
class GeneralSpecialLoginBonusSceneModel : public BonusSheetModel
{
protected:
    BonusSheet MakeSheet() override;
    BonusSheet MakeSheet(LoginBonusSpecialId id, const std::vector<std::uint32_t>& days) const;
};
class SpecialSpecialLoginBonusSceneModel : public GeneralSpecialLoginBonusSceneModel
{
protected:
    BonusSheet MakeSheet() override;
};

/// Three days around a character's birthday. It waits until it was seen, also over a restart.
class CharacterBirthdayLoginBonusSceneModel : public BonusSheetModel
{
protected:
    BonusSheet MakeSheet() override;
    void Seen() override;
};

/// From midnight before a birthday until the end of the day after it. Who was born on a leap day celebrates a
/// day earlier in other years.
std::pair<engine::DateTime, engine::DateTime> BirthdayPeriod(int year, int month, int day);

#define BONUS_SHEET_SCOPE(Name)                                                                              \
    class Name##LifeTimeScope                                                                                \
        : public MVPLifetimeScope<BonusSheetPresenter<Name##Model>, Name##Model, BonusSheetView>             \
    {                                                                                                        \
        COMPONENT(Name##LifeTimeScope)                                                                       \
    };
BONUS_SHEET_SCOPE(DailyLoginBonusScene)
BONUS_SHEET_SCOPE(TotalLoginBonusScene)
BONUS_SHEET_SCOPE(GeneralSpecialLoginBonusScene)
BONUS_SHEET_SCOPE(SpecialSpecialLoginBonusScene)
BONUS_SHEET_SCOPE(CharacterBirthdayLoginBonusScene)
#undef BONUS_SHEET_SCOPE

} // namespace k7n::Home
