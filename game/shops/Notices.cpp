/*
 * Fills and opens the notices and questions that go with a purchase: long legal texts, the
 * spending limit for the player's age, and the entry and confirmation of a birth date. Texts come
 * from numbered entries, some with placeholders replaced first, and each window opens once its
 * text is set. The question windows pass the caller's callback on to Open.
 */
#include "game/shops/Notices.h"

#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/ui/MainButton.h"
#include "client/ui/TextWidgets.h"
#include "client/user/UserData.h"
#include "schema/messages/Shops.h"

#include <array>

namespace k7n::Shop::Purchase {

// The three long notices share all code and fields of LongNoticePopUp; what they show depends on
// textId.
COMPONENT_FIELDS(LongNoticePopUp, PopUpBase, textId, closeButton, longTextScrollView)
REGISTER_COMPONENT(FSALowPopUp, LongNoticePopUp)
REGISTER_COMPONENT(STCLowPopUp, LongNoticePopUp)
REGISTER_COMPONENT(ZembriWarningPopUp, LongNoticePopUp)
REGISTER_COMPONENT(AgeLimitPopUp, PopUpBase, limit, close)
REGISTER_COMPONENT(DateOfBirthPopUp, QuestionPopUp, dateOfBirthDescription)
REGISTER_COMPONENT(AgeVerificationConfirmPopUp, QuestionPopUp, text)

Task<> LongNoticePopUp::Load()
{
    closeButton->OnClick.Set(Bind(this, &LongNoticePopUp::CurtainCallBack));
    // Awaited so that the window doesn't open before its text is in place.
    co_await longTextScrollView->SetLongText(textUtil.Get(), textId);
    OpenWindow().Forget();
}

void AgeLimitPopUp::SetUp()
{
    const auto purchases = userData->PurchaseTable->PurchaseInfo;
    // Without purchase data the player is treated as unlimited.
    const auto category = purchases ? purchases->PurchaseAgeCategory : PurchaseAgeCategory::Unlimited;
    const bool isLimited =
        category == PurchaseAgeCategory::Under16 || category == PurchaseAgeCategory::Under18;
    const std::string cost = textUtil->GetText(category == PurchaseAgeCategory::Under16   ? 80000022
                                               : category == PurchaseAgeCategory::Under18 ? 80000023
                                                                                          : 80000024);
    // The two limited ages put their amount into a sentence through {resultCost}. For others, text
    // 80000024 is shown by itself.
    limit->SetText(isLimited ? Util::ReplaceAll(textUtil->GetText(80000025), "{resultCost}", cost) : cost);
    close->OnClick.Set(Bind(this, &AgeLimitPopUp::CurtainCallBack));
    OpenWindow().Forget();
}

void DateOfBirthPopUp::Setup(PurchaseProductType type, Delegate<void()> OnPurchase)
{
    textUtil->SetLabelText(dateOfBirthDescription, type == PurchaseProductType::Goods ? 80000000 : 80000001);
    Open(std::move(OnPurchase));
}

void AgeVerificationConfirmPopUp::SetUp(Delegate<void()> ConfirmCallBack, engine::DateTime date)
{
    // The numbers go in without leading zeros, so April becomes 4.
    const std::array<StringReplaceParam, 3> parts{{{"{0}", std::to_string(date.Year())},
                                                   {"{1}", std::to_string(date.Month())},
                                                   {"{2}", std::to_string(date.Day())}}};
    textUtil->SetLabelText(text, 10800016, parts);
    Open(std::move(ConfirmCallBack));
}

} // namespace k7n::Shop::Purchase
