/*
 * Lets a player pick a date on two or three number wheels. SetUp reads the earlier text, limits it
 * to a date that exists, fills the wheels and returns a task that ends once the window has left. A
 * wheel that comes to rest calls Refresh through its delegate; Refresh adapts the ends of the
 * month and day wheels to the choice and writes `date`, the text that Close hands over.
 * `isProfile` selects the wheels and the form of the text, so it has to be set before anything
 * reads or writes a date.
 */
#include "client/ui/lists/VirtualDrumRoll.h"

#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilText.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <numeric>

namespace k7n::Shop::Purchase {

REGISTER_COMPONENT(DateOfBirthContent, LoopContentBase<int>, a, holes)
REGISTER_COMPONENT(DateOfBirthContentLoop, PageContentLoopVertical<int>, scaleCurve, alphaCurve)
REGISTER_COMPONENT(VirtualDrumRoll, PopUpBase, inputText, confirm, type1, type2, yearContentLoop,
                   monthContentLoop, dayContentLoop, profileMonthContentLoop, profiledayContentLoop, groupl)

// A wheel

void DateOfBirthContent::ShowData()
{
    a->SetText(std::to_string(info));
}

void DateOfBirthContent::SetAlpha(float alpha)
{
    engine::Color color = a->GetColor();
    color.a = alpha;
    a->SetColor(color);
}

void DateOfBirthContent::SetDrumScale(float scale)
{
    SetScale(scale);
    // The inverse width cancels the row's own scale: at 0.5 the holes get 2, and 0.5 * 2 is 1
    // again. Their height shrinks with the row.
    holes->SetScale({1 / scale, 1});
}

void DateOfBirthContentLoop::Init(int first, int last, int value, Delegate<void()> refresh)
{
    // Both ends count, so 1 to 12 makes 12 rows; `last` may not lie before `first`.
    std::vector<int> values(static_cast<std::size_t>(last - first + 1));
    std::iota(values.begin(), values.end(), first);
    // Keeps OnChangePage silent while the wheel is merely being placed.
    isTurningItself = true;
    PageContentLoopVertical<int>::Init(std::move(values));
    // A row's index is its number less `first`: 2000 on a wheel from 1900 rests at 100 units.
    SetOffset(unit * static_cast<float>(std::clamp(value, first, last) - first));
    AdjustContent();
    isTurningItself = false;
    // Stored last, so that placing this wheel can't call the new delegate, which reads the other
    // wheels too.
    RefreshDate = std::move(refresh);
}

int DateOfBirthContentLoop::OnCurrentValue() const
{
    return infoList[static_cast<std::size_t>(ShownPage())];
}

void DateOfBirthContentLoop::SetLast(int last)
{
    const int first = infoList.front();
    // The rows can't be cut while the wheel rests on one that would go. From 31 with a new end of
    // 28 it first turns to page 27 and keeps its old rows; OnChangePageFinished then leads through
    // Refresh back to here, and the cut follows.
    if (OnCurrentValue() > last) {
        isTurningItself = true;
        ChangePage(last - first).Forget(); // Having arrived there, it is asked again.
        return;
    }
    // The numbers run without gaps from a fixed start, so an equal end means equal rows.
    if (infoList.back() == last)
        return;
    infoList.resize(static_cast<std::size_t>(last - first + 1));
    std::iota(infoList.begin(), infoList.end(), first);
    FollowEntries();
}

void DateOfBirthContentLoop::AdjustOneContent(LoopContent& item)
{
    const float centre = CentreOf(item.Line());
    const float place = std::clamp((centre - Offset()) / ViewLength(), 0.0F, 1.0F);
    const float scale = scaleCurve.IsEmpty() ? 1 : scaleCurve(place);
    // Signed distance from the chosen row, counted in rows: 0 for that row itself, negative above
    // it.
    const float rows = static_cast<float>(item.Line()) - Offset() / unit;
    const float reach = std::abs(rows);
    // The pull grows with the square of the distance but is held within it. Two rows off at scale
    // 0.8 gives 0.2 * 2 * 2 = 0.8, and the row moves 0.2 * 0.8 * 80 = 12.8 towards the middle.
    const float pull = std::clamp((1 - scale) * rows * reach, -reach, reach);
    item.SetPos(PlaceAt(centre - (1 - scale) * pull * SCALE_LIMIT, item.Column()));
    auto& row = static_cast<DateOfBirthContent&>(item);
    row.SetDrumScale(scale);
    row.SetAlpha(alphaCurve.IsEmpty() ? 1 : alphaCurve(place));
}

void DateOfBirthContentLoop::OnChangePage()
{
    if (!isTurningItself)
        PlaySE(CommonSE::Adjust);
}

void DateOfBirthContentLoop::OnChangePageFinished()
{
    // Cleared before the call, because Refresh may reach SetLast, which sets it again for another
    // turn.
    isTurningItself = false;
    RefreshDate();
}

// Dates

int VirtualDrumRoll::DaysIn(int year, int month)
{
    // The day before the first of the next month: for February 2020 that is 1 March less a day, so
    // 29.
    return (engine::DateTime::FromDate(year, month, 1).AddMonths(1) - engine::TimeSpan::FromDays(1)).Day();
}

VirtualDrumRoll::Date VirtualDrumRoll::CheckDate(Date date, engine::DateTime today)
{
    // Goes from the year down, since each limit depends on the parts already corrected. With today
    // at 10 May 2024, 31 August 2024 becomes 10 May, and 31 February 2023 becomes the 28th.
    date.year = std::min(date.year, today.Year());
    const bool isThisYear = date.year == today.Year();
    date.month = std::clamp(date.month, 1, isThisYear ? today.Month() : 12);
    const bool isThisMonth = isThisYear && date.month == today.Month();
    date.day = std::clamp(date.day, 1, isThisMonth ? today.Day() : DaysIn(date.year, date.month));
    return date;
}

std::vector<int> VirtualDrumRoll::NumbersIn(const std::string& text)
{
    std::vector<int> numbers;
    const char* const end = text.data() + text.size();
    // Whatever doesn't begin a number is skipped byte by byte, so the units may be in any script.
    // They may hold no digits, as Read goes by how many numbers it finds.
    for (const char* at = text.data(); at != end;) {
        int number = 0;
        const auto [next, error] = std::from_chars(at, end, number);
        if (error == std::errc())
            numbers.push_back(number);
        at = error == std::errc() ? next : at + 1;
    }
    return numbers;
}

/// Whatever isn't a date that the picker has given is taken for none.
VirtualDrumRoll::Date VirtualDrumRoll::Read(const std::string& input) const
{
    const std::vector<int> numbers = NumbersIn(input);
    // A profile's text has no year, so two numbers are expected and the fixed leap year is filled
    // in.
    if (isProfile)
        return numbers.size() == 2 ? Date{PROFILE_YEAR, numbers[0], numbers[1]} : Date{PROFILE_YEAR, 1, 1};
    return numbers.size() == 3 ? Date{numbers[0], numbers[1], numbers[2]} : Date{2000, 1, 1};
}

VirtualDrumRoll::Date VirtualDrumRoll::Chosen() const
{
    if (isProfile)
        return {PROFILE_YEAR, profileMonthContentLoop->OnCurrentValue(),
                profiledayContentLoop->OnCurrentValue()};
    return {yearContentLoop->OnCurrentValue(), monthContentLoop->OnCurrentValue(),
            dayContentLoop->OnCurrentValue()};
}

std::string VirtualDrumRoll::TextOf(Date date) const
{
    return (isProfile ? "" : std::to_string(date.year) + yearStr) + std::to_string(date.month) + monthStr +
           std::to_string(date.day) + dayStr;
}

// The picker

Task<> VirtualDrumRoll::SetUp(Delegate<void(const std::string&)> setData, std::string input,
                              engine::CompletionSource<> closed, bool profile, Delegate<void(bool)> setFlag)
{
    SetData = std::move(setData);
    SetFlag = std::move(setFlag);
    utcs = std::move(closed);
    isProfile = profile;
    // A day of a leap year has no today.
    actualTime =
        isProfile ? engine::DateTime::FromDate(PROFILE_YEAR, 12, 31) : TimeManager::GetActualServerTime();
    yearStr = textUtil->GetText(100106);
    monthStr = textUtil->GetText(100107);
    dayStr = textUtil->GetText(100108);
    confirm->OnClick.Set(Bind(this, [this] { Close(true).Forget(); }));
    type1->SetActive(!isProfile);
    type2->SetActive(isProfile);

    // Corrected before the wheels are filled, so that a day that doesn't exist or lies ahead isn't
    // offered as the start.
    const Date start = CheckDate(Read(input), actualTime);
    const Delegate<void()> refresh = Bind(this, &VirtualDrumRoll::Refresh);
    if (!isProfile)
        yearContentLoop->Init(START_YEAR, actualTime.Year(), start.year, refresh);
    (isProfile ? profileMonthContentLoop : monthContentLoop)->Init(1, 12, start.month, refresh);
    (isProfile ? profiledayContentLoop : dayContentLoop)->Init(1, 31, start.day, refresh);
    // The month and day wheels began with all 12 and 31 rows. This cuts them to the start date and
    // fills `date`, so confirming without a turn works too.
    Refresh();

    groupl->SetAlpha(0);
    engine::Tweens::Fade(groupl.Get(), 1, FADE_TIME);
    OpenWindow().Forget();
    return utcs.GetTask();
}

/// The wheels offer only what there is: a wheel that comes to rest may shorten those behind it.
void VirtualDrumRoll::Refresh()
{
    const Date chosen = Chosen();
    // Asking for the latest conceivable date and letting CheckDate limit it yields the last month
    // on offer; the day's limit is found in the same way below.
    const Date last = CheckDate({chosen.year, 12, 31}, actualTime);
    (isProfile ? profileMonthContentLoop : monthContentLoop)->SetLast(last.month);
    const Date lastDay = CheckDate({chosen.year, chosen.month, 31}, actualTime);
    (isProfile ? profiledayContentLoop : dayContentLoop)->SetLast(lastDay.day);
    // The wheels may still be turning back, so the choice is corrected here as well, and
    // confirming early gives a date that exists.
    date = TextOf(CheckDate(chosen, actualTime));
    // The size tags go into a copy, because `date` is handed out and read again later.
    std::string shown = date;
    for (const std::string& unit : {yearStr, monthStr, dayStr})
        shown = Util::ReplaceAll(shown, unit, "<size=70%>" + unit + "</size>");
    inputText->SetText(shown);
}

Task<> VirtualDrumRoll::Close(bool isChosen)
{
    // A second tap during the fade would otherwise report the choice and the closing twice.
    if (IsLeaving())
        co_return;
    SetFlag(false);
    if (isChosen)
        SetData(date);
    engine::Tweens::Fade(groupl.Get(), 0, FADE_TIME);
    if (co_await Leave())
        utcs.TrySetResult();
}

} // namespace k7n::Shop::Purchase
