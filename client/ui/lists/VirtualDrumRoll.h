#pragma once

#include "client/ui/PopUp.h"
#include "client/ui/lists/PageList.h"
#include "engine/core/DateTime.h"

namespace engine {
class CanvasGroup;
class Label;
} // namespace engine

namespace k7n {
class ITextUtil;
}

namespace k7n::Shop::Purchase {

/// A number on a wheel.
class DateOfBirthContent : public LoopContentBase<int>
{
    COMPONENT(DateOfBirthContent)

public:
    void ShowData();
    void SetAlpha(float alpha);
    /// The holes stay at the edges of the film, however small the number.
    void SetDrumScale(float scale);

private:
    Ref<engine::Label> a;
    Ref<engine::Node> holes;
};

/// One wheel: its rows get smaller, fainter and closer towards its edges, like those of a drum.
class DateOfBirthContentLoop : public ShowingList<PageContentLoopVertical<int>, DateOfBirthContent>
{
    COMPONENT(DateOfBirthContentLoop)

public:
    /// Offers the numbers from `first` to `last`, and rests on `value`. `RefreshDate` comes whenever the
    /// wheel has come to rest on another one.
    void Init(int first, int last, int value, Delegate<void()> RefreshDate);
    int OnCurrentValue() const;
    /// Offers fewer or more. A wheel that stands behind the new end turns back to it first.
    void SetLast(int last);

protected:
    void AdjustOneContent(LoopContent& item) override;
    void OnChangePage() override;
    void OnChangePageFinished() override;

private:
    static constexpr float SCALE_LIMIT = 80; ///< How strongly small rows are pulled to the middle.

    engine::Curve scaleCurve; ///< By the place in the wheel, from 0 at its upper edge to 1.
    engine::Curve alphaCurve;
    Delegate<void()> RefreshDate;
    bool isTurningItself = false; ///< Then it doesn't tick.
};

/// Lets the player choose a date by turning wheels: a day up to today, or, for a profile, a day of the year.
///
///     auto* picker = container->CreatePopup<VirtualDrumRoll>();
///     co_await picker->SetUp(Bind(this, &Screen::TakeDate), field->Text(), {}, false, {});
class VirtualDrumRoll : public PopUpBase
{
    COMPONENT(VirtualDrumRoll)

public:
    struct Date
    {
        int year = 0;
        int month = 0;
        int day = 0;
        bool operator==(const Date&) const = default;
    };

    /// Ends when the picker has gone. `SetData` gets the text of the chosen date, which may be given as
    /// `input` the next time; an empty one begins at the usual place. Who taps beside the picker chooses
    /// nothing. `setFlag` learns in any case that it has closed.
    Task<> SetUp(Delegate<void(const std::string&)> SetData, std::string input,
                 engine::CompletionSource<> utcs, bool isProfile, Delegate<void(bool)> setFlag);
    void CurtainCallBack() override { Close(false).Forget(); }

    /// The nearest date that exists and isn't after `today`.
    static Date CheckDate(Date date, engine::DateTime today);
    static int DaysIn(int year, int month);
    /// The numbers in a date's text, in their order.
    static std::vector<int> NumbersIn(const std::string& text);

private:
    static constexpr float FADE_TIME = 0.15F;
    static constexpr int START_YEAR = 1900;
    static constexpr int PROFILE_YEAR = 2020; ///< A leap year: birthdays may lie on 29 February.

    Date Read(const std::string& input) const;
    Date Chosen() const;
    std::string TextOf(Date date) const;
    void Refresh() override;
    Task<> Close(bool isChosen);

    engine::Inject<ITextUtil> textUtil;
    Ref<engine::Label> inputText;
    Ref<MainButton> confirm;
    Ref<engine::Node> type1; ///< The wheels of the shop, and those of a profile.
    Ref<engine::Node> type2;
    Ref<DateOfBirthContentLoop> yearContentLoop;
    Ref<DateOfBirthContentLoop> monthContentLoop;
    Ref<DateOfBirthContentLoop> dayContentLoop;
    Ref<DateOfBirthContentLoop> profileMonthContentLoop;
    Ref<DateOfBirthContentLoop> profiledayContentLoop;
    Ref<engine::CanvasGroup> groupl;

    bool isProfile = false;
    engine::DateTime actualTime;
    std::string date; ///< The chosen one, as its text.
    std::string yearStr;
    std::string monthStr;
    std::string dayStr;
    Delegate<void(const std::string&)> SetData;
    Delegate<void(bool)> SetFlag;
    engine::CompletionSource<> utcs;
};

} // namespace k7n::Shop::Purchase
