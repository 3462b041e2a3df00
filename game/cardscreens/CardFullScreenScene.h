#pragma once

#include "game/cardscreens/Packs.h"

namespace engine {
class CanvasGroup;
class InputField;
class Slider;
} // namespace engine

namespace k7n {
class CardIllustAnimation;
class ICardUtil;
class ITable;
class MainButton;
class PinchInPinchOut;
} // namespace k7n

/// A card's illustration and nothing else.
namespace k7n::CardScreens {

class CardFullScreenSceneModel : public Model
{
public:
    Delegate<void(Own<CardData>)> SetCardData;

    void Initialize() override {}
    void AfterBind() override;
};

class CardFullScreenSceneView : public View
{
    COMPONENT(CardFullScreenSceneView)

public:
    void Initialize() override;
    /// The live clip goes on if the player has left it on.
    void SetCardData(Own<CardData> data);

private:
    static constexpr float Duration = 0.25F;
    Task<> Open();
    Task<> BeforeLeaving() override;

    Inject<ICardUtil> cardUtil;
    Ref<CardIllustAnimation> cardIllustAnimation;
    Ref<engine::CanvasGroup> canvasGroup;
    /// Two fingers make the picture larger, one moves it; a tap leads back.
    Ref<PinchInPinchOut> pinchInPinchOut;
};

class CardFullScreenScenePresenter : public Presenter<CardFullScreenSceneView, CardFullScreenSceneModel>
{
public:
    explicit CardFullScreenScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override { model->SetCardData = Bind(view, &CardFullScreenSceneView::SetCardData); }
    void BindToView() override {}
};

class CardFullScreenSceneLifeTimeScope
    : public MVPLifetimeScope<CardFullScreenScenePresenter, CardFullScreenSceneModel, CardFullScreenSceneView>
{
    COMPONENT(CardFullScreenSceneLifeTimeScope)
};

/// The makers' screen for the places of illustrations: which point of one comes to the middle, and how large.
class DebugCardDetailsSceneModel : public Model
{
public:
    void Initialize() override {}
};

class DebugCardDetailsSceneView : public View, public engine::IUpdate
{
    COMPONENT(DebugCardDetailsSceneView)

public:
    void Initialize() override;
    void AfterBind() override { CardIdInput(1); }
    void Update() override;

private:
    void CardIdInput(std::uint32_t id);

    Inject<ITable> table;
    Ref<CardIllustAnimation> cardIllustAnimation;
    Ref<MainButton> playBtn;
    Ref<engine::InputField> cardIdInput;
    Ref<engine::InputField> posXInput;
    Ref<engine::InputField> posYInput;
    Ref<engine::InputField> scaleInput;
    Ref<engine::Slider> scaleScrollbar;
    float posX = 1050;
    float posY = 600;
    float scale = 1;
    bool isPlay = true;
};

class DebugCardDetailsScenePresenter : public Presenter<DebugCardDetailsSceneView, DebugCardDetailsSceneModel>
{
public:
    explicit DebugCardDetailsScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override {}
    void BindToView() override {}
};

class DebugCardDetailsSceneLifeTimeScope
    : public MVPLifetimeScope<DebugCardDetailsScenePresenter, DebugCardDetailsSceneModel,
                              DebugCardDetailsSceneView>
{
    COMPONENT(DebugCardDetailsSceneLifeTimeScope)
};

} // namespace k7n::CardScreens
