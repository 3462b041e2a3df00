#pragma once

#include "client/ui/QuestionPopUp.h"

namespace engine {
class Label;
}
namespace k7n {
class ITextUtil;
class IUserData;
class LongTextScrollView;
enum class PurchaseProductType : std::uint8_t;
} // namespace k7n

/// What the law and parents want to be told before somebody spends money.
namespace k7n::Shop::Purchase {

/// A long text with a way out of it.
class LongNoticePopUp : public PopUpBase
{
    COMPONENT_BASE(LongNoticePopUp)

public:
    /// Opens once the text is there.
    void SetUp() { Load().Forget(); }
    void CurtainCallBack() override { Leave().Forget(); }

private:
    Task<> Load();

    Inject<ITextUtil> textUtil;
    int textId = 0;
    Ref<MainButton> closeButton;
    Ref<LongTextScrollView> longTextScrollView;
};

class FSALowPopUp : public LongNoticePopUp
{
    COMPONENT(FSALowPopUp)
};
class STCLowPopUp : public LongNoticePopUp
{
    COMPONENT(STCLowPopUp)
};
class ZembriWarningPopUp : public LongNoticePopUp
{
    COMPONENT(ZembriWarningPopUp)
};

/// How much the player may spend in a month.
class AgeLimitPopUp : public PopUpBase
{
    COMPONENT(AgeLimitPopUp)

public:
    void SetUp();
    void CurtainCallBack() override { Leave().Forget(); }

private:
    Inject<IUserData> userData;
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> limit;
    Ref<MainButton> close;
};

/// Reminds those who have such a limit, before each purchase.
class DateOfBirthPopUp : public QuestionPopUp
{
    COMPONENT(DateOfBirthPopUp)

public:
    void Setup(PurchaseProductType type, Delegate<void()> OnPurchase);

private:
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> dateOfBirthDescription;
};

/// Shows the date of birth once more before it is sent: it can't be changed.
class AgeVerificationConfirmPopUp : public QuestionPopUp
{
    COMPONENT(AgeVerificationConfirmPopUp)

public:
    void SetUp(Delegate<void()> ConfirmCallBack, engine::DateTime date);

private:
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> text;
};

} // namespace k7n::Shop::Purchase
