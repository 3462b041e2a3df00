#include "game/debug/TouchRects.h"

#include "engine/core/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Templates.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Selectable.h"

#include <algorithm>

namespace k7n::DebugMode {

REGISTER_COMPONENT(TouchRects, engine::Component)

bool TouchRects::isShown = false;

static void Outline(engine::Node& node, bool isWanted)
{
    constexpr std::string_view Name = "TouchRect";
    const auto found =
        std::ranges::find(node.Children(), Name, [](const auto& child) { return child->Name(); });
    if (found != node.Children().end()) {
        if (!isWanted)
            (*found)->Destroy();
    } else if (isWanted) {
        engine::Instantiate("touchRect", &node)->SetName(std::string(Name));
    }
}

void TouchRects::Update()
{
    constexpr double Interval = 0.5;
    const double now = engine::Loop::Get().UnscaledTime();
    if (now < next)
        return;
    next = now + Interval;
    for (const auto& scene : engine::SceneManager::Get().Scenes()) {
        for (const auto& root : scene->Roots()) {
            for (const auto* touchable : root->AllInChildren<engine::Selectable>())
                Outline(touchable->GetNode(), isShown);
            for (const auto* touchable : root->AllInChildren<engine::ScrollView>())
                Outline(touchable->GetNode(), isShown);
        }
    }
}

} // namespace k7n::DebugMode
