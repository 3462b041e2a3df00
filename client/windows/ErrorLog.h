#pragma once

#include "client/frame/Mvp.h"

#include <string_view>

namespace engine {
class CanvasGroup;
class Label;
} // namespace engine

namespace k7n {

/// A message that fades in, stays for a moment and goes by itself. Newer ones push the older ones up.
class ErrorLog : public engine::Component
{
    COMPONENT(ErrorLog)

public:
    /// Nothing comes of an empty text. The time is in seconds.
    void SetWindow(std::string_view description, float time);
    void OpenWindow();

private:
    Task<> Show();

    Ref<engine::CanvasGroup> winImage;
    Ref<engine::Label> logDescription;
    float displayTime = 1;
};

} // namespace k7n
