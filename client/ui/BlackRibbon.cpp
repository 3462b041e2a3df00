/*
 * Shows a short text and closes itself after a given time. Both Init calls set the text and meet
 * in Show, which keeps the callback and starts the timed run that ends in CurtainCallBack.
 */
#include "client/ui/BlackRibbon.h"

#include "client/frame/TextUtil.h"
#include "client/ui/Window.h"
#include "engine/core/Loop.h"

#include <array>
#include <cmath>

namespace k7n {

REGISTER_COMPONENT(BlackRibbon, PopUpBase, text)

namespace {

int TextIdOf(BlackRibbonTextCode code)
{
    // In the order of the enum: CopiedUserId is 5 and gets 11000018. Values out of range, negative
    // ones too, fall back to the first.
    constexpr std::array ids{10800067, 10800068, 90000001, 10000050, 50100086, 11000018, 20500044};
    const auto index = static_cast<std::size_t>(code);
    return index < ids.size() ? ids[index] : ids[0];
}

} // namespace

void BlackRibbon::Init(std::string_view value, float seconds, Delegate<void()> closed)
{
    text->SetText(value);
    Show(seconds, std::move(closed));
}

void BlackRibbon::Init(BlackRibbonTextCode textCode, float seconds, Delegate<void()> closed)
{
    textUtil->SetLabelText(text, TextIdOf(textCode));
    Show(seconds, std::move(closed));
}

void BlackRibbon::Show(float seconds, Delegate<void()> closed)
{
    onClose = std::move(closed);
    Run(static_cast<int>(std::lround(seconds * 1000))).Forget();
}

Task<> BlackRibbon::Run(int milliseconds)
{
    // Not awaited, so the time on screen includes the opening.
    OpenWindow().Forget();
    co_await engine::Delay(milliseconds, DestroyToken());
    CurtainCallBack();
}

} // namespace k7n
